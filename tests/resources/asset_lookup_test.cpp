/*
 * Checks the ways in which assets are found in bundles and how long those bundles live: through
 * load groups, entries, caches and a single handle. A variant such as "start-ja" is loaded beside
 * its bundle "start" and is searched only for what the bundle lacks. Loads run over several
 * frames, so a test waits with Finish or StepUntil before it looks for an asset. Many checks rest
 * on a Ref turning false once its object has been destroyed.
 */
#include "game/resources/asset_lookup.h"

#include "game/resources/asset_handle.h"
#include "tests/resources/resource_fixture.h"

namespace mirelane {
namespace {

class AssetLookupTest : public ResourcesTest {
protected:
    static std::string TextOf(const Ref<DataAsset>& data) {
        return data ? std::string(data->bytes.begin(), data->bytes.end()) : "none";
    }
    // Both bundles hold a "line", with different texts, so the text found tells which of them it
    // came from; only the variant holds "extra".
    const Bytes common = MakeBundle("common");
    const Bytes variant = WriteZip(
        std::vector<ZipEntry>{{"line.bytes", ToBytes("variant")}, {"extra.bytes", ToBytes("extra")}});
};

TEST_F(AssetLookupTest, AGroupFindsInItsVariantWhatTheBundleLacks) {
    AddManager(WriteArchive("menus", {{"start", common}, {"start-ja", variant}}));
    ResourceLoadGroup group;
    ResourceManager::StartPreload(group, "menus", "start", "ja", 0);
    EXPECT_TRUE(group.IsLoading());
    StepUntil([&] { return !group.IsLoading(); });
    EXPECT_EQ(TextOf(AssetLookup::FindInHandles<DataAsset>(group, "line")), "common");
    EXPECT_EQ(TextOf(AssetLookup::FindInHandles<DataAsset>(group, "extra")), "extra");
    EXPECT_FALSE(AssetLookup::FindInHandles<DataAsset>(group, ""));
    // The bundle itself is at 0 and its variant at 1.
    const ResourceHandlePtr bundle = group.GetHandle(0), inJapanese = group.GetHandle(1);
    EXPECT_TRUE(bundle->used && inJapanese->used);
    EXPECT_FALSE(group.GetHandle(2));

    group.ReleaseHandlesForVariants({"en", "ja"});
    // The variant's handle has been disposed of by now, while the bundle only loses its count: it
    // stays loaded and in its place in the group.
    group.ReleaseHandles(true);
    EXPECT_TRUE(inJapanese->IsDisposed());
    EXPECT_EQ(LineOf(bundle), "common");
    EXPECT_EQ(bundle->refCount, 0);
    EXPECT_EQ(group.GetHandle(0), bundle);

    // There is no French variant. The group must do without, and not go on finding "extra" in the
    // Japanese one.
    ResourceManager::StartPreload(group, "menus", "start", "fr", 0);
    StepUntil([&] { return !group.IsLoading(); });
    EXPECT_EQ(TextOf(AssetLookup::FindInHandles<DataAsset>(group, "extra")), "none");
    ResourceManager::StartPreload(group, "menus", "start", "", 0);
    EXPECT_FALSE(group.GetHandle(1));
    // The group has loaded this bundle again twice since the release but may count as one holder
    // only.
    EXPECT_EQ(bundle->refCount, 1);
}

TEST_F(AssetLookupTest, WhatIsLoadedAheadIsNeitherHeldNorMarked) {
    AddManager(WriteArchive("menus", {{"start", common}, {"start-ja", variant}}));
    ResourceLoadGroup::PreloadWithVariant("menus", "start", "ja", 0);
    for (const char* name : {"start", "start-ja"}) {
        const auto handle = ResourceManager::FindHandle(name);
        Finish(handle);
        EXPECT_TRUE(handle->GetAssetBundle()) << name;
        // No group holds what was loaded ahead, so the count stays 0, and the marks must not tell
        // that the player has used it.
        EXPECT_EQ(handle->refCount, 0);
        EXPECT_FALSE(ResourceManager::IsAssetMarked("menus", name));
    }
    // Goes by the variant's name, so the bundle without one stays.
    ResourceManager::DropVariantHandles({"ja"}, false);
    EXPECT_TRUE(ResourceManager::FindHandle("start"));
    EXPECT_FALSE(ResourceManager::FindHandle("start-ja"));
}

TEST_F(AssetLookupTest, AnEntryHoldsOnlyTheBundleOfItsLastLoad) {
    const auto entry = MakeOwned<AssetBundleEntry>();
    // Nobody waits for this load; the next one replaces it, and its bundle must not be left
    // behind.
    entry->LoadFromMemoryAsync(common, "first");
    Finish(entry->LoadFromFileAsync(Write("second", variant)));
    EXPECT_EQ(TextOf(AssetLookup::GetTyped<DataAsset>(entry, "line")), "variant");
    EXPECT_EQ(entry->Progress(), 1);
    // Throws as long as the entry has a bundle, so Unload has to come first.
    EXPECT_THROW(entry->EnsureEmpty(), StateError);
    entry->Unload();
    EXPECT_NO_THROW(entry->EnsureEmpty());
    // This searches the loaded bundles whoever holds them, so it would also find a leftover of the
    // first load, which has a "line" too.
    EXPECT_FALSE(Bundle::FindInAll("line", typeid(DataAsset)));
}

TEST_F(AssetLookupTest, EntriesLoadOneAfterTheOther) {
    Write("start.bundle", common);
    Write("start-ja.bundle", variant);
    const auto entry = MakeOwned<NamedResourceEntry>();
    NamedResourceCache::CreateInstance();
    NamedResourceCache::Add("effects/line", entry);
    entry->LoadAsync(Path("Start"), "ja");
    // The Japanese load before it is overtaken: "extra" must not turn up once this one is through.
    Finish(entry->LoadAsync(Path("start"), "fr"));
    EXPECT_EQ(TextOf(AssetLookup::GetFromEntryList<DataAsset>(*entry, "extra")), "none");
    Finish(entry->LoadAsync(Path("start"), "ja"));
    EXPECT_EQ(TextOf(AssetLookup::GetFromEntryList<DataAsset>(*entry, "extra")), "extra");
    EXPECT_EQ(TextOf(AssetLookup::GetFromCacheEntry<DataAsset>("effects/line", "line")), "common");
    EXPECT_FALSE(AssetLookup::GetFromCache<DataAsset>("effects/none"));

    // Kept to see that the bundle goes when the entry moves on to another path, even though the
    // same path is loaded again right after.
    const Ref<Bundle> first = entry->bundles[0]->bundle;
    entry->LoadAsync(Path("gone"), "");
    Finish(entry->LoadAsync(Path("start"), ""));
    EXPECT_FALSE(first);
    EXPECT_EQ(TextOf(AssetLookup::GetFromEntryList<DataAsset>(*entry, "line")), "common");
    // The one error is for "gone"; a missing variant, as with "fr", is none.
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(AssetLookupTest, AHandleHoldsAPrefabFromAnywhere) {
    const Bytes window = WriteZip(std::vector<ZipEntry>{{"window.json", ToBytes("{}")}, {"line.bytes", {}}});
    AddManager(WriteArchive("menus", {{"start", window}}));
    Write("start.bundle", window);
    const auto handle = MakeOwned<AssetHandle>();
    // The same content is loaded twice, first out of the archive and then from a loose file, where
    // the archive's name is empty.
    for (const std::string& archive : {std::string("menus"), std::string()}) {
        handle->LoadAsync({archive.empty() ? Path("start") : "start", "window", {}, archive});
        EXPECT_TRUE(handle->IsLoading());
        // A release during the load must be ignored, or the asset would be missing below.
        handle->Release(true);  // too early
        StepUntil([&] { return !handle->IsLoading(); });
        ASSERT_TRUE(handle->asset) << archive;
        EXPECT_EQ(handle->asset->name, "window");
        EXPECT_TRUE(handle->GetAsset<DataAsset>("line"));
    }
    const Ref<GameObject> prefab = handle->asset;
    GameObject& ready = GameObject::New("ready");
    // A finished object needs no load: it is there at once, and the prefab held before is let go.
    handle->LoadAsync({"", "", &ready, ""});
    EXPECT_FALSE(handle->IsLoading());
    EXPECT_EQ(handle->asset, Ref(&ready));
    EXPECT_FALSE(prefab);

    handle->LoadAsync({Path("gone"), "window", {}, ""});
    StepUntil([&] { return !handle->IsLoading(); });
    // After a failed load the handle is empty and does not keep the object from before.
    EXPECT_FALSE(handle->asset);
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(AssetLookupTest, TheBundleCacheTakesItsBundlesAlong) {
    // The second call must not make another cache, or one would be left after DestroyInstance.
    for (int i = 0; i < 2; ++i) NamedBundleCache::CreateInstance();
    const Ref<Bundle> first = new Bundle("a", {}), second = new Bundle("b", {});
    NamedBundleCache::Add("name", first);
    // The name is taken, so this bundle is not added. The cache does not own it, and it outlives
    // the cache below.
    NamedBundleCache::Add("name", second);
    EXPECT_EQ(NamedBundleCache::Get("name"), first);
    NamedBundleCache::DestroyInstance();
    Step();
    EXPECT_FALSE(NamedBundleCache::HasInstance());
    EXPECT_FALSE(first);
    EXPECT_TRUE(second);
}

TEST_F(AssetLookupTest, InstancesAreTakenUpAgain) {
    GameObject &parent = GameObject::New("parent"), &prefab = GameObject::New("prefab");
    std::vector<Ref<Transform>> made;
    const auto place = [&](float x) {
        // The list in made serves as a pool: an instance in it that is switched off is used again
        // before a new one is created.
        return &AssetLookup::InstantiateUnder(Ref(&prefab), Vector3(x, 0, 0), Quaternion(),
                                              parent.GetTransform(), &made);
    };
    GameObject *first = place(1), *second = place(2);
    EXPECT_EQ(made.size(), 2u);
    first->SetActive(false);
    // The first instance was switched off, so it is moved to x = 3 and switched on, and the list
    // stays at two.
    EXPECT_EQ(place(3), first);
    EXPECT_TRUE(first->IsActive());
    EXPECT_EQ(first->GetTransform().Position().x, 3);
    EXPECT_EQ(second->GetTransform().Position().x, 2);
    EXPECT_EQ(made.size(), 2u);
}

}  // namespace
}  // namespace mirelane
