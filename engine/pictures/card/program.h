#pragma once

#include <vector>

#include "engine/base/math.h"
#include "engine/pictures/value_names.h"

namespace engine {

class Material;
class Shader;

/// A shader as the graphics card runs it, with one choice of its keywords.
class Program {
public:
    /// Set beside the keywords when the material has one.
    static constexpr unsigned withSecondTexture = 2;

    /// What the card doesn't take raises a FormatError with its words.
    Program(const Shader& shader, unsigned keywords);
    Program(const Program&) = delete;
    ~Program();

    /// Draws with it from now on, with the values as they are now.
    void Use(const Material& material, const Matrix4& camera);

private:
    struct Uniform {
        MaterialValue value;
        int place;
    };

    unsigned name;
    int cameraPlace;
    std::vector<Uniform> uniforms;
    std::uint64_t change;  // of the material whose values it has
    Matrix4 camera;
};

/// The texture units, in the order of the material values.
inline constexpr std::array textureValues{MaterialValue::MainTexture, MaterialValue::SecondTexture,
                                          MaterialValue::Mask};

}  // namespace engine
