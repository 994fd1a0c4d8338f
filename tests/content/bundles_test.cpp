/*
 * Loads everything in each bundle to show that none needs more than the bundles that are open
 * throughout. Those come from the two lists in start.json and stay open in alwaysOpen. The
 * remaining ones are opened, loaded and unloaded one at a time, so that a bundle that relies on a
 * neighbour can't find it open.
 */
#include <filesystem>

#include "engine/assets/bundle.h"
#include "engine/assets/files.h"
#include "engine/pictures/texture.h"
#include "tests/support/engine_test.h"

using namespace engine;

namespace {

class ContentTest : public EngineTest {};

void LoadWhole(Bundle& bundle) {
    EXPECT_FALSE(bundle.LoadAll().empty()) << bundle.name;
    for (const Ref<Texture>& texture : bundle.LoadAll<Texture>()) texture->GetPicture();  // unpacks it
}

// Every picture, sound, prefab and so on; the fixture fails for whatever is logged as an error.
TEST_F(ContentTest, EachBundleLoadsWithOnlyThoseThatAreAlwaysOpen) {
    const std::filesystem::path folder = Files::ContentFolder();
    const auto text = Files::Read((folder / "start.json").string());
    const Json start = Json::Parse(std::string(text.begin(), text.end()), "start.json");
    std::vector<Ref<Bundle>> alwaysOpen;
    for (const char* list : {"extras", "bundles"})
        for (const Json& name : start[list].Items())
            alwaysOpen.push_back(Bundle::Open(folder / (name.AsString() + ".bundle")));
    for (const Ref<Bundle>& bundle : alwaysOpen) LoadWhole(*bundle);

    for (const auto& file : std::filesystem::directory_iterator(folder)) {
        // Bundles of the start lists are still open and were loaded above, so they aren't opened
        // twice.
        if (file.path().extension() != ".bundle" || Bundle::FindOpen(file.path().stem().string())) continue;
        const Ref<Bundle> bundle = Bundle::Open(file.path());
        LoadWhole(*bundle);
        bundle->Unload();
    }
}

}  // namespace
