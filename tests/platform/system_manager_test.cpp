/*
 * Runs the platform layer on real files and follows settings, quitting, the store's client and the
 * plug-in's file reads through the life of a game. A save goes on after SaveIfChanged has
 * returned, so a test calls FinishSaving before it touches the files, or waits for the outcome of
 * SaveAsync with Result. Load then brings the stored values back into the manager, the parameters
 * and the variables. The manager's started field decides much of the behaviour, and tests set it
 * by hand because Boot leaves the rest of the start-up out.
 */
#include "game/platform/system_manager.h"

#include <fstream>

#include "engine/assets/files.h"
#include "game/platform/file_requests.h"
#include "game/platform/steam/steam_launch_bootstrap.h"
#include "game/platform/steam/steam_variant_switch.h"
#include "game/platform/vemo_native.h"
#include "tests/platform/system_fixture.h"
#include "tests/support/scripted_store.h"

namespace mirelane {
namespace {

using SystemManagerTest = SystemTest;

TEST_F(SystemManagerTest, SettingsSurviveARestart) {
    SystemManager& manager = Boot();
    EXPECT_EQ(SystemManager::GetLanguageCode(), "ja");
    EXPECT_EQ(SystemManager::GetWindowTitle(), "日本語");
    // Only a started manager saves on its own when a setting changes; that save is the reason why
    // SaveIfChanged is turned down below.
    manager.started = true;
    SystemManager::SetLanguageIndex(1);
    SystemManager::SetLanguageIndex(99);  // no language
    manager.renderSize = {1600, 900};
    manager.variables.SetString(2, "kept");
    Parameters::SetFloat("volume", 0.25f);
    GameVariables::SetFlag(77);
    EXPECT_TRUE(SystemManager::ChangeFullscreen(false));
    EXPECT_FALSE(SystemDataSaver::SaveIfChanged());  // one at a time
    FinishSaving();
    EXPECT_FALSE(SystemDataSaver::SaveIfChanged());  // nothing has changed

    EndGame();
    // Flags and window are wiped as well, so that the values found after the second boot can only
    // come from the file.
    variables.Init();
    application.window = {};
    Boot();
    SystemManager::ChangeFullscreen(false);  // too early: this must not be saved over the rest
    FinishSaving();
    SystemDataSaver::Load();
    // Index 1 was stored, so the call with 99 left the language as it was.
    EXPECT_EQ(SystemManager::GetLanguageCode(), "en");
    EXPECT_EQ(SystemManager::GetVariableTable()->GetString(2), "kept");
    EXPECT_EQ(Parameters::GetFloat("volume"), 0.25f);
    EXPECT_TRUE(GameVariables::IsFlagSet(77));
    EXPECT_EQ(application.window.width, 1600);
    EXPECT_EQ(application.window.mode, WindowMode::Windowed);
    // Loading must leave nothing to save, or each start would write the file again.
    EXPECT_FALSE(SystemDataSaver::SaveIfChanged());
}

TEST_F(SystemManagerTest, TheDisplaysOwnFileOutlastsLostSystemData) {
    SystemManager& manager = Boot();
    // With a name set here, the display settings also go to a file of their own, which is all that
    // is left once system.dat is removed.
    SystemDataSaver::Instance()->displayFileName = "display.dat";
    manager.renderSize = {1600, 900};
    manager.fullscreen = false;
    EXPECT_TRUE(SystemDataSaver::SaveIfChanged());
    FinishSaving();
    std::filesystem::remove("save/system.dat");

    // Both ways of loading have to fall back on that file. Each round first sets another size and
    // mode, so the second cannot pass on what the first has loaded.
    for (const auto load : {SystemDataSaver::Load, SystemDataSaver::StartLoad}) {
        SystemManager::SetRenderSize({640, 360});
        SystemManager::ChangeFullscreen(true);
        load();
        FinishSaving();
        EXPECT_EQ(application.window.width, 1600);
        EXPECT_EQ(application.window.mode, WindowMode::Windowed);
    }
}

TEST_F(SystemManagerTest, AFailedSaveIsTriedAgain) {
    Boot();
    std::filesystem::remove_all("save");
    // A plain file called "save" keeps the folder from being made, so the write fails.
    // SaveIfChanged still returns true, as it only tells that a save has begun.
    std::ofstream("save") << "in the folder's place";
    EXPECT_TRUE(SystemDataSaver::SaveIfChanged());
    FinishSaving();
    std::filesystem::remove("save");
    // The failed save must not have marked the settings as stored, or there would be nothing to
    // save here. After this one succeeds, the next call returns false.
    EXPECT_TRUE(SystemDataSaver::SaveIfChanged());
    FinishSaving();
    EXPECT_FALSE(SystemDataSaver::SaveIfChanged());
}

TEST_F(SystemManagerTest, DamagedSystemDataChangeNothing) {
    SystemManager& manager = Boot();
    ByteStreamWriter writer(1000, 0x10000);
    // Numbers that would spoil the render size or the language if the loader took over what it
    // could read before the data ran out.
    writer.Value(Vector2{-5, std::nanf("")}, Vector2{1e20f, 3}, std::int32_t{1}, std::int32_t{-7},
                 std::int32_t{4});
    std::filesystem::create_directories("save");
    const auto load = [](const Bytes& file) {
        std::ofstream("save/system.dat", std::ios::binary)
            .write(reinterpret_cast<const char*>(file.data()), static_cast<std::streamsize>(file.size()));
        SystemDataSaver::Load();
    };
    load(SaveDataBlock().Write(writer.Written()));  // whole, but too short and full of nonsense
    EXPECT_EQ(TakeErrors().size(), 2u);             // it is read twice
    EXPECT_EQ(manager.languageIndex, 0);
    EXPECT_EQ(manager.renderSize, Vector2(1280, 720));

    EXPECT_TRUE(SystemDataSaver::SaveIfChanged());
    FinishSaving();
    Bytes good = PlatformSaveData::Read("system.dat").data;
    // Each round damages the file at one place in two ways: one byte changed, and the file cut off
    // just before that byte. At 0 the cut leaves an empty file.
    for (std::size_t at = 0; at < good.size(); at += 41) {
        Bytes changed = good;
        changed[at] ^= 0x55;
        load(changed);
        load({good.begin(), good.begin() + static_cast<std::ptrdiff_t>(at)});
    }
    EXPECT_EQ(manager.renderSize, Vector2(1280, 720));
}

TEST_F(SystemManagerTest, AFileThatCannotBeReadIsPutAsideBeforeTheNextSave) {
    Boot().markedEntry = 7;
    EXPECT_TRUE(SystemDataSaver::SaveIfChanged());
    FinishSaving();
    const Bytes good = PlatformSaveData::Read("system.dat").data;
    Bytes newer = good, damaged = good;
    // A raised first byte has to count as unreadable, just like damage, so that the file is kept
    // and not overwritten.
    ++newer[0];
    damaged.back() ^= 1;
    damaged[20] ^= 1;
    using Found = SystemDataSaver::Found;
    const struct {
        const char* name;
        Bytes file;
        Found found;
    } cases[]{{"good", good, Found::Settings},
              {"newer", newer, Found::Unreadable},
              {"damaged", damaged, Found::Unreadable},
              {"cut", Bytes(3), Found::Unreadable}};
    int aside = 0;
    // The four files follow each other in one game, so each load must replace the verdict of the
    // one before.
    for (const auto& [name, file, found] : cases) {
        SCOPED_TRACE(name);
        Files::Write("save/system.dat", file);
        SystemDataSaver::Load();
        EXPECT_EQ(SystemDataSaver::WhatWasFound(), found);
        // Without a change the good file would match the settings in memory and SaveIfChanged
        // would return false.
        ++SystemManager::Instance()->markedEntry;
        EXPECT_TRUE(SystemDataSaver::SaveIfChanged());
        FinishSaving();
        if (found == Found::Unreadable) {
            // The number goes up only for unreadable files: "good" leaves no copy, "newer" becomes
            // .unread1, "damaged" .unread2 and "cut" .unread3. Each copy must hold the very bytes
            // that were there before the save.
            EXPECT_EQ(Files::Read("save/system.dat.unread" + std::to_string(++aside)), file);
        }
        SystemDataSaver::Load();
        EXPECT_EQ(SystemDataSaver::WhatWasFound(), Found::Settings);
    }
    // A file that is not there counts as Nothing, not as Unreadable.
    std::filesystem::remove("save/system.dat");
    SystemDataSaver::Load();
    EXPECT_EQ(SystemDataSaver::WhatWasFound(), Found::Nothing);
}

TEST_F(SystemManagerTest, ASaveHasFailedWhenEitherFileHas) {
    Boot();
    SystemDataSaver::Instance()->displayFileName = "display.dat";
    for (const char* file : {"save/display.dat", "save/system.dat"}) {
        std::filesystem::remove(file);
        // A folder that is not empty takes the file's name, so that write fails while the other
        // file can still be written. The good half must not hide the failed one.
        std::filesystem::create_directories(std::filesystem::path(file) / "in the way");
        EXPECT_FALSE(Result(SystemDataSaver::SaveAsync())) << file;
        EXPECT_TRUE(SystemDataSaver::HasChanges());
        std::filesystem::remove_all(file);
    }
    EXPECT_TRUE(Result(SystemDataSaver::SaveAsync()));
    EXPECT_FALSE(SystemDataSaver::HasChanges());
}

TEST_F(SystemManagerTest, ASecondManagerLeavesThePlugInAlone) {
    const Ref<UiPageManager> pages = Boot().pageManager;
    ASSERT_TRUE(SystemManager::HasInstance());
    GameObject& object = GameObject::NewAsleep("second");
    Ref<SystemManager> second = &object.AddComponent<SystemManager>();
    second->pageManager = pages;
    second->systemPrefab = texts;
    object.EnterScene();
    Step();
    // The second manager removes itself within the step, which the Ref shows by turning false. On
    // its way out it must not shut down what the first one still uses.
    EXPECT_FALSE(second);
    std::ofstream("file") << "text";
    EXPECT_TRUE(VemoNative::FileLoadOpen(0, "file"));  // which needs the plug-in's system
}

TEST_F(SystemManagerTest, TheWayOut) {
    SystemManager& manager = Boot();
    // The request is answered during a step, so HasQuit is asked only after one.
    const auto quits = [this] {
        application.Quit();
        Step();
        return application.HasQuit();
    };
    manager.started = true;
    // Once the game has started, a quit is held back until quitAllowed is set.
    EXPECT_FALSE(quits());
    ProcessFlags::quitAllowed = true;
    EXPECT_TRUE(quits());
    EXPECT_TRUE(ProcessFlags::quitting);
}

TEST_F(SystemManagerTest, BeforeTheStartUpIsThroughTheGameCanBeQuit) {
    Boot();
    // Here started is still false, so the same request goes through although nothing has set
    // quitAllowed.
    application.Quit();
    Step();
    EXPECT_TRUE(application.HasQuit());
}

TEST_F(SystemManagerTest, TheStoresClientLivesAsLongAsTheGame) {
    ScriptedStore::Install().failure = "not installed";
    // The bootstrap enters the scene before Boot, so the store has been tried by the time the
    // manager comes up.
    const auto boot = [this] {
        GameObject& object = GameObject::NewAsleep("bootstrap");
        object.AddComponent<SteamLaunchBootstrap>().steamEnabled = true;
        object.EnterScene();
        Boot();
    };
    boot();
    EXPECT_EQ(TakeErrors().size(), 1u);
    EXPECT_TRUE(application.HasQuit());  // without it the game must not run

    EndGame();
    // The flag is static and outlives EndGame; left true by the first boot, it would let the quit
    // below through.
    ProcessFlags::quitAllowed = false;
    ScriptedStore& store = ScriptedStore::Install();
    store.language = "schinese";
    boot();
    SystemManager::Instance()->started = true;
    // The store's language goes before the system's, whose number 22 would give "ja".
    EXPECT_EQ(SystemManager::GetLanguageCode(), "zh-cn");
    application.Quit();
    Step(2);
    EXPECT_TRUE(store.running);  // the quit was refused
    EXPECT_GE(store.callbacksRun, 2);
    // The client belongs to this object: a refused quit leaves it running, the object's end stops
    // it.
    Destroy(SteamPlatformManager::GetInstance()->gameObject);
    Step();
    EXPECT_FALSE(store.running);
}

TEST_F(SystemManagerTest, FilesAreReadThroughThePlugIn) {
    Boot();
    std::ofstream("a.txt") << "abc";
    std::ofstream("b.txt") << "xyz";
    NativeFileReadRequest request;
    const auto read = [&](const char* name) {
        // Asks for three bytes from offset 1, where a file of three has only two left: "abc" gives
        // b, c and a 0 in the last place.
        request.ReadAllAsync(name, 1, 3);
        StepUntil([&] { return !request.IsBusy(); });
        return request.Data();
    };
    request.ReadAllAsync("b.txt", 0, 3);  // given up by the next one, which must not get this file
    EXPECT_EQ(read("a.txt"), (Bytes{'b', 'c', 0}));
    // A failed read leaves the earlier data in place, so Data alone does not tell whether the last
    // request worked.
    EXPECT_EQ(read("missing.txt"), (Bytes{'b', 'c', 0}));
    EXPECT_EQ(read("b.txt"), (Bytes{'y', 'z', 0}));
}

TEST_F(SystemManagerTest, ASwitchMakesFullScreenBorderless) {
    application.arguments = {"player", "-PopupWindow"};
    Boot();
    SystemManager::SetRenderSize({1600, 900});
    EXPECT_EQ(static_cast<int>(application.window.mode), 1);
}

TEST_F(SystemManagerTest, AnUnknownLanguageIsEnglish) {
    application.systemLanguage = 23;
    Boot();
    // Index 1 is "English" in the fixture's window titles, so 28 is the number that lands on it.
    for (const auto& [number, index] : {std::pair(22, 0), {41, 8}, {28, 1}, {43, 9}})
        EXPECT_EQ(SystemManager::MapSystemLanguage(number), index) << number;
}

TEST_F(SystemManagerTest, AVariantIsShownOnlyWithTheStoresClient) {
    auto& variants = GameObject::New("variants").AddComponent<SteamVariantSwitch>();
    variants.withoutSteam = &GameObject::New("without");
    variants.withSteam = &GameObject::New("with");
    // No bootstrap has run, so there is no client when the switch makes its choice in this step.
    Step();
    EXPECT_TRUE(variants.withoutSteam->IsActiveSelf());
    EXPECT_FALSE(variants.withSteam->IsActiveSelf());
}

}  // namespace
}  // namespace mirelane
