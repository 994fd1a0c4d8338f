/*
 * Loads shaders from their GLSL files and learns what they use and how they paint by searching the
 * text. `Find` makes a shader at the first request; its constructor reads both sources with their
 * includes in place, and only then looks for uniforms and #define lines, so those in included
 * files count too. No preprocessor runs here: a declaration inside an #ifdef is found whatever the
 * condition.
 */
#include <algorithm>

#include "engine/assets/files.h"
#include "engine/base/errors.h"
#include "engine/base/paths.h"
#include "engine/pictures/material.h"

namespace engine {
namespace {

// A line `#include "name"` stands for that file, from the shaders' folder.
std::string ReadSource(const std::string& name) {
    const auto bytes = Files::Read(JoinPath(Files::ContentFolder(), "shaders/" + name));
    const std::string_view text(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    constexpr std::string_view include = "#include \"";
    std::string source;
    std::size_t done = 0;
    for (std::size_t at; (at = text.find(include, done)) != text.npos;) {
        const std::size_t begin = at + include.size(), end = text.find('"', begin);
        if (end == text.npos) throw FormatError("shader " + name + ": the name of an #include has no end");
        source += text.substr(done, at - done);
        // Nested includes are resolved by the recursion, so files must not include each other in a
        // circle.
        source += ReadSource(std::string(text.substr(begin, end - begin)));
        done = end + 1;
    }
    return source += text.substr(done);
}

// Whether a line of the source begins "uniform type name".
bool Declares(std::string_view source, std::string_view name) {
    constexpr std::string_view begin = "\nuniform ";
    for (std::size_t at = source.find(begin); at != source.npos; at = source.find(begin, at + 1)) {
        // Skips the type, then ends the name at a bracket or semicolon: "uniform vec4 tint[3];"
        // gives "tint". An indented declaration is not found.
        const std::size_t found = source.find(' ', at + begin.size()) + 1;
        const std::size_t end = source.find_first_of("[;", found);
        if (source.substr(found, end - found) == name) return true;
    }
    return false;
}

}  // namespace

Shader::Shader(std::size_t number) : number(number) {
    name = shaderNames[number];
    vertexSource = ReadSource("shared/vertex.glsl");
    fragmentSource = ReadSource(name + ".glsl");
    for (std::size_t i = 0; i < materialValues.size(); ++i)
        used[i] = Declares(vertexSource, materialValues[i].name) ||
                  Declares(fragmentSource, materialValues[i].name);

    const auto defines = [&](const std::string& word) {
        // The line break belongs to the match, so a longer word with the same beginning does not
        // count, nor does a #define with a value.
        return fragmentSource.find("#define " + word + "\n") != std::string::npos;
    };
    replaces = defines("REPLACE");
    readsInPlace = defines("IN_PLACE") || defines("ALPHA_OF_TEXTURE");
    // Shaders that add or multiply keep `Alpha::Unknown`, whatever else they define. For the
    // others, FULL_ALPHA wins over ALPHA_OF_TEXTURE because it is tested last.
    if (defines("ADD") || defines("MULTIPLY")) return;
    if (defines("ALPHA_OF_TEXTURE")) alpha = Alpha::OfTexture;
    if (defines("FULL_ALPHA")) alpha = Alpha::Full;
}

Ref<Shader> Shader::Find(std::string_view name) {
    static std::array<Ref<Shader>, shaderNames.size()> shaders;  // they end with the game and come back anew
    // An unknown name gives the number of all names, one past the last slot.
    const auto number = static_cast<std::size_t>(std::ranges::find(shaderNames, name) - shaderNames.begin());
    if (number == shaders.size()) return {};
    if (!shaders[number]) shaders[number] = new Shader(number);
    return shaders[number];
}

}  // namespace engine
