/*
 * Goes through the window registry of a running game, opens the bundle each record points to, and
 * checks that its prefab has a UiItemGroup and that no two records share a name.
 */
#include <filesystem>
#include <set>
#include <string>

#include "engine/assets/bundle.h"
#include "engine/assets/files.h"
#include "tests/support/folder_test.h"
#include "tests/support/game_run.h"

namespace mirelane {
namespace {

using WindowRecordsTest = FolderTest;

// The fixture fails for whatever a prefab logs while it is built.
TEST_F(WindowRecordsTest, EachHasANameOfItsOwnAndAPrefabThatIsAWindow) {
    const GameRun game;
    const auto& records = WindowRegistry::Instance()->records;
    // An empty registry would pass the loop below with nothing checked.
    ASSERT_FALSE(records.empty());
    std::set<std::string> names;
    for (const WindowRecord& record : records) {
        SCOPED_TRACE(record.name);
        // insert gives false for a name already in the set.
        EXPECT_TRUE(names.insert(record.name).second);
        const auto bundle =
            Bundle::Open(std::filesystem::path(Files::ContentFolder()) / (record.assetName + ".bundle"));
        const auto prefab = bundle->Load<GameObject>(record.prefabName);
        EXPECT_TRUE(prefab && prefab->GetComponent<UiItemGroup>());
        bundle->Unload();
    }
}

}  // namespace
}  // namespace mirelane
