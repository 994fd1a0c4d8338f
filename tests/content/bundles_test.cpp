#include <filesystem>

#include "engine/assets/bundle.h"
#include "engine/assets/files.h"
#include "tests/support/engine_test.h"

using namespace engine;

namespace {

class ContentTest : public EngineTest {};

// Every picture, sound, prefab and so on; the fixture fails for whatever is logged as an error.
TEST_F(ContentTest, AllAssetsOfAllBundlesLoad) {
    std::vector<Ref<Bundle>> bundles;  // all open at once, as their prefabs use each other's assets
    for (const auto& file : std::filesystem::directory_iterator(Files::ContentFolder()))
        if (file.path().extension() == ".bundle") bundles.push_back(Bundle::Open(file.path().string()));
    EXPECT_FALSE(bundles.empty());
    for (const Ref<Bundle>& bundle : bundles) EXPECT_FALSE(bundle->LoadAll().empty()) << bundle->name;
}

}  // namespace
