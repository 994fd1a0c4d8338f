/*
 * Reads the scene files to find who speaks in which scene, and compares that with the unlock names
 * of the voice toggles on the reading page. A voice that speaks in a scene its toggle doesn't list
 * fails, and so does the reverse.
 */
#include <algorithm>
#include <filesystem>
#include <map>
#include <regex>
#include <set>
#include <string>

#include "engine/assets/files.h"
#include "engine/base/text.h"
#include "game/screens/days/schedule_name_table.h"
#include "game/screens/options/widgets/toggle_entry_item.h"
#include "tests/support/folder_test.h"
#include "tests/support/walker.h"

namespace mirelane {
namespace {

using VoicesTest = FolderTest;

/// The scenes in which somebody speaks, by the setting of each voice.
std::map<std::string, std::set<std::string>> ScenesOfVoices(const std::filesystem::path& folder) {
    std::map<std::string, std::set<std::string>> scenes;
    // A match is either a scene header, in group 1, or a speaker, in group 2. Both are looked for
    // after a line break. A line beginning with Mira(" counts for voice.mira in the scene whose
    // header came last.
    const std::regex sceneOrSpeaker("\nscene (\\w+)|\n *(Mira|Teo|Oda|Brann|Ilse|Pim)\\(\"");
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
        if (file.path().extension() != ".scene") continue;
        const std::string text = Files::ReadText(file.path().string());
        std::string scene;
        for (std::sregex_iterator match(text.begin(), text.end(), sceneOrSpeaker), end; match != end;
             ++match) {
            if ((*match)[1].matched)
                scene = (*match)[1];
            else if (std::ranges::count(ScheduleNameTable, scene, &ScheduleNameIndex::name) > 0)
                scenes["voice." + engine::Lower((*match)[2].str())].insert(scene);
        }
    }
    return scenes;
}

TEST_F(VoicesTest, WhoeverSpeaksInASceneIsMetInIt) {
    const auto scenes = ScenesOfVoices(before / "content/scenes");
    // A voice without any scene would have no entry and so escape the loop below; the count
    // catches that.
    EXPECT_EQ(scenes.size(), 6u);
    Walker walker;
    const auto window = walker.Open("reading");
    for (const auto& [voice, spokenIn] : scenes) {
        std::set<std::string> metIn;
        for (const auto& toggle : window->FindAllBelow<ToggleEntryItem>(true))
            if (toggle->key == voice) metIn.insert(toggle->unlockNames.begin(), toggle->unlockNames.end());
        EXPECT_EQ(metIn, spokenIn) << voice;
    }
}

}  // namespace
}  // namespace mirelane
