#pragma once

#include <vector>

#include "game/screens/common/list_screen.h"
#include "game/screens/people/blinking_picture.h"
#include "game/screens/people/scatter_spawner.h"

namespace mirelane {

/// The window of one of the people: a portrait that blinks, pages about them, and a button that lets their
/// things fall. It fades in over the row of cards, and needs a view beside it for that.
class ScatterBoardScreen final : public ListScreen {
public:
    /// The moth's board has two pictures, and the button and what falls change with them.
    static constexpr int mothKind = 8;

    /// The index of the card that opened it.
    int boardKind = 0;

    /// Stands in for the portrait until the first one is there.
    Ref<UiItemAddon> placeholder;
    /// Has a BlinkingPicture. Without one there is no portrait.
    Ref<GameObject> picturePrefab;
    /// Its children are the pool.
    Ref<GameObject> pictureParent;
    Ref<BlinkingPicture> currentPicture;

    Ref<ScatterSpawner> spawner;
    /// The button, alone in a group that hears the keys; and on the moth's board its looks, by picture.
    Ref<UiThemedButton> pictureItem;
    std::vector<MenuLinkRecord> pictureItemEntries;
    /// Selecting the first gives the keys back to the tabs. Whatever happens to the second gives them to the
    /// button.
    Ref<UiButtonItem> returnItem, focusItem;
    int logNumber = 0;

    void FadeBoardIn(float seconds) { FadeBoard(0, 1, seconds); }
    void FadeBoardOut(float seconds) { FadeBoard(1, 0, seconds); }
    void CloseBoard();

    void StartPictures();
    /// Begins the next picture when it is due.
    void RefreshPicture();
    void SpawnPicture(int previousIndex);

    void SelectPictureItem() { pictureItem->menuItem->Select(); }
    void OnPictureItemConfirm(UiEventKind code);
    void OnReturnPress(const UiItemEventRecord& event);

    void EntryPress(UiItemSubclassC& entry, UiEventKind code) override;
    void Close(bool) override { CloseBoard(); }
    void OnPress(const UiItemEventRecord& event) override;
    void Tick(float deltaTime) override;
    void Awake() override;
    void Start() override;
    static void Describe(Description& d);

private:
    void OpenStep() override;
    bool IsInTransition() const override { return UiPageManager::IsBusy() || screenFading; }
    void FollowKeys() override;
    void Finish() override;

    void FadeBoard(float from, float to, float seconds);
    void LeavePictureItem();

    Ref<ViewComponent> screenView;
    bool screenFading = false;
};

class ScatterBoardScreenInput final : public ControllerGroup<ScatterBoardScreen> {};

}  // namespace mirelane
