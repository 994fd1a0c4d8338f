#pragma once

#include "game/resources/resource_manager.h"

namespace mirelane {

/// The bundle that a cue lies in, wherever it comes from. It is given back when this goes.
class CueBundle {
public:
    CueBundle() = default;
    /// Takes over the reference that LoadAssetMarked gave.
    explicit CueBundle(const ResourceHandlePtr& lent);
    /// One that is there for this cue alone, maybe still being opened.
    explicit CueBundle(BundleRequest opening) : opening(std::move(opening)) {}
    explicit CueBundle(Owned<Bundle> own) : own(std::move(own)) {}

    bool IsEmpty() const { return !handle && !opening && !own; }
    /// Still being loaded. A file that is missing or damaged raises its error here, once.
    bool IsBusy();
    template <class T>
    Ref<T> Load(std::string_view name) {
        if (handle) return handle->LoadAsset<T>(name);
        return own ? own->Load<T>(name) : nullptr;
    }

private:
    ResourceHandlePtr handle;
    std::optional<BundleRequest> opening;
    Owned<Bundle> own;
};

}  // namespace mirelane
