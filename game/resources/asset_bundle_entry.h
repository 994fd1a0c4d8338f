#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "engine/assets/bundle.h"
#include "engine/tasks/task.h"
#include "game/foundation/byte_stream.h"

namespace mirelane {

/// In small letters, as the content's files are. The folders of an absolute path are not ours and stay.
std::string PlainBundleName(std::string_view bundleName);
/// The file of a bundle in the content folder: the one of just that name, else that in small letters with the
/// bundles' extension, which scenes may leave out.
std::string BundleFileName(std::string_view bundleName);
/// The name of the bundle that goes with this one in one language.
std::string VariantName(std::string_view bundleName, std::string_view language);

/// Holds one bundle at a time. When the entry goes, its loads end and its bundle goes with it.
class AssetBundleEntry final : public Asset {
public:
    ~AssetBundleEntry() override { Unload(); }

    // A load waits until the one before it is over, and drops what that one brought.
    /// In the content folder, with "-" and the suffix behind the name if there is one. A missing or damaged
    /// file raises an error.
    Task<> LoadFromFileAsync(std::string_view fileName, std::string_view suffix = {});
    /// Bytes that are no bundle are logged under the label; the entry stays empty.
    Task<> LoadFromMemoryAsync(Bytes bytes, std::string label);
    void Unload();
    /// Raises a StateError while it holds a bundle.
    void EnsureEmpty() const;

    // None without a bundle, and for an empty name.
    template <class T = Object>
    std::vector<Ref<T>> LoadAllAssets() const {
        return bundle ? bundle->LoadAll<T>() : std::vector<Ref<T>>();
    }
    template <class T = Object>
    std::optional<AssetRequest> LoadAssetAsync(std::string_view assetName) const {
        return bundle && !assetName.empty() ? std::optional(bundle->Request<T>(assetName)) : std::nullopt;
    }
    template <class T = Object>
    std::optional<AssetRequest> LoadAllAssetsAsync() const {
        return bundle ? std::optional(bundle->RequestAll<T>()) : std::nullopt;
    }

    bool IsLoading() const { return loading; }
    float Progress() const { return progress; }  // 0 to 1

    Ref<Bundle> bundle;

private:
    Task<> Load(std::string place, std::optional<Bytes> bytes);

    bool loading = false;
    float progress = 0;
};

/// A bundle and its variant for one language, each from a file of its own. `name` is the bundle's.
class NamedResourceEntry final : public Asset {
public:
    std::array<Owned<AssetBundleEntry>, 2> bundles{MakeOwned<AssetBundleEntry>(),
                                                   MakeOwned<AssetBundleEntry>()};
    std::string variant;  // the language that was last asked for

    /// Not every bundle has a variant. A load waits until the one before it is over.
    Task<> LoadAsync(std::string bundleName, std::string language);
    void ReleaseAll();
    /// 0 for the bundle, 1 for its variant; nothing for a higher number.
    void UnloadAt(int index);

private:
    bool busy = false;
};

}  // namespace mirelane
