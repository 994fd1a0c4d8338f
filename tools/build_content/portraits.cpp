/*
 * Draws a portrait from a `.portrait` file and the SVG file of the same name. It gives one picture
 * of the whole, one small picture for each frame of the eyes and the mouth, and a definition in
 * the game's format with their counts and places. Every picture is the figure with one pair of
 * eyes and one mouth over it, so a frame fits onto the whole picture at its place.
 */
#include "tools/build_content/portraits.h"

#include "game/actors/kinds/portrait_definition.h"
#include "tools/support/source_files.h"

namespace fs = std::filesystem;
using namespace engine;

namespace {

/// The groups `eyes0`, `eyes1` and so on.
std::vector<std::string> FramesOf(const Drawing& drawing, const std::string& part) {
    // The number found so far is the next one to look for, so a gap ends the search: `eyes0`,
    // `eyes1` and `eyes3` give two frames.
    std::vector<std::string> frames;
    while (drawing.Has(part + std::to_string(frames.size())))
        frames.push_back(part + std::to_string(frames.size()));
    return frames;
}

mirelane::PortraitPart ToPart(Region region) { return {region.x, region.y, region.width, region.height}; }

}  // namespace

std::vector<ZipEntry> DrawPortrait(const fs::path& file) {
    const Json about = ReadJson(file);
    const Drawing drawing(fs::path(file).replace_extension(".svg"));
    const std::string name = file.stem().string();

    // The frames numbered 0 must exist because eyes[0] and mouth[0] are used unchecked below.
    for (const std::string group : {"figure", "eyes", "eyes0", "mouth", "mouth0"})
        if (!drawing.Has(group)) about.Fail("the drawing needs the group " + group);
    const std::vector<std::string> eyes = FramesOf(drawing, "eyes"), mouth = FramesOf(drawing, "mouth");
    const Region whole{0, 0, drawing.Width(), drawing.Height()};
    // The place comes from the outer group, so all frames of a part have the same size.
    const Region eyesPlace = drawing.PlaceOf("eyes"), mouthPlace = drawing.PlaceOf("mouth");

    std::vector<ZipEntry> entries;
    const auto draw = [&](const std::string& picture, Region part, const std::string& look,
                          const std::string& lips) {
        entries.push_back({picture + ".png", drawing.ToPng({"figure", look, lips}, part)});
    };
    draw(name, whole, eyes[0], mouth[0]);
    // Frame 0 gets a small picture too. With 2 eyes and 3 mouths there are 1 + 2 + 3 pictures.
    for (const std::string& frame : eyes) draw(name + "-" + frame, eyesPlace, frame, mouth[0]);
    for (const std::string& frame : mouth) draw(name + "-" + frame, mouthPlace, eyes[0], frame);

    mirelane::PortraitDefinition definition;
    definition.key = about["voice"].AsInt();
    definition.eyeFrames = static_cast<std::int32_t>(eyes.size());
    definition.mouthFrames = static_cast<std::int32_t>(mouth.size());
    definition.width = whole.width;
    definition.height = whole.height;
    const Json* feet = about.Find("feet");
    // Without `feet` the pivot is the middle; the cast keeps the half, as in 301 / 2 = 150.5.
    definition.pivotX = feet ? feet->AsFloat() : static_cast<float>(whole.width) / 2;
    // One less than the size each way: 300 by 400 gives 299 and 399. The eyes and the mouth keep
    // their full sizes.
    definition.picture = {0, 0, whole.width - 1, whole.height - 1};
    definition.eyes = ToPart(eyesPlace);
    definition.mouth = ToPart(mouthPlace);
    const auto written = definition.Write();
    entries.push_back({name + "-portrait.bytes", {written.begin(), written.end()}});
    return entries;
}
