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

// Whether a line of the source declares a uniform of that name.
bool Declares(const std::string& source, std::string_view name) {
    for (std::size_t at = source.find("uniform "); at != std::string::npos;
         at = source.find("uniform ", at + 1)) {
        const std::string_view line = std::string_view(source).substr(at, source.find('\n', at) - at);
        const std::size_t begin = line.rfind(' ') + 1;
        if (line.substr(begin, line.find_first_of("[;", begin) - begin) == name) return true;
    }
    return false;
}

}  // namespace

Shader::Shader(std::string_view shaderName, std::string text) : source(std::move(text)) {
    name = shaderName;
    for (std::size_t i = 0; i < materialValues.size(); ++i)
        used[i] = Declares(source, materialValues[i].name);
}

Ref<Shader> Shader::Find(std::string_view name) {
    static std::array<Ref<Shader>, shaderNames.size()> shaders;  // they end with the game and come back anew
    const auto found = std::ranges::find(shaderNames, name);
    if (found == shaderNames.end()) return {};
    Ref<Shader>& shader = shaders[static_cast<std::size_t>(found - shaderNames.begin())];
    if (!shader) shader = new Shader(name, ReadSource(ShaderFolder() / (std::string(name) + ".glsl")));
    return shader;
}

}  // namespace engine
