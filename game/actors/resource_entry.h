#pragma once

#include "engine/pictures/texture.h"
#include "game/resources/resource_handle.h"

namespace mirelane {

/// A bundle out of the stage's archive that an actor needs, and holds until it goes.
class ResourceEntry {
public:
    explicit ResourceEntry(std::string resourceName);
    ResourceEntry(ResourceEntry&&) = default;
    ResourceEntry& operator=(ResourceEntry&& other) noexcept;
    ~ResourceEntry();

    std::string resourceName;  // snapshots keep it
    ResourceHandlePtr handle;  // null for what the archive can't supply

    /// The name without folders: that of the picture in the bundle.
    std::string FileName() const { return resourceName.substr(resourceName.find_last_of('/') + 1); }

    /// Whether there is such an archive, and room for the bundle.
    bool IsKnown() const { return handle || postponed; }
    /// The bundle is there, or it is clear that there is none. While the story runs through unseen nothing is
    /// loaded; afterwards this asks for it.
    bool IsReady();
    /// The picture of that name. One that lies there as the bytes of a picture file is decoded, and kept by
    /// `decoded`. Null when there is none, which the log tells.
    Ref<Texture> TakePicture(std::vector<Owned<Texture>>& decoded) const;

private:
    void Request();

    bool postponed = false;
};

}  // namespace mirelane
