#pragma once

#include <array>
#include <optional>
#include <string_view>

#include "engine/base/math.h"

// The names that game and shaders share.
namespace engine {

/// Each is a file in content/shaders/.
inline constexpr std::array<std::string_view, 29> shaderNames{
    "sprite",
    "sprite-add",
    "sprite-multiply",
    "sprite-grey",
    "sprite-sepia",
    "sprite-negative",
    "sprite-blur",
    "state",
    "state-add",
    "state-multiply",
    "movie",
    "movie-add",
    "movie-multiply",
    "portrait-part",
    "plain-scene",
    "plain-overlay",
    "state-scene",
    "state-overlay",
    "ripple-scene",
    "ripple-overlay",
    "state-ripple-scene",
    "state-ripple-overlay",
    "copy",
    "fade",
    "wipe",
    "interface",
    "text",
    "particle",
    "particle-add",
};

/// What a material tells its shader. The shader's name for it is the same, with a small first letter.
enum class MaterialValue {
    MainTexture,    // the picture
    SecondTexture,  // a raw image's second one
    Mask,
    Colour,           // alpha is the effective opacity
    Offset,           // (x, y, z, 0): moves the picture
    DisplayState,     // (value 0, value 1, value 2, 0); also a layer's tint
    Amount,           // how far an effect goes, from 0 to 1
    MaskWipe,         // (the mask's width, its height, progress, softness); progress ends at 1 + softness
    Reserved,         // always zero
    RippleCount,      // how many of the points are in use
    RippleA,          // waves in a ring
    RippleB,          // how wide a ring is, in heights of the screen
    RippleC,          // how far a ring spreads
    RippleAmplitude,  // how far a ring moves the picture
    RippleAspect,     // width of the screen by its height
    RippleVector,     // (x, y, 0, 0): how strongly each axis moves
    RipplePoints,     // 10 vectors (x, y from 0 to 1, strength, curve value); x = -1 is free
    RippleValues,     // 10 floats: how much wider each ring has become
    FaceColour,
    FaceAmount,
    FaceValue,
    OutlineColour,
    OutlineAmount,
};

struct MaterialValueInfo {
    std::string_view name;
    enum class Kind { Texture, Float, Vector } kind = Kind::Float;
    int count = 1;
    Vector4 initial = {};

    constexpr std::size_t Floats() const {
        return kind == Kind::Texture ? 0 : static_cast<std::size_t>(kind == Kind::Vector ? count * 4 : count);
    }
};

inline constexpr std::array<MaterialValueInfo, 23> materialValues = [] {
    using enum MaterialValueInfo::Kind;
    return std::array<MaterialValueInfo, 23>{{
        {"mainTexture", Texture},
        {"secondTexture", Texture},
        {"mask", Texture},
        {"colour", Vector, 1, {1, 1, 1, 1}},
        {"offset", Vector},
        {"displayState", Vector, 1, {0, 0, 1, 0}},
        {"amount", Float, 1, {1}},
        {"maskWipe", Vector},
        {"reserved", Vector},
        {"rippleCount"},
        {"rippleA"},
        {"rippleB"},
        {"rippleC"},
        {"rippleAmplitude"},
        {"rippleAspect", Float, 1, {1}},
        {"rippleVector", Vector},
        {"ripplePoints", Vector, 10, {-1, -1, 0, 0}},
        {"rippleValues", Float, 10},
        {"faceColour", Vector, 1, {1, 1, 1, 1}},
        {"faceAmount"},
        {"faceValue"},
        {"outlineColour", Vector, 1, {0, 0, 0, 1}},
        {"outlineAmount"},
    }};
}();

inline constexpr std::size_t materialFloatCount = [] {
    std::size_t count = 0;
    for (const MaterialValueInfo& info : materialValues) count += info.Floats();
    return count;
}();

/// For names that come from content.
std::optional<MaterialValue> FindMaterialValue(std::string_view name);

/// Switches of a shader.
enum class Keyword : unsigned { Outline = 1 };

}  // namespace engine
