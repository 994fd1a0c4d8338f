/*
 * Paints the pictures that a `.redraw` file lists, each from a drawing, a scale and perhaps a part
 * and a height for the eyes. Redraw and DrawingsOf find the drawings through the same function, so
 * the files watched for changes are those that get painted.
 */
#include "tools/build_content/redrawn.h"

#include "tools/build_content/drawing.h"
#include "tools/support/in_parallel.h"
#include "tools/support/source_files.h"

namespace fs = std::filesystem;
using namespace engine;

namespace {

fs::path DrawingOf(const fs::path& file, const Json& wish) {
    // Counted from the folder of the `.redraw` file: `a/b/../c.svg` becomes `a/c.svg`.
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
    const Json wishes = ReadJson(file);
    return InParallel(wishes.Members(), [&](const Json::Member& member) {
        const auto& [name, wish] = member;
        // Loaded for each picture anew, so the threads share no handle.
        const Drawing drawing(DrawingOf(file, wish));
        const Json* eyes = wish.Find("eyes");
        // Without `eyes` the height is 1, which leaves them as drawn.
        return ZipEntry{name + ".png", drawing.ToScaledPng(PartOf(drawing, wish), wish["scale"].AsNumber(),
                                                           eyes ? eyes->AsNumber() : 1)};
    });
}

std::vector<fs::path> DrawingsOf(const fs::path& file) {
    std::vector<fs::path> drawings;
    const Json wishes = ReadJson(file);
    for (const auto& [name, wish] : wishes.Members()) drawings.push_back(DrawingOf(file, wish));
    return drawings;
}
