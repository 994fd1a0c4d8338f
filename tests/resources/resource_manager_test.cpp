/*
 * Follows bundle handles through their life: asked for, loaded, shared, released, pushed out and
 * purged. Loads run in the background, so a test starts them and then steps the scene until the
 * handle is no longer busy. A handle's own refCount decides whether it may go; the pointers that
 * the tests keep do not count, which is why they can still look at a disposed handle. The marks of
 * an archive are followed separately, from one manager to the next.
 */
#include "game/resources/resource_manager.h"

#include "tests/resources/resource_fixture.h"

namespace mirelane {
namespace {

using testing::HasSubstr;

using ResourceManagerTest = ResourcesTest;

TEST_F(ResourceManagerTest, LoadsBundlesFromArchivesAndFiles) {
    AddManager(WriteArchive("voices", {{"Hello", MakeBundle("hello")},
                                       {"later", MakeBundle("later")},
                                       {"broken", ToBytes("not a bundle")}}));
    Write("loose.bundle", MakeBundle("loose"));

    // Archive and bundle names match whatever their capitals, so the call by number below finds
    // this same handle and raises its count to 2.
    const auto hello = ResourceManager::LoadAssetMarked("Voices", "hELLO", 4);
    EXPECT_TRUE(hello->IsBusy());
    // A look at a bundle that is still loading finds nothing, and does not count as a use either.
    EXPECT_EQ(LineOf(hello), "none");
    EXPECT_FALSE(hello->used);
    EXPECT_EQ(ResourceManager::LoadAssetMarkedAt(0, "hello", 4), hello);
    EXPECT_EQ(hello->refCount, 2);
    // Getting a handle starts no load; it stays idle until StartReload.
    const auto later = ResourceManager::GetAssetHandle("voices", "later", 4);
    EXPECT_FALSE(later->IsBusy() || later->IsLoaded());
    ResourceManager::StartReload(later);
    const auto broken = ResourceManager::LoadAsset("voices", "broken", 4);
    const auto missing = ResourceManager::LoadAsset("voices", "hello-ja", 4);
    const auto loose = ResourceManager::LoadFile(Path("Loose"), 2);
    const auto gone = ResourceManager::LoadFile(Path("gone"), 2);
    for (const auto& handle : {hello, later, broken, missing, loose, gone}) {
        Finish(handle);
        // IsLoaded says that the attempt is over, not that it succeeded: the broken, missing and
        // gone ones pass here as well.
        EXPECT_TRUE(handle->IsLoaded());
    }
    EXPECT_EQ(LineOf(hello), "hello");
    EXPECT_TRUE(hello->used);
    EXPECT_EQ(LineOf(later), "later");
    EXPECT_EQ(LineOf(loose), "loose");
    EXPECT_EQ(LineOf(missing), "none");
    EXPECT_EQ(LineOf(broken), "none");
    // A bundle that the archive does not list, such as "hello-ja", comes out empty without an
    // error. A damaged bundle and an absent file are logged.
    EXPECT_THAT(TakeErrors(), testing::UnorderedElementsAre(HasSubstr("broken"), HasSubstr("gone.bundle")));
    EXPECT_EQ(LoadingTaskTracker::PendingCount(), 0);

    // An unknown archive name or an empty bundle name gives no handle, while an archive number out
    // of range throws.
    EXPECT_FALSE(ResourceManager::LoadAsset("nowhere", "hello", 4));
    EXPECT_FALSE(ResourceManager::LoadAsset("voices", "", 4));
    EXPECT_THROW(ResourceManager::LoadAssetAt(1, "hello", 4), IndexError);
}

TEST_F(ResourceManagerTest, WhatNobodyHoldsMakesWay) {
    ResourceManager& manager = AddManager();
    manager.capacity = 2;
    const auto get = [&](const char* name) { return ResourceManager::GetFileHandle(Path(name), 0); };

    const auto a = get("a"), b = get("b");
    a->refCount = 1;
    // The manager is full with a and b. As a is held, b has to go, although it is the newer one.
    const auto c = get("c");
    EXPECT_TRUE(b->IsDisposed());
    get("a");  // asked for again, so it is the newer one of the two
    a->refCount = 0;
    c->used = false;
    // Both a and c are free now. A handle whose bundle was not used yet is spared before age is
    // considered, so a goes.
    const auto d = get("d");
    EXPECT_TRUE(a->IsDisposed());  // though older, c may still be of use
    c->keep = true;
    d->refCount = 1;
    // One handle is to be kept and the other is held, so no place can be made and the request
    // comes back empty.
    EXPECT_FALSE(get("e"));
    EXPECT_EQ(ResourceManager::FindHandle(Path("C")), c);
}

TEST_F(ResourceManagerTest, ReleasesTakeTheBundleAlongWhenTold) {
    AddManager(WriteArchive("voices", {{"hello", MakeBundle("hello")}}));
    const auto load = [&] { return ResourceManager::LoadAssetMarked("voices", "hello", 4); };

    auto handle = load();
    Finish(handle);
    load();
    // The count goes from 2 to 1, so the bundle stays in spite of the flag. The next release
    // brings it to 0 but does not ask for the bundle to go; the third one does, and that disposes
    // the handle.
    ResourceManager::Release(handle, true);
    ResourceManager::Release(handle);
    EXPECT_EQ(LineOf(handle), "hello");
    ResourceManager::Release(handle, true);
    EXPECT_TRUE(handle->IsDisposed());
    EXPECT_EQ(LineOf(handle), "none");

    // A handle that is given up while it loads leaves no bundle behind, and a late release of it does not
    // touch the one that came after it.
    const auto old = load();
    old->variant = "ja";
    // The load has to be under way before the handle is dropped, or the test would miss the case
    // it is about.
    StepUntil([] { return LoadingTaskTracker::PendingCount() > 0; });
    ResourceManager::DropVariantHandles({"ja"}, false);
    EXPECT_FALSE(old->IsBusy());
    handle = load();
    EXPECT_NE(handle, old);
    ResourceManager::Release(old, true);
    EXPECT_EQ(ResourceManager::FindHandle("hello"), handle);
    Finish(handle);
    EXPECT_EQ(LineOf(handle), "hello");
    handle->GetAssetBundle()->Unload();
    // With the new bundle unloaded, a "line" found anywhere would belong to a bundle left behind
    // by the abandoned load.
    EXPECT_FALSE(Bundle::FindInAll("line", typeid(DataAsset)));

    ResourceManager::StartReload(handle);
    Finish(handle);
    EXPECT_EQ(LineOf(handle), "hello");
    handle->keep = true;
    ResourceManager::PurgeHandles(false, true);
    EXPECT_EQ(LineOf(handle), "hello");
    // The first argument takes kept handles along, too, even one that is still held, as this one
    // is.
    ResourceManager::PurgeHandles(true, false);
    EXPECT_TRUE(handle->IsDisposed());
}

TEST_F(ResourceManagerTest, MarksOutliveUpdates) {
    ResourceManager* manager = &AddManager(WriteArchive("voices", {{"a", {}}, {"b", {}}}));
    // Asking for the handle is enough to mark "b"; its bundle is empty and is not loaded.
    ResourceManager::GetAssetHandle("voices", "b", 4);
    ByteStreamWriter writer(1000);
    ResourceManager::WriteAssetMarks(writer);
    Destroy(manager);
    Step();

    // The game was updated: the first archive has grown, and a second one was added.
    AddManager(WriteArchive("voices", {{"a", {}}, {"b", {}}, {"c", {}}}), WriteArchive("rooms", {{"d", {}}}));
    NamedFlagSet &first = ResourceManager::Marks("voices"), &second = ResourceManager::Marks(1);
    // Set before the reading, to show that an archive the saved marks know nothing of keeps what
    // it has.
    second.marks.Set(0);
    ByteStreamReader reader(writer.Written());
    ResourceManager::ReadAssetMarks(reader);
    EXPECT_FALSE(first.marks.Get(first.GetIndex("a")));
    EXPECT_TRUE(first.marks.Get(first.GetIndex("b")));
    first.marks.Set(first.GetIndex("c"));
    EXPECT_TRUE(first.marks.Get(2));
    EXPECT_TRUE(second.marks.Get(0));

    NamedFlagSet& none = ResourceManager::Marks("nowhere");
    // An archive that does not exist still yields a set to write to, but the writing leaves no
    // trace.
    none.marks.Set(none.GetIndex("a"));
    EXPECT_FALSE(none.marks.Get(0));
}

TEST_F(ResourceManagerTest, AMissingTableHoldsNobodyUp) {
    PackedArchive missing;
    missing.tableFileName = Path("gone.table");
    AddManager(std::move(missing), PackedArchive(), WriteArchive("voices", {{"a", MakeBundle("a")}}));
    EXPECT_EQ(TakeErrors().size(), 2u);
    EXPECT_TRUE(ResourceManager::HasAsset("voices", "A"));
    EXPECT_FALSE(ResourceManager::HasAsset("gone", "a"));
    EXPECT_EQ(ResourceManager::GetBundleIndex(""), -1);
    // Unlike a name that was not added at all, "gone" is still known as an archive, so there is a
    // handle, which finishes without a bundle.
    const auto handle = ResourceManager::LoadAsset("gone", "a", 4);
    Finish(handle);
    EXPECT_EQ(LineOf(handle), "none");
}

}  // namespace
}  // namespace mirelane
