#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "game/resources/resource_load_group.h"
#include "game/screens/common/text_by_key.h"
#include "game/screens/sea_chest/gallery_entry_record.h"
#include "game/screens/sea_chest/gallery_sub_panel.h"
#include "game/screens/sea_chest/scatter_panner.h"
#include "game/screens/sea_chest/slide_panel_screen.h"

namespace mirelane {

struct GallerySpriteSet {
    std::vector<Ref<Sprite>> sprites;

    static void Describe(auto& v) { v.Field("sprites", &GallerySpriteSet::sprites); }
};

/// Teo's sketchbook. Its contents give way to the leaf that is chosen, behind which the country passes by.
class ScatterGalleryScreen final : public SlidePanelScreen {
public:
    enum class Stage { Begin, List, ShowEntry, Picture, Return, Finish, Finished };

    const std::vector<GalleryEntryRecord> entries = BuildGalleryTable();

    // Set by the prefab.

    /// From the second one Up leads to the first tab.
    std::vector<Ref<UiButtonItem>> linkButtons;
    /// The index of each button below it is a row of `entries`.
    Ref<GameObject> listRoot;
    /// These two are siblings: whichever isn't seen lies behind the other, out of the pointer's reach.
    Ref<GallerySubPanel> subPanel;
    Ref<ListScroller> pictureView;
    Ref<UiItemAddon> mainImage, setImage, overlayImage;
    Ref<GameObject> overlayObject;
    /// What Teo wrote beside the picture.
    Ref<TextByKey> title, note;
    /// What the keys do.
    Ref<TextByKey> hints;
    std::array<Ref<ScatterPanner>, 2> panners;
    std::vector<GallerySpriteSet> spriteSets;

    int selectedRow = 0, currentSet = 0;

    void HandleEntryPress(UiButtonItem& button, UiEventKind code);
    /// For the entry buttons' events: shows the row of the one that is taken.
    void SelectEntry();
    /// Closes the book on its plain ribbon; the contents come back with the next step.
    void ShowDefault();
    void ReturnToList();
    void Restart() { GoTo(Stage::List); }
    /// Lays the leaf out anew.
    void Refresh();

    /// It always comes with its contents.
    void StartFadeIn(float seconds) override;
    void SetCurrentItem(const Ref<UiMenuItem>& item) override;
    void OnShow() override { Refresh(); }
    void OnCloseRequest() override { ShowDefault(); }
    void OnPress(const UiItemEventRecord& event) override;
    void Tick(float deltaTime) override;
    void Awake() override;
    void Start() override;
    void OnDestroy() override { bundles.ReleaseHandles(true); }
    static void Describe(Description& d);

private:
    Task<> Load();
    /// One that the book lacks is logged, and leaves the image as it was.
    void ShowPicture(UiItemAddon& holder, const std::string& name);
    Task<> RefreshNextFrame();

    void RunStep();
    /// True once in a step, when nothing moves any more.
    bool ComesToRest() { return !running && host->IsListening() && Entering(); }
    void ShowEntry();
    void EnableEntryButtons(bool on);
    /// Towards the list.
    void StartFades(float seconds, bool skipPicture);
    void PlayNextBackground();

    std::vector<Ref<UiButtonItem>> entryButtons;
    Ref<ViewComponent> pictureAlpha, listAlpha;
    std::optional<ValueAnimation> pictureFade, listFade;
    float pictureX = 0;

    /// The leaves, and what differs in the player's language.
    ResourceLoadGroup bundles;
    /// The frame of the backgrounds; null until the load is over.
    Ref<RectTransform> pictureArea;
    NoRepeatPicker picker;
    int nextPanner = 0;
};

}  // namespace mirelane
