#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/assets/asset_kind.h"
#include "engine/assets/zip.h"
#include "engine/base/clock.h"
#include "engine/scene/component.h"

namespace engine {

/// Assets that were asked for: all are there by the next frame.
class AssetRequest {
public:
    explicit AssetRequest(std::vector<Ref<Object>> assets) : assets(std::move(assets)) {}

    bool IsDone() const { return Clock::Frame() != asked; }
    Ref<Object> Asset() const { return assets.empty() ? nullptr : assets.front(); }

    std::vector<Ref<Object>> assets;

private:
    std::int64_t asked = Clock::Frame();
};

/// Pictures, sounds, prefabs and so on that lie together in one zip file. Each is made when it is first asked
/// for, and goes with the bundle. A damaged one is logged and missing.
class Bundle final : public Asset {
public:
    /// `fileName` is what errors call it.
    Bundle(std::string_view fileName, std::vector<ZipEntry> entries);
    /// At once; an error when there is no such bundle. BundleRequest does it in the background.
    static Ref<Bundle> Open(const std::string& path);
    /// The oldest open one of that name, or null.
    static Ref<Bundle> FindOpen(std::string_view name);
    ~Bundle() override;

    /// By the name without folder and extension; case does not count. Null when there is none of that type.
    /// For a component, the prefab that has it on its root.
    template <class T>
    Ref<T> Load(std::string_view assetName) {
        if constexpr (std::derived_from<T, Component>) {
            const auto prefab = Load<GameObject>(assetName);
            return prefab ? prefab->template GetComponent<T>() : nullptr;
        } else {
            return Ref<T>(static_cast<T*>(Find(assetName, typeid(T))));
        }
    }
    /// In the order of the file. For Object, each file as the first of its kinds.
    template <class T = Object>
    std::vector<Ref<T>> LoadAll() {
        std::vector<Ref<T>> all;
        for (Object* asset : FindAll(typeid(T))) all.emplace_back(static_cast<T*>(asset));
        return all;
    }

    template <class T = Object>
    AssetRequest Request(std::string_view assetName) {
        return AssetRequest({Load<T>(assetName)});
    }
    template <class T = Object>
    AssetRequest RequestAll() {
        const auto all = LoadAll<T>();
        return AssetRequest({all.begin(), all.end()});
    }

    /// Like Load, for a type known at run time; Object takes any.
    Object* Find(std::string_view assetName, const std::type_info& type);
    /// The same in all open bundles, the oldest first.
    static Object* FindInAll(std::string_view assetName, const std::type_info& type);

    /// The end of the bundle and of all that came from it, at once.
    void Unload();

private:
    struct Made {
        const AssetKind* kind;
        enum class Step { Open, Making, Done } step = Step::Open;
        Ref<Object> asset = {};
    };
    struct Entry {
        AssetFile file;
        std::vector<Made> kinds;
    };

    static Made* KindOf(Entry& entry, const std::type_info& type);
    Object* Make(Entry& entry, Made& made);
    std::vector<Object*> FindAll(const std::type_info& type);

    std::vector<Entry> entries;
    std::unordered_multimap<std::string, std::size_t> byName;
};

/// A bundle that is opened in the background.
class BundleRequest {
public:
    static BundleRequest File(std::string path);
    static BundleRequest Bytes(std::vector<std::uint8_t> bytes, std::string name);

    bool IsDone() const;
    float Progress() const;  // 0 to 1
    /// Once it is done. A file that is missing or none raises its error; bytes that are none are logged and
    /// give null.
    Ref<Bundle> Result() const;

private:
    struct Work;
    explicit BundleRequest(std::shared_ptr<Work> work);

    std::shared_ptr<Work> work;
};

}  // namespace engine
