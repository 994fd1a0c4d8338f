#pragma once

#include <optional>
#include <vector>

#include "engine/base/math.h"
#include "engine/pictures/material.h"

namespace engine {

/// A shader as the graphics card runs it, with one choice of its keywords.
class Program {
public:
    /// Set beside the keywords when the material has one.
    static constexpr unsigned withSecondTexture = 2;

    /// What the card doesn't take raises a FormatError with its words.
    Program(const Shader& shader, unsigned keywords);
    Program(const Program&) = delete;
    ~Program();

    /// Draws with it from now on, with a material's values.
    void Use(const Material::AllNumbers& numbers, const Matrix4& camera);

private:
    struct Uniform {
        MaterialValue value;
        int place;
    };

    unsigned name;
    int cameraPlace;
    std::vector<Uniform> uniforms;
    std::optional<Material::AllNumbers> numbers;  // that it has
    Matrix4 camera;
};

/// The texture units, in the order of the material values.
inline constexpr std::array textureValues{MaterialValue::MainTexture, MaterialValue::SecondTexture,
                                          MaterialValue::Mask};

}  // namespace engine
