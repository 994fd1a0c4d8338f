/*
 * Takes the game from its first frame to its last and checks that missing assets do not hold up
 * the start and that quitting passes through a question and a save. The tests drive the frames
 * themselves with Step and StepUntil, so a request such as application.Quit() is carried out in
 * later steps. Where the player is to be asked, a test builds the question's prefab and sets it as
 * quitWindow first; Answer then gives the reply.
 */
#include "engine/assets/files.h"
#include "game/platform/quit_confirm_panel.h"
#include "tests/platform/start_up_fixture.h"

namespace mirelane {
namespace {

using testing::HasSubstr;
using testing::UnorderedElementsAre;

TEST_F(StartUpTest, TheGameStartsWithWhatThereIs) {
    SystemManager& manager = Boot();
    EXPECT_FALSE(manager.started);
    StepUntil([] { return SaveThumbnailService::Instance()->IsLoaded(); });
    // The matcher wants exactly these three in any order, so a fourth error fails the test too.
    EXPECT_THAT(TakeErrors(),
                UnorderedElementsAre(HasSubstr("missing.table"), HasSubstr("gone"), HasSubstr("font")));
    EXPECT_TRUE(manager.started && manager.quitConfirmation);
    EXPECT_EQ(application.window.title, "日本語");

    EXPECT_TRUE(SaveThumbnailService::GetHandle(shared)->GetAsset<GameObject>("notice"));
    SaveThumbnailService::Reload({"ja"});
    // Reload drops the loaded state at once, so this has to be asked before the next step.
    EXPECT_FALSE(SaveThumbnailService::Instance()->IsLoaded());
    StepUntil([] { return SaveThumbnailService::Instance()->IsLoaded(); });
    EXPECT_FALSE(SaveThumbnailService::GetHandle("nothing"));
    EXPECT_TRUE(SaveThumbnailService::GetHandle(shared)->GetAsset<GameObject>("notice"));
}

TEST_F(StartUpTest, ThePlayerIsAskedBeforeTheGameEnds) {
    const Owned<GameObject> question(&GameObject::NewAsleep("question", GameObject::Kind::Rect));
    question->AddComponent<QuitConfirmPanel>();
    SystemManager& manager = Start();
    manager.quitWindow = question;

    application.Quit();
    Step();
    application.Quit();  // once more while the question is on its way
    Answer(NoticeRequest::no);
    Step(5);
    EXPECT_FALSE(application.HasQuit());
    // One answer must settle both quits: a second question left open would show up here.
    EXPECT_FALSE(WindowRegistry::FindOpenWindow("QuitConfirmPanel"));

    manager.markedEntry = 1;
    EXPECT_TRUE(SystemDataSaver::SaveIfChanged());
    manager.markedEntry = 2;  // too late for this save
    application.Quit();
    Answer(NoticeRequest::yes);
    StepUntil([] { return application.HasQuit(); });
    // The second mark was set after the first save had begun, so this holds only if quitting saves
    // once more.
    EXPECT_FALSE(SystemDataSaver::HasChanges());
}

TEST_F(StartUpTest, WhoeverAsksTheQuestionHearsThatThePlayerStays) {
    const Owned<GameObject> question(&GameObject::NewAsleep("question", GameObject::Kind::Rect));
    question->AddComponent<QuitConfirmPanel>();
    Start().quitWindow = question;
    int stayed = 0;
    const auto page = SystemManager::ShowQuitConfirmation([&](GameObject&) { ++stayed; });
    // Asking again gives back the open page instead of a second one.
    EXPECT_EQ(SystemManager::ShowQuitConfirmation(), page);
    Answer(NoticeRequest::no);
    StepUntil([&] { return !page; });
    EXPECT_EQ(stayed, 1);
    EXPECT_FALSE(application.HasQuit());
}

TEST_F(StartUpTest, WithoutAWindowToAskInTheSettingsAreSavedAllTheSame) {
    Start().markedEntry = 7;
    application.Quit();
    StepUntil([] { return application.HasQuit(); });
    EXPECT_TRUE(std::filesystem::exists("save/system.dat"));
}

TEST_F(StartUpTest, SystemDataOfAFewBytesDoNotStopTheStart) {
    std::filesystem::create_directory("save");
    // The block around the two bytes is whole; only its content is too short for the settings.
    Files::Write("save/system.dat", SaveDataBlock().Write(Bytes{1, 2}));
    EXPECT_TRUE(Start().started);
}

TEST_F(StartUpTest, WithoutNoticesTheGameCanStillBeQuit) {
    const Owned<GameObject> question(&GameObject::NewAsleep("question", GameObject::Kind::Rect));
    question->AddComponent<QuitConfirmPanel>();
    Start().quitWindow = question;
    // With the service gone nobody can answer, so the quit must go through without a reply.
    Destroy(NoticeWindowService::Instance());
    Step();
    application.Quit();
    StepUntil([] { return application.HasQuit(); });
}

}  // namespace
}  // namespace mirelane
