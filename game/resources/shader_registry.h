#pragma once

#include <string>
#include <string_view>

#include "engine/pictures/material.h"
#include "game/foundation/keyed_table.h"
#include "game/foundation/singleton.h"

namespace mirelane {

/// The shaders that materials are made from, by key. All are looked up when it wakes, so that a missing one
/// is told at the start and not in the middle of the story. A shader's own name is a key for it.
class ShaderRegistry final : public SingletonBehaviour<ShaderRegistry> {
public:
    /// Null for an unknown key. Without a registry the built-in keys are looked up as they are asked for.
    static Ref<Shader> Get(std::string_view key);
    /// False when the key has its shader already, or there is no registry. A missing shader is an error.
    static bool Register(const std::string& key, const Ref<Shader>& shader);
    static bool RegisterByName(const std::string& key, std::string_view name);

    void Awake() override;

private:
    KeyedTable<std::string, Ref<Shader>> shaders;
};

}  // namespace mirelane
