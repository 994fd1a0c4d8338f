#pragma once

#include <array>

#include "engine/assets/bundle.h"
#include "engine/tasks/task.h"
#include "game/foundation/byte_stream.h"

namespace mirelane {

/// Where a bundle of the content folder lies, which is named without its extension.
std::string BundlePath(std::string_view bundleName);
/// The name of the bundle that goes with this one in one language.
std::string VariantName(std::string_view bundleName, std::string_view language);

/// Holds one bundle at a time. When the entry goes, its loads end and its bundle goes with it.
class AssetBundleEntry final : public Asset {
public:
    ~AssetBundleEntry() override { Unload(); }

    // A load waits until the one before it is over, and drops what that one brought.
    /// A missing or damaged file raises an error.
    Task<> LoadFromFileAsync(std::string_view bundleName);
    /// Bytes that are no bundle are logged under the label; the entry stays empty.
    Task<> LoadFromMemoryAsync(Bytes bytes, std::string label);
    void Unload();

    bool IsLoading() const { return loading; }
    float Progress() const { return progress; }  // 0 to 1

    Ref<Bundle> bundle;

private:
    Task<> Load(std::string place, std::optional<Bytes> bytes);

    bool loading = false;
    float progress = 0;
};

/// A bundle and its variant for one language, each from a file of its own.
class NamedResourceEntry final : public Asset {
public:
    std::array<Owned<AssetBundleEntry>, 2> bundles{MakeOwned<AssetBundleEntry>(),
                                                   MakeOwned<AssetBundleEntry>()};

    /// Not every bundle has a variant. A load waits until the one before it is over.
    Task<> LoadAsync(std::string bundleName, std::string language);
    void ReleaseAll();

private:
    bool busy = false;
};

}  // namespace mirelane
