#pragma once

#include <optional>
#include <vector>

#include "game/actors/views/interface_views.h"
#include "game/screens/workshop/option_dial_screen.h"
#include "game/ui/items/list_scroller.h"

namespace mirelane {

using OptionDialPageBase = FadePage;

/// A page of the workshop: notes to scroll through, and a picture of which two options show one state each.
class OptionDialPage final : public OptionDialPageBase {
public:
    enum class Stage { Begin, ShowDetail, Interactive, HideDetail, Finish, Finished };

    // Set by the prefab.

    /// The entries on and below these can have the keys, as the options can.
    std::vector<Ref<UiButtonItem>> sections;
    Ref<ListScroller> layout;
    /// Their events call `SelectOption0` and `SelectOption1`.
    std::vector<Ref<UiItemSubclassC>> optionItems;
    /// The second lies below the first, and so fades with it.
    Ref<UiItemAddon> detailView, detailImageB;
    /// The pictures for the two views, by option.
    std::vector<Ref<Sprite>> detailSpritesA, detailSpritesB;
    float detailFadeTime = 0.3f;  // in seconds, each way
    std::vector<Ref<RectTransform>> pageParts;
    std::vector<float> pageSpeeds;

    int optionIndex = 0;
    /// One picture gives way to the other.
    bool IsTurning() const override {
        return IsIn(Stage::HideDetail) || IsIn(Stage::ShowDetail) || (IsIn(Stage::Interactive) && running);
    }

    void SelectOption0() { SelectOption(0); }
    void SelectOption1() { SelectOption(1); }
    void MarkCurrentOption();
    void FadeDetailIn(float seconds) { BeginDetailFade(UiFadeHelper::StartFadeIn(seconds)); }
    void FadeDetailOut(float seconds) { BeginDetailFade(UiFadeHelper::StartFade(seconds)); }
    void FocusItem(const UiButtonItem& entry) { UiPageManager::SetPageFocus(itemGroup, entry.menuItem); }
    void SpinParts(float deltaTime) { TurnParts(pageParts, pageSpeeds, deltaTime); }

    /// Its screen doesn't wait for this fade.
    void StartFadeIn(float seconds) override;
    /// The notes show their beginning.
    void OnShow() override;
    /// The first page leaves the keys to the tabs, and Up leads there. The others cover the tabs, and take
    /// them.
    void OnActivate() override;
    void SetCurrentItem(const Ref<UiMenuItem>& item) override;
    /// Leads back to the first page.
    void OnCloseRequest() override;
    void OnPress(const UiItemEventRecord& event) override;
    void Tick(float deltaTime) override;
    void Awake() override;
    void Start() override;
    static void Describe(Description& d);

private:
    void RunStep();
    bool TakesOptions() const {
        return (IsIn(Stage::Interactive) || IsTurning()) && parentList->IsListening();
    }
    void FollowOptions();
    void TakeInput();
    void HideDetail();
    void EntryPress(UiItemSubclassC& entry, UiEventKind code);
    void OptionPress(UiItemSubclassC& item, UiEventKind code);
    void SelectOption(int option);
    void BeginDetailFade(const ValueAnimation& newFade);

    Ref<OptionDialScreen> parentList;
    /// The entries of the sections, then the options.
    std::vector<Ref<UiItemSubclassC>> allEntries;
    std::optional<ValueAnimation> detailFade;
    int shownOption = 0;  // `optionIndex` is that, or the next one
};

}  // namespace mirelane
