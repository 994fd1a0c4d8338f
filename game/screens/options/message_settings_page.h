#pragma once

#include "game/screens/options/preview_page.h"

namespace mirelane {

/// How the story goes on by itself. Row 0 has the slider of the wait, row 3 that of the window; the selectors
/// stand at the numbers of their rows, 1 and 2.
class MessageSettingsPage final : public PreviewPage {
public:
    MessageSettingsPage() { tabIndex = 3; }

    /// One for all rows: it moves to the player's.
    Ref<GameObject> marker;

    void OnAutoWaitChanged(float speed);
    /// Skipping stops at lines that were not yet read.
    void OnChoiceAChanged(int on);
    /// A choice ends it.
    void OnChoiceBChanged(int on);

    void RefreshAll() override;
    void ResetToDefaults() override;
    void Awake() override;
    void Start() override;
    static void Describe(Description& d);

private:
    void Mark(const UiButtonItem& row) override;
    void HideMarkers() override { marker->SetActive(false); }
    void RefreshRows();
};

}  // namespace mirelane
