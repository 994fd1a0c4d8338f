#include "engine/app/import.h"

#include <dlfcn.h>

#include <filesystem>

#include "engine/base/errors.h"

namespace engine {

void* FindExport(const char* library, const char* function) {
    const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    const auto path = folder / ("lib" + std::string(library) + ".so");
    // It is never closed, so what was bound never dangles.
    void* handle = dlopen(path.c_str(), RTLD_NOW);
    void* found = handle ? dlsym(handle, function) : nullptr;
    if (!found) throw Error(dlerror());
    return found;
}

}  // namespace engine
