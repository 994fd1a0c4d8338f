/*
 * Checks that texts hold together when something around them changes: the language while a window
 * is open, the content between two runs, or a key that no table has. The test on saves plays two
 * games in one folder, so the second finds on disk what the first one wrote, but reads newly built
 * tables.
 */
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <set>
#include <string>
#include <utility>

#include "engine/assets/files.h"
#include "engine/text/font.h"
#include "game/core/game_variables.h"
#include "game/core/system_api.h"
#include "game/core/system_core.h"
#include "game/platform/saves/save_manager.h"
#include "game/platform/saves/save_thumbnail_service.h"
#include "game/platform/saves/system_data_saver.h"
#include "game/resources/asset_bundle_manager.h"
#include "tests/support/folder_test.h"
#include "tests/support/walker.h"

namespace mirelane {
namespace {

using TextsTest = FolderTest;

TEST_F(TextsTest, LabelsAndLetterFormsFollowTheLanguage) {
    Walker walker;
    walker.OpenStory();
    walker.Hold(Key::L);
    const auto label = walker.WaitFor("history/title")->FindBelow<TextLabel>();
    EXPECT_EQ(label->Text(), "What was said");

    const std::pair<GameLanguage, const char*> titles[] = {{GameLanguage::ChineseSimplified, "说过的话"},
                                                           {GameLanguage::ChineseTraditional, "說過的話"},
                                                           {GameLanguage::Japanese, "これまでの言葉"}};
    std::set<unsigned> formsOfBone;
    for (const auto& [language, title] : titles) {
        SystemManager::SetLanguageIndex(static_cast<int>(language));
        SaveThumbnailService::Reload({});
        walker.Settle();
        EXPECT_EQ(label->Text(), title);
        EXPECT_EQ(AssetBundleManager::GetCurrentFontAsset(), label->style.font) << "the font was read again";
        formsOfBone.insert(label->style.font->Find(U'骨').number);
    }
    // Two languages with the same glyph for 骨 would share one entry, so 3 means that each has a
    // form of its own.
    EXPECT_EQ(formsOfBone.size(), 3u);
}

TEST_F(TextsTest, ASaveAndTheReadMarksStillFitAfterAWindowGotAText) {
    namespace fs = std::filesystem;
    constexpr int slot = 1;
    const auto linesRead = [] {
        std::vector<std::string> lines;
        // The ids run from 0 without a gap. Texts are returned instead of ids, so that a mark
        // which slipped to another line shows in the comparison.
        for (int id = 0; GameVariables::HasLine(id); ++id)
            if (GameVariables::IsFlagSet(id)) lines.push_back(SystemApi::GetText(id));
        return lines;
    };
    std::string saved, next;
    std::vector<std::string> read;
    {
        Walker walker;
        walker.OpenStory();
        walker.GoOn();
        walker.GoOn();
        saved = walker.CurrentText();
        SaveApi::SaveSlot(slot);
        walker.StepUntil([] { return !SaveApi::IsBusy(); });
        walker.GoOn();
        // Read after the save, so this line is among the marks but not in the slot.
        next = walker.CurrentText();
        read = linesRead();
        SystemDataSaver::SaveIfChanged();
        // The game ends with this block, so the writing must be over first.
        walker.StepUntil([] { return !SystemDataSaver::IsBusy(); });
    }
    EXPECT_THAT(read, testing::Contains("This year, it is Mira."));

    // The next version of the game. Its text stands last, so that the keys of this one stay good.
    fs::create_directory("source");
    for (const char* name : {"scenes", "texts"})
        fs::copy(before / "content" / name, fs::path("source") / name);
    // The temporary stream closes at the end of this statement, so the text is on disk before the
    // build runs.
    std::ofstream("source/texts/zzz.texts") << R"("new" en "New" ja "新" sc "新" tc "新")";
    const fs::path content = Files::ContentFolder();
    ASSERT_EQ(std::system(("'" + (content / "../bin/build_content").string() + "' source next").c_str()), 0);
    const fs::path tables = fs::relative(folder / "next/tables", content / "tables");

    Walker walker;
    SystemApi::SetDefaultSceneFile(tables / "story.scenes");
    SystemCore::Instance()->textTableFiles.fill(tables / "story.en");
    walker.WaitForTitle();
    // Finding the new text proves that the new tables are in use; with the old ones the checks
    // below would pass for nothing.
    int newText = 0;
    while (newText < 2000 && SystemApi::GetText(newText) != "New") ++newText;
    ASSERT_LT(newText, 2000);

    EXPECT_EQ(linesRead(), read);
    SaveApi::LoadSlot(slot);
    walker.StepUntil([] { return !SaveApi::IsBusy(); });
    walker.OpenStory();
    EXPECT_EQ(walker.CurrentText(), saved);
    walker.GoOn();
    EXPECT_EQ(walker.CurrentText(), next);
}

TEST_F(TextsTest, AnUnknownKeyIsAnError) {
    Walker walker;
    walker.Settle();
    EXPECT_EQ(SystemApi::GetTextByKey("saves.sav"), "");
    // One error and no more, and it names the key.
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("saves.sav")));
}

}  // namespace
}  // namespace mirelane
