#pragma once

#include "engine/interface/image.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Beside an image that takes the size of its sprite when its screen starts.
class UiItemGroupLink final : public Component {
public:
    /// All active ones on a screen's object and below it.
    static void RefreshAllBelow(const Component& screen);
    void Refresh() { image->SetNativeSize(); }

    void BindComponent();
    void Awake() override { BindComponent(); }

private:
    Ref<Image> image;
};

}  // namespace mirelane
