#include "game/audio/cue_bundle.h"

namespace mirelane {

CueBundle::CueBundle(const ResourceHandlePtr& lent) {
    if (!lent) return;
    handle = ResourceHandlePtr(lent.get(), [lent](ResourceHandle*) {
        lent->used = true;  // so that it is the first to make way
        ResourceManager::Release(lent);
    });
}

bool CueBundle::IsBusy() {
    if (opening && opening->IsDone()) {
        const BundleRequest done = *std::exchange(opening, std::nullopt);
        own = Owned<Bundle>(done.Result().Get());
    }
    return opening || (handle && handle->IsBusy());
}

}  // namespace mirelane
