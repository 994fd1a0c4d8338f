#include "engine/app/import.h"

#include <dlfcn.h>

#include <filesystem>

#include "engine/base/errors.h"

namespace engine {

void* LoadLibrary(const char* library) {
    const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    // Never closed, so that what was bound does not dangle.
    void* handle = dlopen((folder / ("lib" + std::string(library) + ".so")).c_str(), RTLD_NOW);
    if (!handle) throw Error(dlerror());
    return handle;
}

void* FindExport(const char* library, const char* function) {
    void* found = dlsym(LoadLibrary(library), function);
    if (!found) throw Error(dlerror());
    return found;
}

}  // namespace engine
