#pragma once

#include <filesystem>
#include <fstream>

#include "engine/text/font.h"
#include "tests/support/engine_test.h"

/// One of the fonts that the system has.
inline engine::Owned<engine::Font> LoadFont(const std::string& name) {
    static std::map<std::string, std::vector<std::uint8_t>> files;
    auto& bytes = files[name];
    if (bytes.empty()) {
        const std::string path = "/usr/share/fonts/" + name;
        bytes.resize(std::filesystem::file_size(path));
        std::ifstream(path, std::ios::binary)
            .read(reinterpret_cast<char*>(bytes.data()), std::ssize(bytes));
    }
    return engine::MakeOwned<engine::Font>(name, bytes);
}

class TextTest : public EngineTest {
protected:
    /// Its ideographs are as wide as the text is large.
    const engine::Owned<engine::Font> font = LoadFont("opentype/noto/NotoSansCJK-Regular.ttc");
};
