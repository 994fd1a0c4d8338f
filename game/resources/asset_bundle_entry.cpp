#include "game/resources/asset_bundle_entry.h"

#include "engine/assets/files.h"
#include "engine/base/text.h"
#include "engine/tasks/waits.h"
#include "game/foundation/utilities/path_util.h"
#include "game/foundation/utilities/scoped_value.h"
#include "game/platform/file_requests.h"

namespace mirelane {

std::string BundlePath(std::string_view bundleName) {
    return PathUtil::Combine(Files::ContentFolder(), Lower(bundleName) + ".bundle");
}

std::string VariantName(std::string_view bundleName, std::string_view language) {
    return std::string(bundleName) + "-" + std::string(language);
}

Task<> AssetBundleEntry::LoadFromFileAsync(std::string_view bundleName) {
    return Load(BundlePath(bundleName), std::nullopt);
}

Task<> AssetBundleEntry::LoadFromMemoryAsync(Bytes bytes, std::string label) {
    return Load(std::move(label), std::move(bytes));
}

Task<> AssetBundleEntry::Load(std::string place, std::optional<Bytes> bytes) {
    if (loading) co_await Until([this] { return !loading; });
    const ScopedValue now(loading, true);
    const LoadingScope scope(place, false);
    Unload();
    name = place;
    const BundleRequest request =
        bytes ? BundleRequest::Bytes(std::move(*bytes), place) : BundleRequest::File(place);
    co_await Until([&] {
        progress = request.Progress();
        return request.IsDone();
    });
    bundle = request.Result();
}

void AssetBundleEntry::Unload() {
    if (bundle) bundle->Unload();
    progress = 0;
}

Task<> NamedResourceEntry::LoadAsync(std::string bundleName, std::string language) {
    if (busy) co_await Until([this] { return !busy; });
    if (bundleName.empty()) co_return;
    const ScopedValue now(busy, true);
    ReleaseAll();
    co_await bundles[0]->LoadFromFileAsync(bundleName);
    const std::string variant = VariantName(bundleName, language);
    if (!language.empty() && Files::Exists(BundlePath(variant)))
        co_await bundles[1]->LoadFromFileAsync(variant);
}

void NamedResourceEntry::ReleaseAll() {
    for (const auto& entry : bundles) entry->Unload();
}

}  // namespace mirelane
