#pragma once

#include "engine/interface/layout.h"
#include "game/foundation/singleton.h"

namespace mirelane {

/// Beside a row or a column: speaks for it, ahead of whatever else on the object states a size.
class LayoutElementProxy final : public Component, public ILayoutElement {
public:
    LayoutGroup& GetSource() const;
    float MinHeight() const { return MinSize(1); }

    // The source works these out when it is asked, so nothing has to be marked for a rebuild.
    float MinSize(int axis) const override { return GetSource().MinSize(axis); }
    float PreferredSize(int axis) const override { return GetSource().PreferredSize(axis); }
    float FlexibleSize(int axis) const override { return GetSource().FlexibleSize(axis); }
    int LayoutPriority() const override { return 100; }

private:
    mutable Ref<LayoutGroup> source;
};

}  // namespace mirelane
