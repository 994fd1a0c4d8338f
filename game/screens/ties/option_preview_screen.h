#pragma once

#include "game/screens/common/list_screen.h"

namespace mirelane {

/// The window of ties. Its first page is the one to choose from: every other one leads back there itself.
class OptionPreviewScreen final : public ListScreen {
public:
    OptionPreviewScreen() { exitPrompt.takesClicks = false; }

    /// That of the page before the last change.
    int previousIndex = -1;

    /// Without `force` only from the first page.
    void ChangeSelection(UiItemSubclassC& entry, bool force);
    /// False from the moment that the way out is armed.
    bool IsStaying() const { return !IsEditMode() && Current<Stage>() < Stage::Closing; }

    void EntryPress(UiItemSubclassC& entry, UiEventKind code) override;
    void Awake() override;
    void Start() override;

private:
    void ChooseFirstEntry() override { confirmedEntry->MarkChosen(true); }
    void OnOpened() override;
    /// No keys turn its pages.
    void InteractiveStep() override {}
    void OnPageShown() override;
    void OnBack() override;
    void ShowBackdrop() override;

    Ref<ViewComponent> entryView;
};

class OptionPreviewScreenInput final : public ControllerGroup<OptionPreviewScreen> {};

}  // namespace mirelane
