#pragma once

#include <bitset>
#include <span>
#include <string>

#include "engine/pictures/texture.h"
#include "engine/pictures/value_names.h"

namespace engine {

/// How something is drawn: a file in content/shaders/.
class Shader final : public Asset {
public:
    /// The shader of exactly that name; null when there is none.
    static Ref<Shader> Find(std::string_view name);

    bool Uses(MaterialValue value) const { return used[static_cast<std::size_t>(value)]; }
    /// With their includes in place.
    const std::string& VertexSource() const { return vertexSource; }
    const std::string& FragmentSource() const { return fragmentSource; }
    /// Its place among the shader names.
    std::size_t Number() const { return number; }

    /// What its source says of the alpha that it paints with, before any tint.
    enum class Alpha { Unknown, OfTexture, Full } alpha = Alpha::Unknown;
    /// Nothing stays of the picture below, whatever the alpha.
    bool replaces = false;
    /// Each pixel depends on the main texture only where that lies under it.
    bool readsInPlace = false;

private:
    explicit Shader(std::size_t number);

    std::size_t number;
    std::string vertexSource, fragmentSource;
    std::bitset<materialValues.size()> used;
};

/// A shader with the values it draws with. All values are kept, those too that the shader does not use.
class Material final : public Asset {
public:
    /// One without a shader keeps its values and draws nothing.
    explicit Material(Ref<Shader> shader = {});
    /// A copy under the same name.
    explicit Material(const Material& source);
    /// One for everybody who has no values of his own, by its shader's name; null when there is no such
    /// shader.
    static Ref<Material> Shared(std::string_view shaderName);
    /// What is drawn with when nobody says otherwise: the shared one of the shader `interface`.
    static Ref<Material> Default();

    Ref<Shader> shader;

    /// Whether the shader uses it.
    bool Has(MaterialValue value) const { return shader && shader->Uses(value); }

    /// Whole numbers too.
    void SetFloat(MaterialValue value, float number);
    void SetVector(MaterialValue value, Vector4 vector);
    void SetColor(MaterialValue value, Color color) {
        SetVector(value, {color.r, color.g, color.b, color.a});
    }
    void SetTexture(MaterialValue value, Ref<Texture> texture);
    /// An empty array is an ArgumentError; what is too long is cut off.
    void SetArray(MaterialValue value, std::span<const float> numbers);
    void SetArray(MaterialValue value, std::span<const Vector4> vectors);

    float GetFloat(MaterialValue value) const { return Numbers(value)[0]; }
    Vector4 GetVector(MaterialValue value) const;
    Color GetColor(MaterialValue value) const;
    Ref<Texture> GetTexture(MaterialValue value) const;
    /// All its floats, four for each vector.
    std::span<const float> Numbers(MaterialValue value) const;

    /// All values; shader and keywords stay.
    void CopyValuesFrom(const Material& other);

    void SetKeyword(Keyword keyword, bool on = true);
    bool HasKeyword(Keyword keyword) const { return (keywords & static_cast<unsigned>(keyword)) != 0; }
    unsigned Keywords() const { return keywords; }

    /// The floats of all values, one after the other. Whatever is drawn keeps a copy, since they may change
    /// before the graphics card hears of it.
    using AllNumbers = std::array<float, materialFloatCount>;
    const AllNumbers& Numbers() const { return numbers; }
    /// Where a value's floats or its texture stand.
    static std::size_t Place(MaterialValue value);

private:
    void Write(MaterialValue value, std::span<const float> numbers);

    static constexpr std::size_t textureCount = 3;

    AllNumbers numbers;
    std::array<Ref<Texture>, textureCount> textures;
    unsigned keywords = 0;
};

}  // namespace engine
