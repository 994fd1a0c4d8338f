/*
 * Counts references down to 0 and empties a handle, ready for another load or for good.
 */
#include "game/resources/resource_handle.h"

#include <algorithm>

namespace mirelane {

void ResourceHandle::ReleaseReference(bool unload) {
    refCount = std::max(refCount - 1, 0);
    if (refCount == 0 && unload && !keep && entry) Reset();
}

void ResourceHandle::Reset() {
    // A running load fills this entry, so it stops before the entry goes.
    load.Stop();
    load = {};
    entry->Unload();
    entry = MakeOwned<AssetBundleEntry>();
    kind = -1;
    used = false;
    variant.clear();
}

void ResourceHandle::Destroy() {
    if (!entry) return;
    Reset();
    entry.Reset();
    refCount = 0;
}

}  // namespace mirelane
