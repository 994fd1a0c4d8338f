/*
 * Keeps a material's values in two flat arrays, one of floats and one of textures. `places` is
 * worked out at compile time and says where each value stands, the same in every material whatever
 * its shader, so values can be copied between materials of different shaders. The setters for
 * numbers all end in `Write`, and the getters for them in `Numbers`, which turns away a value that
 * has no floats. Textures are tested by their kind and go by their own count.
 */
#include "engine/pictures/material.h"

#include <algorithm>

#include "engine/base/errors.h"

namespace engine {
namespace {

const MaterialValueInfo& InfoOf(MaterialValue value) {
    return materialValues[static_cast<std::size_t>(value)];
}

// Where each value's floats begin; a texture's place among the textures.
constexpr auto places = [] {
    // Floats and textures are counted apart. One float, a texture without floats and a vector, in
    // that order, get the places 0, 0 and 1. The texture places index `textures` directly, so
    // `textureCount` must be at least as large as the number of texture values.
    std::array<std::size_t, materialValues.size()> places{};
    std::size_t numbers = 0, textures = 0;
    for (std::size_t i = 0; i < places.size(); ++i) {
        const bool isTexture = materialValues[i].kind == MaterialValueInfo::Kind::Texture;
        places[i] = isTexture ? textures++ : numbers;
        numbers += materialValues[i].Floats();
    }
    return places;
}();

// Every material begins with the same values.
constexpr auto initialNumbers = [] {
    Material::AllNumbers numbers{};
    for (std::size_t i = 0; i < places.size(); ++i) {
        const Vector4 initial = materialValues[i].initial;
        const float parts[] = {initial.x, initial.y, initial.z, initial.w};
        // A vector value repeats x, y, z, w for each vector of an array, so float 5 gets y. Any
        // other kind gets x in all its floats.
        const std::size_t step = materialValues[i].kind == MaterialValueInfo::Kind::Vector ? 4 : 1;
        for (std::size_t k = 0; k < materialValues[i].Floats(); ++k) numbers[places[i] + k] = parts[k % step];
    }
    return numbers;
}();

[[noreturn]] void FailKind(MaterialValue value) {
    throw ArgumentError("the material value " + std::string(InfoOf(value).name) + " is of another kind");
}

}  // namespace

std::size_t Material::Place(MaterialValue value) { return places[static_cast<std::size_t>(value)]; }

Material::Material(Ref<Shader> shader) : shader(shader), numbers(initialNumbers) {}

// The textures themselves are shared with the source, not copied. The name belongs to the base
// class, which is not copied here, so it is set by hand.
Material::Material(const Material& source)
    : shader(source.shader), numbers(source.numbers), textures(source.textures), keywords(source.keywords) {
    name = source.name;
}

Ref<Material> Material::Shared(std::string_view shaderName) {
    static std::array<Ref<Material>, shaderNames.size()> materials;
    const Ref<Shader> shader = Shader::Find(shaderName);
    if (!shader) return {};
    // One slot for each shader, filled at the first request. Everybody gets the same object, so a
    // value set on it shows wherever it is drawn with.
    Ref<Material>& material = materials[shader->Number()];
    if (!material) {
        material = new Material(shader);
        material->name = shaderName;
    }
    return material;
}

Ref<Material> Material::Default() {
    static Ref<Material> material;
    if (!material) material = Shared("interface");
    return material;
}

std::span<const float> Material::Numbers(MaterialValue value) const {
    const std::size_t count = InfoOf(value).Floats();
    if (count == 0) FailKind(value);
    return {&numbers[Place(value)], count};
}

void Material::Write(MaterialValue value, std::span<const float> written) {
    // `Numbers` throws for a texture value before anything is written. Too few floats leave the
    // rest as it was: `SetFloat` on a vector changes only x, and `SetVector` on a single float
    // keeps only x.
    written = written.first(std::min(written.size(), Numbers(value).size()));
    std::ranges::copy(written, &numbers[Place(value)]);
}

void Material::SetFloat(MaterialValue value, float number) { Write(value, {&number, 1}); }

void Material::SetVector(MaterialValue value, Vector4 vector) {
    Write(value, std::array{vector.x, vector.y, vector.z, vector.w});
}

void Material::SetArray(MaterialValue value, std::span<const float> written) {
    if (written.empty()) throw ArgumentError("an empty array for a material value");
    Write(value, written);
}

void Material::SetArray(MaterialValue value, std::span<const Vector4> vectors) {
    // The vectors are read as one row of floats, three vectors as twelve, which works only without
    // padding between the parts.
    static_assert(sizeof(Vector4) == 4 * sizeof(float));
    SetArray(value, std::span(reinterpret_cast<const float*>(vectors.data()), vectors.size() * 4));
}

Vector4 Material::GetVector(MaterialValue value) const {
    const std::span<const float> parts = Numbers(value);
    // With fewer than four floats only the first is taken, as x.
    return parts.size() < 4 ? Vector4{parts[0]} : Vector4{parts[0], parts[1], parts[2], parts[3]};
}

Color Material::GetColor(MaterialValue value) const {
    const Vector4 v = GetVector(value);
    return {v.x, v.y, v.z, v.w};
}

void Material::SetTexture(MaterialValue value, Ref<Texture> texture) {
    if (InfoOf(value).kind != MaterialValueInfo::Kind::Texture) FailKind(value);
    textures[Place(value)] = texture;
}

Ref<Texture> Material::GetTexture(MaterialValue value) const {
    if (InfoOf(value).kind != MaterialValueInfo::Kind::Texture) FailKind(value);
    return textures[Place(value)];
}

void Material::CopyValuesFrom(const Material& other) {
    numbers = other.numbers;
    textures = other.textures;
}

void Material::SetKeyword(Keyword keyword, bool on) {
    if (on)
        keywords |= static_cast<unsigned>(keyword);
    else
        keywords &= ~static_cast<unsigned>(keyword);
}

}  // namespace engine
