#pragma once

#include "game/screens/common/fade_page.h"

namespace mirelane {

class CursorListScreen;

/// One of the album's pages. It is told `OnActivate` when it may take input, and `OnCloseRequest` for a back
/// button that doesn't close the album.
class CursorListPage : public FadePage {
public:
    /// The album has opened again, after the scene of that button.
    virtual void RestoreSelection(int /*index*/) {}
    /// The keys have gone to the tabs.
    virtual void OnEntryRaised() {}
    /// The album waits for it.
    virtual bool IsBusy() const { return false; }

    void Awake() override;

protected:
    Ref<CursorListScreen> host;
};

using CursorListFadeLayer = CursorListPage;

}  // namespace mirelane
