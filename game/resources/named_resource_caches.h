#pragma once

#include "game/foundation/keyed_table.h"
#include "game/foundation/singleton.h"
#include "game/resources/asset_bundle_entry.h"

namespace mirelane {

/// Keeps loaded things by name, from when it is made until the game ends or it is destroyed.
template <class Cache, class Kept>
class NamedCache : public SingletonBehaviour<Cache> {
public:
    KeyedTable<std::string, Ref<Kept>> entries;

    /// Makes an object for it, unless there is one already.
    static void CreateInstance() {
        if (!Cache::HasInstance()) GameObject::New(TypeOf<Cache>().name).template AddComponent<Cache>();
    }
    static void DestroyInstance() {
        With<Cache>([](Cache& cache) { Destroy(cache.gameObject); });
    }
    /// What has the name already, keeps it.
    static void Add(std::string name, Ref<Kept> thing) {
        With<Cache>([&](Cache& cache) { cache.entries.TryAdd(std::move(name), thing); });
    }
    static void Remove(std::string_view name) {
        With<Cache>([&](Cache& cache) { cache.entries.RemoveIfPresent(name); });
    }
    static Ref<Kept> Get(std::string_view name) {
        return With<Cache>(Ref<Kept>(), [&](Cache& cache) { return cache.entries.TryGetOrNull(name); });
    }

    void Awake() override { this->CheckInstance(); }
};

/// The entries stay their makers' own.
class NamedResourceCache final : public NamedCache<NamedResourceCache, NamedResourceEntry> {};

/// Takes its bundles along when it goes.
class NamedBundleCache final : public NamedCache<NamedBundleCache, Bundle> {
public:
    void OnDestroy() override {
        NamedCache::OnDestroy();
        for (const Ref<Bundle>& bundle : entries.ValuesToArray())
            if (bundle) bundle->Unload();
    }
};

}  // namespace mirelane
