/*
 * Starts the game for tests with a small bundle written on the spot, and lets them answer the
 * notices that appear. The constructor writes the bundle, and AddManagers opens it and adds the
 * services that load from it. A test calls Start, which boots, waits for loading to end and hands
 * back the SystemManager. Fixtures built on this one extend AddManagers and call this version
 * first, so that the bundle is open before their own services are added.
 */
#pragma once

#include "engine/assets/bundle.h"
#include "engine/assets/files.h"
#include "engine/assets/zip.h"
#include "game/message/notice/notice_request.h"
#include "game/message/notice/notice_widget.h"
#include "game/platform/saves/save_thumbnail_service.h"
#include "game/resources/asset_bundle_manager.h"
#include "tests/platform/system_fixture.h"

namespace mirelane {

/// The whole start of the game, with a bundle of what everybody shares.
class StartUpTest : public SystemTest {
protected:
    StartUpTest() {
        // The controller finds its items by the names of the children, so renaming a child means
        // changing these references too. The order of the buttons decides which number Answer has
        // to be given, and the index of each is the answer it stands for: "yes" and "confirm" are
        // 1, "no" and "leave" are 2.
        constexpr std::string_view notice = R"({
            "fill": true, "Image": {}, "NoticeWidget": {},
            "NoticeWidgetController": {"noticeItem": "body", "buttonHost": "body", "label": "text",
                                       "buttons": ["yes", "no", "confirm", "leave"]},
            "children": {
                "body": {"Image": {}, "UiThemedButton": {}, "UiMenuItem": {}},
                "yes": {"Image": {}, "UiThemedButton": {"index": 1}},
                "no": {"Image": {}, "UiThemedButton": {"index": 2}},
                "confirm": {"Image": {}, "UiThemedButton": {"index": 1}},
                "leave": {"Image": {}, "UiThemedButton": {"index": 2}},
                "text": {"UiGraphicEffect": {}, "RichTextLabel": {}, "TextLabelView": {}}
            }
        })";
        constexpr std::string_view saving = R"({
            "fill": true, "Image": {}, "UiScreenG": {"showsPagesBelow": true, "letsInputThrough": true},
            "MessageWindowView": {}, "TestIndicator": {}
        })";
        Files::Write(shared + ".bundle",
                     WriteZip(std::vector<ZipEntry>{{"notice.json", {notice.begin(), notice.end()}},
                                                    {"saving.json", {saving.begin(), saving.end()}}}));
    }
    void AddManagers(GameObject& object) override {
        Bundle::Open(shared + ".bundle");
        // The table named here and the "/gone" bundle below don't exist, so loading has to get
        // past both and still finish.
        object.AddComponent<ResourceManager>().archives.emplace_back().tableFileName = "missing.table";
        object.AddComponent<AssetBundleManager>();
        auto& service = object.AddComponent<SaveThumbnailService>();
        service.preloadAssets = {{"/gone", "", {}, ""}, {shared, "", {}, ""}};
        object.AddComponent<NoticeWindowService>().bundleName = "system";
    }
    /// Goes on until everything is loaded that can be had.
    SystemManager& Start() {
        SystemManager& manager = Boot();
        StepUntil([] { return SaveThumbnailService::Instance()->IsLoaded(); });
        // Loading logs errors about what can't be had. They are dropped here, so a test that looks
        // at errors later sees just its own.
        TakeErrors();
        return manager;
    }

    /// Waits for a notice, and until it can be answered.
    Ref<NoticeWidgetController> OpenNotice() {
        Ref<NoticeWidgetController> notice;
        // The assignment is meant: the condition keeps the controller it finds, and that is what
        // gets returned.
        StepUntil([&] { return static_cast<bool>(notice = Scene::Find<NoticeWidgetController>()); });
        Step(30);  // it fades in
        return notice;
    }
    /// The player presses one of its items, and it closes.
    void Press(const Ref<NoticeWidgetController>& notice, const Ref<UiButtonItem>& item) {
        UiItemEventRecord press;
        press.kind = UiEventKind::Click;
        press.sender = item->gameObject;
        notice->OnItemEvent(press);
        // The reference turns false when the window is destroyed, so afterwards a new notice can
        // be looked for without finding this one.
        StepUntil([&] { return !notice; });
    }
    void Answer(int number) {
        const auto notice = OpenNotice();
        // Numbers count from 1 in the order of the buttons: 1 is "yes", 2 "no", 3 "confirm" and 4
        // "leave".
        Press(notice, At(notice->buttons, number - 1));
    }

    // The folder belongs to a base class and so exists before this is made, and this in turn is
    // ready when the constructor's body writes the bundle. The same text serves as the asset name
    // to be preloaded and, with ".bundle" added, as the path of the file.
    const std::string shared = folder / "system";
};

}  // namespace mirelane
