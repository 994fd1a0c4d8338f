#pragma once

#include <vector>

#include "game/screens/common/fade_page.h"
#include "game/ui/items/slide_panel.h"

namespace mirelane {

/// A screen of tabs over pages, with a back button. It opens the backdrop that it was built behind, fades
/// from page to page, and closes a backdrop again before it goes. Subclasses override what they do otherwise.
class ListScreen : public OptionList {
public:
    enum class Stage { Open, Opening, Interactive, PageLeaving, PageComing, Closing, Finish, Finished };
    static constexpr float backdropSeconds = 0.8f;

    /// The back button.
    Ref<SlidePanel> slidePanel;
    /// What is shown while the back button is down.
    Ref<GameObject> editObject;
    /// The pages behind the tabs, by the entries' indexes.
    std::vector<Ref<FadePage>> pages;
    /// The prefab names those to begin with. Later: the entry that was selected last, the page that is shown.
    Ref<UiItemSubclassC> confirmedEntry;
    Ref<FadePage> currentPage;
    float fadeTime = 0.25f;  // of a page, in seconds

    /// It has opened, no page is on its way, and the way out isn't armed.
    bool IsListening() const { return IsIn(Stage::Interactive) && !IsEditMode(); }
    bool IsTurning() const override { return IsIn(Stage::PageLeaving) || IsIn(Stage::PageComing); }

    /// Selects and raises the entry that the player turns to, and shows the page of one that is taken.
    virtual void EntryPress(UiItemSubclassC& entry, UiEventKind code);
    void PanelPress(UiEventKind code);
    /// Does nothing for the entry whose page is shown. A page that is on its way stands first.
    void ChangePage(UiItemSubclassC& entry);
    /// `fadeInAfterClose` is for its group.
    virtual void Close(bool fadeInAfterClose);

    /// Presses count only in the interactive step, but for tabs that are taken while a page is on its way.
    void OnPress(const UiItemEventRecord& event) override;
    /// The step, then the page's frame.
    void Tick(float deltaTime) override;
    void Awake() override;
    void Start() override;
    static void Describe(Description& d);

protected:
    /// The keys go to the row, and to this entry.
    void SelectEntry(UiItemSubclassC& entry);
    void ShowOnlyCurrentPage();

    // In the order in which they come, each with what it does unless it is overridden.

    /// At the start: marks `confirmedEntry` as chosen and raises the first entry.
    virtual void ChooseFirstEntry();
    /// The backdrop opens, the back button slides in; on to `Opening`.
    virtual void OpenStep();
    /// What `Opening` and `Closing` wait for: the backdrop.
    virtual bool IsInTransition() const;
    /// The page hears `OnActivate`, `PushEntryTexts` and `OnShow`.
    virtual void OnOpened();
    /// Each frame of `Interactive`, and while a page is on its way: the keys for the previous and the next
    /// tab.
    virtual void FollowKeys() { NavigateTabs(); }
    /// The next page has begun to fade in: it hears `OnShow`.
    virtual void OnPageSwapped() { currentPage->OnShow(); }
    /// Each frame from the end of that fade: it hears `OnActivate` and `PushEntryTexts`; on to `Interactive`.
    virtual void OnPageShown();
    /// The back button while `panelMode` is off: the page hears `OnCloseRequest`.
    virtual void OnBack() { currentPage->OnCloseRequest(); }
    /// Shows the backdrop behind which the screen closes: that of day or night.
    virtual void ShowBackdrop();
    /// The window goes.
    virtual void Finish();

private:
    void LeavePage();
    void SwapPages();
    /// While the way out is armed the keys do nothing else.
    void SetAllLinks(bool on);
};

}  // namespace mirelane
