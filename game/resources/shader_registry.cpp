#include "game/resources/shader_registry.h"

#include <array>
#include <utility>

#include "engine/base/log.h"

namespace mirelane {
namespace {

const Registered<ShaderRegistry> registeredShaderRegistry;

/// Keys that draw with another's shader. The picture under a wipe has its display state in it already.
constexpr std::array<std::pair<std::string_view, std::string_view>, 1> sharedShaders{
    {{"wipe-state", "wipe"}}};

Ref<Shader> FindBuiltIn(std::string_view key) {
    for (const auto& [sharing, name] : sharedShaders)
        if (key == sharing) return Shader::Find(name);
    return Shader::Find(key);
}

}  // namespace

void ShaderRegistry::Awake() {
    CheckInstance();
    for (const std::string_view name : shaderNames) RegisterByName(std::string(name), name);
    for (const auto& [key, name] : sharedShaders) RegisterByName(std::string(key), name);
}

Ref<Shader> ShaderRegistry::Get(std::string_view key) {
    return HasInstance() ? Instance()->shaders.TryGetOrNull(key) : FindBuiltIn(key);
}

bool ShaderRegistry::Register(const std::string& key, const Ref<Shader>& shader) {
    if (!HasInstance()) return false;
    if (!shader) throw StateError(key + " has no shader");
    return Instance()->shaders.TryAdd(key, shader);
}

bool ShaderRegistry::RegisterByName(const std::string& key, std::string_view name) {
    Ref<Shader> shader;
    Guard(nullptr, [&] { shader = Shader::Find(name); });  // the log tells why its file can't be read
    return Register(key, shader);
}

}  // namespace mirelane
