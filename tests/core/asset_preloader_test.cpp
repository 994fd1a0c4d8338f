/*
 * Checks how many handles AssetPreloader holds at once and when it lets go of them. Preloading
 * goes through static calls, which need both a preloader and a ResourceManager to take "a" in.
 */
#include "game/core/asset_preloader.h"

#include "tests/support/engine_test.h"

namespace mirelane {
namespace {

using AssetPreloaderTest = EngineTest;

TEST_F(AssetPreloaderTest, HoldsSoManyAtOnce) {
    EXPECT_FALSE(AssetPreloader::PreloadByName("archive", "a", 4));
    GameObject& object = GameObject::New("managers");
    AssetPreloader& preloader = object.AddComponent<AssetPreloader>();
    EXPECT_FALSE(AssetPreloader::PreloadByName("archive", "a", 4));
    EXPECT_TRUE(AssetPreloader::PreloadByName("archive", "", 4));

    object.AddComponent<ResourceManager>().archives.resize(1);
    preloader.maxCount = 2;
    const auto preload = [](const char* name) { return AssetPreloader::PreloadAt(0, name, 4); };
    // With room for two, "A" has to share the handle of "a", or "b" would find no place.
    EXPECT_TRUE(preload("a") && preload("A") && preload("b"));
    EXPECT_FALSE(preload("c"));
    EXPECT_FALSE(ResourceManager::FindHandle("c"));

    EXPECT_EQ(preloader.Prune(), 0);
    const auto a = ResourceManager::FindHandle("a"), b = ResourceManager::FindHandle("b");
    a->used = b->used = true;
    b->refCount = 1;
    // Both were used, but b is still referenced, so only a goes. That makes room for c, and
    // purging then frees b and c, the 2 below.
    EXPECT_EQ(preloader.Prune(), 1);
    EXPECT_TRUE(preload("c"));
    ResourceManager::PurgeHandles(true, true);
    EXPECT_EQ(preloader.Prune(), 2);

    AssetPreloader::SetDisabled(true);
    EXPECT_TRUE(preload("d"));
    EXPECT_FALSE(ResourceManager::FindHandle("d"));
}

}  // namespace
}  // namespace mirelane
