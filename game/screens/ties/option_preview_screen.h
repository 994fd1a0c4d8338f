#pragma once

#include "game/screens/common/front_page_screen.h"

namespace mirelane {

/// The window of ties: the key to the signs, and behind it the board.
class OptionPreviewScreen final : public FrontPageScreen {
public:
    OptionPreviewScreen() { exitPrompt.takesClicks = false; }

    /// False from the moment that the way out is armed.
    bool IsStaying() const { return !IsEditMode() && Current<Stage>() < Stage::Closing; }

private:
    void OnOpened() override;
    void OnBack() override;
    void ShowBackdrop() override;
};

class OptionPreviewScreenInput final : public ControllerGroup<OptionPreviewScreen> {};

}  // namespace mirelane
