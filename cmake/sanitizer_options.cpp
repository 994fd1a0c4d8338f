// Asked by the address sanitizer when a program starts, however it is started. Up to GCC 13 the leak check
// takes the thread-local block of a library that was loaded late for that of a very old C library, if it
// happens to begin 16 bytes into a page, and crashes on it; so it leaves such blocks alone. A program that
// wants more has an answer of its own, with this in it.
extern "C" [[gnu::weak]] const char* __asan_default_options();
const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }
