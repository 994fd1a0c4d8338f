/*
 * Asks questions through NoticeRequest and answers them in the windows that NoticeWindowService
 * opens. The fixture loads fonts and windows first, since a window can't open without them. The
 * request moves only when its Update is called, which StepUntil does before each step for the
 * request held in notice. Press hands a click straight to the window's controller, while the sound
 * case goes through the menu item, where input and sounds are handled. A request ends with a
 * result: the number of the answer, 0 for none, or -1 once it is disposed of.
 */
#include "game/message/notice/notice_request.h"

#include <thread>

#include "engine/app/screen.h"
#include "engine/pictures/display.h"
#include "engine/pictures/encode.h"
#include "game/message/notice/notice_popup.h"
#include "game/message/notice/notice_window_service.h"
#include "game/platform/saves/save_thumbnail_service.h"
#include "game/resources/resource_manager.h"
#include "game/ui/menus/ui_menu_item_group.h"
#include "tests/ui/ui_fixture.h"

namespace mirelane {
namespace {

/// Notices out of the game's own content.
class NoticeTest : public UiTest {
protected:
    NoticeTest() {
        GameObject& object = GameObject::NewAsleep("services");
        object.AddComponent<ResourceManager>();
        auto& service = object.AddComponent<SaveThumbnailService>();
        LocalizedAssetRef windows, fonts;
        windows.assetName = "windows";
        windows.prefabName = "notice";
        fonts.assetName = "fonts";  // where the windows' font lies
        service.preloadAssets = {fonts, windows};
        object.AddComponent<NoticeWindowService>();
        object.EnterScene();
        StepUntil([&] { return service.IsLoaded(); });
    }
    template <class Condition>
    void StepUntil(Condition condition) {
        // Gives up after 5000 rounds, and the check below then fails without ending the test. The
        // condition is called once more for that check, so it must bear being repeated. During the
        // constructor notice is still null, hence the test for it.
        for (int i = 0; i < 5000 && !condition(); ++i) {
            if (notice) notice->Update();
            Step();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));  // files are read by workers
        }
        EXPECT_TRUE(condition());
    }
    // Null while no window is open, so conditions ask for Shown() before they use it.
    static Ref<NoticeWidgetController> Shown() { return Scene::Find<NoticeWidgetController>(); }
    void Press(const char* name) {
        UiItemEventRecord event;
        event.kind = UiEventKind::Click;
        event.sender = Scene::Find(name);
        Shown()->OnItemEvent(event);
    }

    NoticeRequest::Pointer notice;
};

TEST_F(NoticeTest, YesIsOneAndNoIsTwo) {
    for (const auto& [button, answer] : {std::pair("yes", 1), {"no", 2}}) {
        notice = NoticeRequest::CreateWithParam(15, "Leave the [lane|lein]?", 2, 0.1f);
        StepUntil([&] { return Shown() && Shown()->IsWaiting(); });
        // Of the two wordings in brackets the first one is shown.
        EXPECT_EQ(Shown()->label->RawText(), "Leave the lane?");
        // The selection begins on the second button, so a hasty key press answers "no".
        EXPECT_EQ(Shown()->buttonHost->menuItem->subGroup->currentItem, Shown()->buttons[1]->menuItem);
        Press(button);
        StepUntil([&] { return !notice->IsActive(); });
        EXPECT_EQ(notice->Result(), answer);
    }
}

TEST_F(NoticeTest, APopupLeavesItsSelectionToTheKeys) {
    NoticeWindowService::Instance()->windowAssetName = "notice-popup";
    notice = NoticeRequest::CreateWithParam(15, "Leave?", 2, 0);
    StepUntil([&] { return Shown() && Shown()->IsWaiting(); });
    const auto popup = Scene::Find<NoticePopup>();
    const auto send = [&](UiEventKind kind, const Ref<UiButtonItem>& to) {
        // This goes to the popup directly, past the menu, so the test sees what the popup itself
        // makes of an event.
        popup->OnItemEvent({kind, to->gameObject, {.movement = {1, 1}}});
    };
    send(UiEventKind::PointerEnter, popup->buttons[0]);
    EXPECT_FALSE(popup->buttons[0]->highlighted);
    send(UiEventKind::Click, popup->buttons[0]);
    EXPECT_EQ(popup->GetResult(), 0);  // until it has faded out

    // Another text before it has gone: it begins anew.
    popup->ShowText("Gone.", 0);
    // The click above had not yet become a result, and the new text drops it: the buttons are
    // hidden, and the request ends with 0 instead of 1.
    StepUntil([&] { return popup->IsWaiting(); });
    EXPECT_FALSE(popup->buttons[0]->gameObject->IsActiveSelf());
    // Selecting the text's own item doesn't close the popup; submitting it does.
    send(UiEventKind::Select, popup->noticeItem);
    EXPECT_TRUE(popup->IsWaiting());
    send(UiEventKind::Submit, popup->noticeItem);
    StepUntil([&] { return !notice->IsActive(); });
    EXPECT_EQ(notice->Result(), 0);
}

TEST_F(NoticeTest, OnlyAnAnswerThatIsTakenSounds) {
    notice = NoticeRequest::CreateWithParam(15, "Leave?", 2, 0.5f);
    // Menu input is let through before the window counts as waiting. The half second of fading
    // leaves time to press a button in between.
    StepUntil([&] { return Shown() && UiPageManager::IsMenuInputEnabled(); });
    const auto press = [&](const Ref<UiButtonItem>& item) {
        // Emptied first, so that the list holds just the sounds of this press.
        sounds->played.clear();
        item->OnMenuSubmit();
        Step();
        return sounds->played;
    };
    EXPECT_THAT(press(Shown()->buttons[0]), testing::IsEmpty()) << "it still fades in";
    StepUntil([&] { return Shown()->IsWaiting(); });
    EXPECT_THAT(press(Shown()->noticeItem), testing::IsEmpty()) << "beside the answers";
    EXPECT_THAT(press(Shown()->buttons[0]), testing::ElementsAre("cue 7"));
}

TEST_F(NoticeTest, GoesWithItsRequest) {
    notice = NoticeRequest::CreateKind1(15, "Saving", 0);
    StepUntil([&] { return Shown() && Shown()->IsWaiting(); });
    // A notice without a question isn't closed by a click, even after twenty steps; its request
    // has to end it.
    Press("panel");
    Step(20);
    EXPECT_TRUE(Shown()->IsWaiting());
    notice->Dispose();
    EXPECT_EQ(notice->Result(), -1);
    // The window goes some steps after Dispose, while StepUntil keeps updating the ended request.
    StepUntil([] { return !Shown(); });
}

TEST_F(NoticeTest, WithoutAWindowNobodyIsAskedOnceTheDelayIsOver) {
    Destroy(NoticeWindowService::Instance());
    // Destruction takes effect in a step, so the service is gone before the request looks for it.
    Step();
    notice = NoticeRequest::Create(15, "lost", 0);
    notice->SetStartDelay(1);
    // Updated by hand, as StepUntil would hide the count: the first call uses up the delay of 1,
    // and the second finds no window and ends the request.
    notice->Update();
    EXPECT_TRUE(notice->IsActive());
    notice->Update();
    EXPECT_FALSE(notice->IsActive());
    EXPECT_FALSE(notice->WasShown());
}

}  // namespace
}  // namespace mirelane
