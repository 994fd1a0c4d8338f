#include "engine/assets/data_asset.h"
#include "engine/assets/files.h"
#include "engine/assets/zip.h"
#include "game/message/notice/notice_request.h"
#include "game/platform/message_window_view.h"
#include "game/platform/quit_confirm_panel.h"
#include "game/platform/save_thumbnail_service.h"
#include "game/resources/asset_bundle_manager.h"
#include "tests/platform/system_fixture.h"

namespace mirelane {
namespace {

using testing::HasSubstr;
using testing::UnorderedElementsAre;

constexpr std::string_view notice = R"({
    "fill": true, "Image": {}, "NoticeWidget": {},
    "NoticeWidgetController": {"noticeItem": "body", "buttonHost": "body", "label": "text",
                               "buttons": ["no", "yes", "yes", "yes"]},
    "children": {
        "body": {"Image": {}, "UiThemedButton": {}, "UiMenuItem": {}},
        "yes": {"Image": {}, "UiThemedButton": {}},
        "no": {"Image": {}, "UiThemedButton": {}},
        "text": {"UiGraphicEffect": {}, "RichTextLabel": {}, "TextLabelView": {}}
    }
})";

/// The whole start of the game, with a bundle of what everybody shares.
class StartUpTest : public SystemTest {
protected:
    StartUpTest() {
        const std::string_view line = "shared";
        Files::Write(shared + ".bundle",
                     WriteZip(std::vector<ZipEntry>{{"notice.json", {notice.begin(), notice.end()}},
                                                    {"line.bytes", {line.begin(), line.end()}}}));
    }
    void AddManagers(GameObject& object) override {
        object.AddComponent<ResourceManager>().archives.emplace_back().tableFileName = "missing.table";
        object.AddComponent<AssetBundleManager>();
        auto& service = object.AddComponent<SaveThumbnailService>();
        service.preloadAssets = {{"/gone", "", {}, ""}, {shared, "", {}, ""}};
        object.AddComponent<NoticeWindowService>().bundleName = shared;
    }
    /// Goes on until everything is loaded that can be had.
    SystemManager& Start() {
        SystemManager& manager = Boot();
        StepUntil([] { return SaveThumbnailService::Instance()->IsLoaded(); });
        TakeErrors();
        return manager;
    }
    /// The player presses a button of the notice that is open.
    void Answer(std::size_t button) {
        Ref<NoticeWidgetController> widget;
        StepUntil([&] { return static_cast<bool>(widget = Scene::Find<NoticeWidgetController>()); });
        Step(30);  // it fades in
        UiItemEvent press;
        press.kind = UiEventKind::Click;
        press.sender = widget->buttons.at(button)->gameObject;
        widget->OnItemEvent(press);
        StepUntil([&] { return !widget; });
    }

    const std::string shared = folder / "system";
};

TEST_F(StartUpTest, TheGameStartsWithWhatThereIs) {
    SystemManager& manager = Boot();
    EXPECT_FALSE(manager.started);
    StepUntil([] { return SaveThumbnailService::Instance()->IsLoaded(); });
    EXPECT_THAT(TakeErrors(),
                UnorderedElementsAre(HasSubstr("missing.table"), HasSubstr("gone"), HasSubstr("font")));
    EXPECT_TRUE(manager.started && manager.quitConfirmation);
    EXPECT_EQ(application.window.title, "日本語");

    EXPECT_TRUE(SaveThumbnailService::GetHandle(shared)->GetAsset<DataAsset>("line"));
    SaveThumbnailService::Reload({"ja"});
    EXPECT_FALSE(SaveThumbnailService::Instance()->IsLoaded());
    StepUntil([] { return SaveThumbnailService::Instance()->IsLoaded(); });
    EXPECT_FALSE(SaveThumbnailService::GetHandle("nothing"));
    EXPECT_TRUE(SaveThumbnailService::GetHandle(shared)->GetAsset<DataAsset>("line"));
}

TEST_F(StartUpTest, ThePlayerIsAskedBeforeTheGameEnds) {
    const Owned<GameObject> question(&GameObject::NewAsleep("question", GameObject::Kind::Rect));
    question->AddComponent<QuitConfirmPanel>();
    SystemManager& manager = Start();
    manager.quitWindow = question;

    application.Quit();
    Step();
    application.Quit();  // once more while the question is on its way
    Answer(0);
    Step(5);
    EXPECT_FALSE(application.HasQuit());
    EXPECT_FALSE(WindowRegistry::FindOpenWindow("QuitConfirmPanel"));

    manager.markedEntry = 1;
    EXPECT_TRUE(SystemDataSaver::SaveIfChanged());
    manager.markedEntry = 2;  // too late for this save
    application.Quit();
    Answer(1);
    StepUntil([] { return application.HasQuit(); });
    EXPECT_FALSE(SystemDataSaver::HasChanges());
}

TEST_F(StartUpTest, WithoutNoticesTheGameCanStillBeQuit) {
    const Owned<GameObject> question(&GameObject::NewAsleep("question", GameObject::Kind::Rect));
    question->AddComponent<QuitConfirmPanel>();
    Start().quitWindow = question;
    Destroy(NoticeWindowService::Instance());
    Step();
    application.Quit();
    StepUntil([] { return application.HasQuit(); });
}

}  // namespace
}  // namespace mirelane
