/*
 * Builds one line from a level mark, the object concerned and the text, then hands it to the sink
 * or, without one, to the terminal. The public calls differ only in the level they pass to Write.
 * A mutex guards the sink and keeps lines whole.
 */
#include "engine/base/log.h"

#include <atomic>
#include <cstdio>
#include <mutex>
#include <utility>

#include "engine/scene/object.h"

namespace engine {
namespace {

std::mutex mutex;
Log::Sink sink;
std::atomic<int> errors = 0;

void Write(Log::Level level, std::string_view text, const Object* about) {
    static constexpr const char* marks[] = {"", "warning: ", "error: "};
    std::string line = marks[static_cast<int>(level)];
    if (about) line += about->ToText() + ": ";
    line += text;
    if (level == Log::Level::Error) ++errors;

    // Held while the sink runs, so a sink must not log or call SetSink itself: one thread cannot
    // lock a std::mutex twice.
    const std::lock_guard lock(mutex);
    if (sink)
        sink(level, line);
    else
        std::fprintf(level == Log::Level::Info ? stdout : stderr, "%s\n", line.c_str());
}

}  // namespace

void Log::Info(std::string_view text, const Object* about) { Write(Level::Info, text, about); }
void Log::Warning(std::string_view text, const Object* about) { Write(Level::Warning, text, about); }
void Log::Error(std::string_view text, const Object* about) { Write(Level::Error, text, about); }

Log::Sink Log::SetSink(Sink next) {
    const std::lock_guard lock(mutex);
    return std::exchange(sink, std::move(next));
}

int Log::ErrorCount() { return errors; }

std::string MessageOf(const std::exception_ptr& error) {
    try {
        // Needs a non-null pointer; rethrowing is how the stored error's type gets back to the
        // handlers below.
        std::rethrow_exception(error);
    } catch (const std::exception& e) {
        return e.what();
    } catch (...) {
        return "an error of unknown kind";
    }
}

}  // namespace engine
