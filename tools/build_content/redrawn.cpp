#include "tools/build_content/redrawn.h"

#include "engine/assets/files.h"
#include "engine/base/json.h"
#include "tools/build_content/drawing.h"

namespace fs = std::filesystem;
using namespace engine;

namespace {

Json ReadWishes(const fs::path& file) {
    const auto bytes = Files::Read(file.string());
    return Json::Parse({reinterpret_cast<const char*>(bytes.data()), bytes.size()}, file.string());
}

fs::path DrawingOf(const fs::path& file, const Json& wish) {
    return (file.parent_path() / wish["drawing"].AsString()).lexically_normal();
}

Region PartOf(const Drawing& drawing, const Json& wish) {
    const Json* part = wish.Find("part");
    if (!part) return {0, 0, drawing.Width(), drawing.Height()};
    const auto& numbers = part->Items();
    if (numbers.size() != 4) part->Fail("expected x, y, width and height");
    return {numbers[0].AsInt(), numbers[1].AsInt(), numbers[2].AsInt(), numbers[3].AsInt()};
}

}  // namespace

std::vector<ZipEntry> Redraw(const fs::path& file) {
    std::vector<ZipEntry> entries;
    const Json wishes = ReadWishes(file);
    for (const auto& [name, wish] : wishes.Members()) {
        const Drawing drawing(DrawingOf(file, wish));
        const Json* eyes = wish.Find("eyes");
        entries.push_back({name + ".png", drawing.ToScaledPng(PartOf(drawing, wish), wish["scale"].AsNumber(),
                                                              eyes ? eyes->AsNumber() : 1)});
    }
    return entries;
}

std::vector<fs::path> DrawingsOf(const fs::path& file) {
    std::vector<fs::path> drawings;
    const Json wishes = ReadWishes(file);
    for (const auto& [name, wish] : wishes.Members()) drawings.push_back(DrawingOf(file, wish));
    return drawings;
}
