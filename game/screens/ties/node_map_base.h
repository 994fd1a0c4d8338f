#pragma once

#include "game/screens/common/fade_page.h"
#include "game/screens/ties/option_preview_screen.h"

namespace mirelane {

/// A page of the preview screen that shows a map.
class NodeMapBase : public FadePage {
public:
    Ref<OptionPreviewScreen> previewScreen;
    /// The page that it is reached from.
    Ref<ScreenBase> linkedScreen;
    bool flagA = false, flagB = false;

    bool CheckStateFlags() const { return flagB || !flagA; }
    void ClearItemMarks() { SetItemLinks(false); }
    /// The screen's entries lead where this page's `entryTexts` say.
    void ApplyPreviewParts() { previewScreen->SetEntryTexts(entryTexts); }

    /// An error for the first reference that is missing. Overrides begin with the base.
    virtual void Validate();
    void Awake() final { Validate(); }
    static void Describe(Description& d);
};

}  // namespace mirelane
