#pragma once

#include <atomic>

// Shared libraries beside the program, by their names without ending. They stay loaded until it ends.
namespace engine {

/// Raises an error when there is none.
void* LoadLibrary(const char* library);
/// Raises an error when there is no such library or function.
void* FindExport(const char* library, const char* function);

/// A library's function, bound by its name at the first call:
///
///     constinit Import<decltype(vemo_SystemCreate)> systemCreate("vemo", "vemo_SystemCreate");
template <class Function>
class Import;

template <class Result, class... Arguments>
class Import<Result(Arguments...)> {
public:
    constexpr Import(const char* library, const char* name) : library(library), name(name) {}

    Result operator()(Arguments... arguments) {
        // Workers call too; two that come first both find the same.
        if (!function) function = FindExport(library, name);
        return reinterpret_cast<Result (*)(Arguments...)>(function.load())(arguments...);
    }

private:
    const char *library, *name;
    std::atomic<void*> function = nullptr;
};

}  // namespace engine
