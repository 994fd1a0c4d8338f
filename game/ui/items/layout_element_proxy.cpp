#include "game/ui/items/layout_element_proxy.h"

namespace mirelane {

static const Registered<LayoutElementProxy> registeredLayoutElementProxy;

LayoutGroup& LayoutElementProxy::GetSource() const {
    if (!source) source = RequireComponent<LayoutGroup>(*this);
    return *source;
}

}  // namespace mirelane
