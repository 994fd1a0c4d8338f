#pragma once

#include <string>
#include <vector>

#include "game/screens/panorama/gallery_thumbnail.h"
#include "game/screens/panorama/picture_screen.h"
#include "game/ui/windows/window_registry.h"

namespace mirelane {

/// The details of one large picture, as thumbnails in rows and columns. The one that is chosen grows into the
/// whole picture, in a viewer that opens above.
class ThumbnailGalleryScreen final : public PictureScreen {
public:
    /// Nothing here leads to `Listen`, where confirming plays a sound.
    enum class Stage { Open, Opening, Browse, Listen, Viewer, Closing, Finish, Finished };

    // Set by the prefab.

    /// The back button; it is not heard without `closeOnBack`.
    Ref<SlidePanel> sidePanel;
    bool closeOnBack = true;
    Ref<Transform> content;
    Ref<ViewComponent> title;
    /// The viewer for each index. The last one serves for all further ones.
    std::vector<WindowRecord> windows;
    std::string listenCue;

    /// All thumbnails below it: at least 13, as the cursor begins on the thirteenth.
    std::vector<Ref<GalleryThumbnail>> thumbnails;
    int highlightedIndex = 0;
    /// `currentIndex` before the last choice.
    int previousIndex = 0;

    /// Null when none has that index.
    Ref<GalleryThumbnail> CurrentThumbnail() const { return FindThumbnail(currentIndex); }
    int WrapIndex(int index) const { return mirelane::WrapIndex(index, static_cast<int>(thumbnails.size())); }

    void HandleThumbnailCode(GalleryThumbnail& thumbnail, UiEventKind code);
    void HandleSidePanelCode(UiEventKind code);
    void OpenViewer();
    /// `fadeInAfterClose` is for its group.
    void Close(bool fadeInAfterClose);

    /// Gives it the keys. The second one also selects it.
    void FocusItem(const UiButtonItem& item, bool setCurrent);
    void FocusMenuItem(const Ref<UiMenuItem>& item);

    void FadeSelfIn(float seconds) { FadeSelf(0, 1, seconds); }
    void FadeSelfOut(float seconds) { FadeSelf(1, 0, seconds); }
    Tween FadeTitleIn();
    Tween FadeTitleOut();

    void OnPress(const UiItemEventRecord& event) override;
    void Tick(float deltaTime) override;
    void Awake() override;
    void Start() override;
    static void Describe(Description& d);

private:
    Ref<GalleryThumbnail> FindThumbnail(int index) const;
    /// The arrows lead along rows and columns, and round their ends.
    void LinkThumbnails();
    void PopThumbnailsIn();
    void StartAttentionLoop();
    void HighlightFirstChoice();
    void HandOverToViewer();
    void BackFromViewer();

    Ref<UiPage> openedViewer;
};

class ThumbnailGalleryItems final : public ControllerGroup<ThumbnailGalleryScreen> {};

}  // namespace mirelane
