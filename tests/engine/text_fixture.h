#pragma once

#include <map>

#include "engine/assets/files.h"
#include "engine/text/font.h"
#include "tests/support/engine_test.h"

/// One of the fonts that the system has.
inline const std::vector<std::uint8_t>& FontBytes(const std::string& path) {
    static std::map<std::string, std::vector<std::uint8_t>> files;
    auto& bytes = files[path];
    if (bytes.empty()) bytes = engine::Files::Read("/usr/share/fonts/" + path);
    return bytes;
}
inline engine::Owned<engine::Font> LoadFont(const std::string& path) {
    return engine::MakeOwned<engine::Font>(path, FontBytes(path));
}

class TextTest : public EngineTest {
protected:
    /// Its ideographs are as wide as the text is large.
    const engine::Owned<engine::Font> font = LoadFont("opentype/noto/NotoSansCJK-Regular.ttc");
};
