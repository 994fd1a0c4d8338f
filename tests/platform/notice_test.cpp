#include "game/message/notice/notice_request.h"

#include <thread>

#include "engine/app/screen.h"
#include "engine/pictures/display.h"
#include "engine/pictures/encode.h"
#include "game/platform/save_thumbnail_service.h"
#include "game/resources/resource_manager.h"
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
        for (int i = 0; i < 5000 && !condition(); ++i) {
            Step();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));  // files are read by workers
        }
        EXPECT_TRUE(condition());
    }
    static Ref<NoticeWidgetController> Shown() { return Scene::Find<NoticeWidgetController>(); }
    void Press(const char* name) {
        UiItemEventRecord event;
        event.kind = UiEventKind::Click;
        event.sender = Scene::Find(name);
        Shown()->OnItemEvent(event);
    }
};

TEST_F(NoticeTest, TheAnswerIsTheButtonsNumber) {
    const NoticeRequest notice(NoticeKind::Choose, 15, "Leave the lane?", 0.1f, 2);
    StepUntil([&] { return Shown() && Shown()->IsWaiting(); });
    Press("yes");
    StepUntil([&] { return !notice.IsActive(); });
    EXPECT_EQ(notice.Result(), 1);
}

TEST_F(NoticeTest, GoesWithItsRequest) {
    {
        const NoticeRequest notice(NoticeKind::Wait, 15, "Saving", 0);
        StepUntil([&] { return Shown() && Shown()->IsWaiting(); });
        Press("panel");
        Step(20);
        EXPECT_TRUE(notice.IsActive());
    }
    StepUntil([] { return !Shown(); });
}

TEST_F(NoticeTest, WithoutAWindowNobodyIsAsked) {
    Destroy(NoticeWindowService::Instance());
    Step();
    const NoticeRequest notice(NoticeKind::Read, 15, "lost", 0);
    EXPECT_FALSE(notice.IsActive());
    EXPECT_FALSE(notice.WasShown());
}

}  // namespace
}  // namespace mirelane
