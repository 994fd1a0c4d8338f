/*
 * Runs the message windows that save and load while they are on screen, from the call to the
 * service until the page is gone. The service opens the "saving" window of the shared bundle, and
 * TestIndicator stands in it for the picture of work going on. SavedStory supplies a history to be
 * saved, and a changed markedEntry makes the settings need saving. A test has to call Start first,
 * and StandAt before it saves a story.
 */
#include "game/platform/message_window_view.h"

#include "engine/pictures/decode.h"
#include "engine/pictures/display.h"
#include "game/effects/render_camera.h"
#include "game/message/notice/message_window_service.h"
#include "game/script/builtins/messages.h"
#include "tests/platform/saved_story.h"
#include "tests/platform/start_up_fixture.h"

namespace mirelane {
namespace {

struct TestIndicator : Component, ISaveFlowStep {
    void Show(float) override { ++shown; }
    void Hide(float) override { frames = 3; }
    void Step(float) override { --frames; }
    // While slow is set the indicator never counts as shown, so a window that waits for it stays
    // open.
    bool IsShown() override { return !slow; }
    bool IsHiding() override { return frames > 0; }

    // The window makes the indicator itself, so tests reach it through statics. These outlive a
    // test, which is why the fixture's constructor resets them.
    static inline int shown = 0;
    static inline bool slow = false;  // never gets through with showing itself
    // Hide sets this to 3 and Step counts it down, so hiding takes three steps.
    int frames = 0;
};
const Registered<TestIndicator> registeredTestIndicator;

class MessageWindowViewTest : public StartUpTest {
protected:
    MessageWindowViewTest() {
        TestIndicator::shown = 0;
        TestIndicator::slow = false;
    }
    void AddManagers(GameObject& object) override {
        StartUpTest::AddManagers(object);
        story.AddManagers(object);
        auto& service = object.AddComponent<MessageWindowService>();
        service.bundleName = "system";
        service.windowName = "saving";
    }
    void CarryOut(const Ref<UiPage>& page) {
        ASSERT_TRUE(page);
        // The reference turns false once the page is destroyed, which is the sign that the work
        // and the fading are over.
        StepUntil([&] { return !page; });
    }

    SavedStory story;
};

TEST_F(MessageWindowViewTest, SavesTheStoryAndTheSettings) {
    SystemManager& manager = Start();
    story.StandAt("A line");
    manager.markedEntry = 7;
    const auto notice = NoticeRequest::CreateKind1(15, "saving", 0.1f);
    const float start = Clock::Now();
    CarryOut(MessageWindowService::ShowWithCallback(3, 0.5f, notice));
    EXPECT_GE(Clock::Now() - start, 0.5f);
    EXPECT_TRUE(notice->WasShown());
    EXPECT_FALSE(notice->IsActive());
    EXPECT_EQ(TestIndicator::shown, 1);
    EXPECT_EQ(SaveApi::GetResultList()->size(), 1u);  // the screen behind it may show the new save at once
    EXPECT_FALSE(SystemDataSaver::HasChanges());

    CarryOut(MessageWindowService::ShowLoadWithCallback(3, 0));
    EXPECT_EQ(SaveManager::Instance()->loadedTexts.text, "A line");
    // Nothing has changed since the save, so the notice ends and the indicator isn't shown a third
    // time; the two showings are the save and the load. A page is still handed out, as CarryOut
    // insists on one.
    const auto needless = NoticeRequest::CreateKind1(15, "saving", 0.1f);
    CarryOut(MessageWindowService::ShowTimed(0, needless));
    EXPECT_FALSE(needless->IsActive());
    EXPECT_EQ(TestIndicator::shown, 2);  // there was nothing to be saved
}

TEST_F(MessageWindowViewTest, TheWorkDoesNotWaitForTheIndicator) {
    Start().markedEntry = 7;
    TestIndicator::slow = true;
    const auto page = MessageWindowService::ShowTimed(0);
    StepUntil([] { return !SystemDataSaver::HasChanges(); });
    // The settings are saved by now, yet the page has to stay while the indicator isn't shown.
    // CarryOut checks that it is still there before waiting for its end.
    Step(10);
    TestIndicator::slow = false;
    CarryOut(page);
}

TEST_F(MessageWindowViewTest, LoadsTheSettingsAgain) {
    SystemManager& manager = Start();
    manager.markedEntry = 7;
    CarryOut(MessageWindowService::ShowTimed(0));
    manager.markedEntry = 8;
    // The 8 was never saved, so reading the settings again has to bring back the 7.
    CarryOut(MessageWindowService::ShowTimedWithSlot(-1, 0));
    EXPECT_EQ(manager.markedEntry, 7);
}

TEST_F(MessageWindowViewTest, ScriptsSaveWhatWasSeen) {
    Start().markedEntry = 7;
    ASSERT_TRUE(SystemDataSaver::HasChanges());
    ShowTimedNotice::Execute();
    StepUntil([] { return !SystemDataSaver::HasChanges(); });
}

TEST_F(MessageWindowViewTest, AFailureIsTold) {
    Start();
    const auto notice = NoticeRequest::CreateKind1(15, "loading", 0.1f);
    const auto page = MessageWindowService::ShowLoadWithCallback(3, 0, notice);
    // Slot 3 was never saved, so the load fails. The first notice has to be gone before OpenNotice
    // looks for one, or it could find that instead of the error.
    StepUntil([&] { return !notice->IsActive(); });
    Step(10);
    const auto error = OpenNotice();
    EXPECT_TRUE(page);
    // The third button is "confirm" in the bundle's notice. The page stays until the error is
    // answered.
    Press(error, error->buttons[2]);
    StepUntil([&] { return !page; });
}

TEST_F(MessageWindowViewTest, TheFifthCameraTakesThePicture) {
    Display::Open();
    SystemManager& manager = Start();
    GameObject& object = GameObject::NewAsleep("camera");
    object.AddComponent<Camera>().background = {1, 0, 0, 1};
    object.AddComponent<RenderCamera>().target = story.view;
    object.EnterScene();
    // The camera that takes the picture is the one at index 4. Its red background has to come back
    // in the thumbnail, and the limit of 200 out of 255 leaves room for losses on the way.
    manager.cameraSet = {nullptr, nullptr, nullptr, nullptr, &object};

    story.StandAt("A line");
    SaveApi::RequestThumbnailCapture(true);
    SaveApi::SaveSlot(1);
    StepUntil([] { return !SaveApi::IsBusy(); });
    SaveApi::LoadSlot(1);
    StepUntil([] { return !SaveApi::IsBusy(); });
    const auto picture = DecodePicture(SaveManager::Instance()->loadedThumbnail);
    ASSERT_TRUE(picture);
    EXPECT_GT(picture->At(5, 5).r, 200);
    Display::Close();
}

}  // namespace
}  // namespace mirelane
