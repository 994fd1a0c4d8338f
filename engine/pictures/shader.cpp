#include <filesystem>
#include <fstream>

#include "engine/base/errors.h"
#include "engine/pictures/material.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

// The content stands beside the program's folder, or further up while the game is being built.
fs::path ShaderFolder() {
    for (fs::path at = fs::read_symlink("/proc/self/exe").parent_path();; at = at.parent_path()) {
        if (fs::path folder = at / "content/shaders"; fs::is_directory(folder)) return folder;
        if (at == at.root_path()) throw StateError("the folder content/shaders is missing");
    }
}

std::string ReadSource(const fs::path& path) {
    std::ifstream file(path);
    if (!file) throw FormatError(path.string() + ": the file is missing");
    std::string source;
    for (std::string line; std::getline(file, line); source += '\n') {
        constexpr std::string_view include = "#include \"";
        if (line.starts_with(include)) {
            const std::size_t end = line.find('"', include.size());
            source += ReadSource(path.parent_path() / line.substr(include.size(), end - include.size()));
        } else {
            source += line;
        }
    }
    return source;
}

// Whether a line of the source begins "uniform type name".
bool Declares(std::string_view source, std::string_view name) {
    constexpr std::string_view begin = "\nuniform ";
    for (std::size_t at = source.find(begin); at != source.npos; at = source.find(begin, at + 1)) {
        const std::size_t found = source.find(' ', at + begin.size()) + 1;
        const std::size_t end = source.find_first_of("[;", found);
        if (source.substr(found, end - found) == name) return true;
    }
    return false;
}

}  // namespace

Shader::Shader(std::size_t number) : number(number) {
    name = shaderNames[number];
    const fs::path folder = ShaderFolder();
    vertexSource = ReadSource(folder / "shared/vertex.glsl");
    fragmentSource = ReadSource(folder / (name + ".glsl"));
    for (std::size_t i = 0; i < materialValues.size(); ++i)
        used[i] = Declares(vertexSource, materialValues[i].name) ||
                  Declares(fragmentSource, materialValues[i].name);
}

Ref<Shader> Shader::Find(std::string_view name) {
    static std::array<Ref<Shader>, shaderNames.size()> shaders;  // they end with the game and come back anew
    const auto number = static_cast<std::size_t>(std::ranges::find(shaderNames, name) - shaderNames.begin());
    if (number == shaders.size()) return {};
    if (!shaders[number]) shaders[number] = new Shader(number);
    return shaders[number];
}

}  // namespace engine
