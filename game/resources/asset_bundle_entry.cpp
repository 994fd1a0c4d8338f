/*
 * Turns bundle names into file names and loads bundles from a file or from memory.
 * AssetBundleEntry holds one bundle; NamedResourceEntry steers several, with the main bundle in
 * the first slot and its language variant in the second. In both, a load waits for the one under
 * way and then unloads what was there before it starts.
 */
#include "game/resources/asset_bundle_entry.h"

#include <functional>

#include "engine/assets/files.h"
#include "engine/base/text.h"
#include "engine/pictures/packed_picture.h"
#include "engine/pictures/texture.h"
#include "engine/tasks/waits.h"
#include "game/foundation/utilities/path_util.h"
#include "game/foundation/utilities/scoped_value.h"
#include "game/platform/file_requests.h"

namespace mirelane {

namespace {

std::string InContentFolder(std::string_view fileName) {
    return PathUtil::Combine(Files::ContentFolder(), fileName);
}

}  // namespace

// Lowers the whole name, but after a leading slash only the part from the last slash on:
// "Sub/Face" gives "sub/face", "/Sub/Face" gives "/Sub/face".
std::string PlainBundleName(std::string_view bundleName) {
    const std::size_t kept = bundleName.starts_with('/') ? bundleName.rfind('/') : 0;
    return std::string(bundleName.substr(0, kept)) + Lower(bundleName.substr(kept));
}

// A name with the extension, or one whose file exists as it stands, is kept; otherwise "Face"
// becomes "face.bundle".
std::string BundleFileName(std::string_view bundleName) {
    constexpr std::string_view extension = ".bundle";
    if (bundleName.ends_with(extension) || Files::Exists(InContentFolder(bundleName)))
        return std::string(bundleName);
    return PlainBundleName(bundleName).append(extension);
}

std::string VariantName(std::string_view bundleName, std::string_view language) {
    return std::string(bundleName) + "-" + std::string(language);
}

Task<> AssetBundleEntry::LoadFromFileAsync(std::string_view fileName, std::string_view suffix) {
    return Load(InContentFolder(suffix.empty() ? fileName : VariantName(fileName, suffix)), std::nullopt);
}

Task<> AssetBundleEntry::LoadFromMemoryAsync(Bytes bytes, std::string label) {
    return Load(std::move(label), std::move(bytes));
}

Task<> AssetBundleEntry::Load(std::string place, std::optional<Bytes> bytes) {
    if (loading) co_await Until([this] { return !loading; });
    // Follows the wait without another pause, so that no second waiting load can slip in between.
    // Nothing else here resets the flag.
    const ScopedValue now(loading, true);
    const LoadingScope scope(place, false);
    Unload();
    // Has to come after Unload, which clears the name.
    name = place;
    const BundleRequest request =
        bytes ? BundleRequest::Bytes(std::move(*bytes), place) : BundleRequest::File(place);
    // The condition also refreshes `progress` each time it is checked.
    co_await Until([&] {
        progress = request.Progress();
        return request.IsDone();
    });
    bundle = request.Result();
    // Moving the bytes out left the optional filled, so it still tells a load from memory from one
    // out of a file.
    if (!bytes) co_return;
    LoadAllAssets<Texture>();  // out of an archive: a small bundle, all of which is about to be shown
    if (PackedPicture::IsAnyUnderWay()) co_await Until(std::not_fn(PackedPicture::IsAnyUnderWay));
}

void AssetBundleEntry::Unload() {
    if (bundle) bundle->Unload();
    progress = 0;
    name.clear();
}

void AssetBundleEntry::EnsureEmpty() const {
    if (bundle) throw StateError(bundle->ToText() + " is still loaded");
}

Task<> NamedResourceEntry::LoadAsync(std::string bundleName, std::string language) {
    if (busy) co_await Until([this] { return !busy; });
    // An empty name leaves the bundles of the previous load in place.
    if (bundleName.empty()) co_return;
    const ScopedValue now(busy, true);
    ReleaseAll();
    name = bundleName;
    variant = language;
    const std::string file = BundleFileName(bundleName);
    co_await bundles[0]->LoadFromFileAsync(file);
    if (language.empty()) co_return;
    // "Face" with "en" looks for "face-en.bundle"; when there is no such file, the main bundle
    // stands alone.
    const std::string variantFile = BundleFileName(VariantName(bundleName, language));
    if (Files::Exists(InContentFolder(variantFile))) co_await bundles[1]->LoadFromFileAsync(variantFile);
}

// An index past the last slot does nothing.
void NamedResourceEntry::UnloadAt(int index) {
    if (index < std::ssize(bundles)) At(bundles, index)->Unload();
}

void NamedResourceEntry::ReleaseAll() {
    for (const auto& entry : bundles) entry->Unload();
}

}  // namespace mirelane
