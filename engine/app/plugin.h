#pragma once

#include "engine/app/import.h"

namespace engine {

/// A native plug-in between its load and unload calls. It takes its memory from here.
class Plugin {
public:
    explicit Plugin(const char* library);
    Plugin(const Plugin&) = delete;
    ~Plugin();

private:
    Import<void()> unload;
};

}  // namespace engine
