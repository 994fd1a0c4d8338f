/*
 * Loads a movie's bundle out of an archive through the static MovieTask calls and looks its prefab
 * up by name. The component with the request has to be active before StartLoad, and the result may
 * be used once IsLoaded holds.
 */
#include "game/core/scene/movie_task.h"

#include "tests/resources/resource_fixture.h"

namespace mirelane {
namespace {

class MovieTaskTest : public ResourcesTest {
protected:
    MovieTaskTest() { AddManager(WriteArchive("menus", {{"resident", WriteZip(window)}})); }
    void Load(const std::string& bundle) {
        Add<MovieTask>([&](MovieTask& task) { task.request = {bundle, "window", {}, "menus"}; });
        MovieTask::StartLoad();
        EXPECT_TRUE(MovieTask::IsLoading());
        StepUntil(MovieTask::IsLoaded);
    }

    const std::vector<ZipEntry> window{{"window.json", ToBytes("{}")}};
};

TEST_F(MovieTaskTest, PrefabsComeOutOfItsOwnBundleUntilThatIsUnloaded) {
    const Owned<Bundle> older(new Bundle("older", window));
    Load("resident");
    const auto prefab = AssetLookup::LoadNamed<GameObject>("window");
    EXPECT_TRUE(prefab);
    EXPECT_NE(prefab, older->Load<GameObject>("window"));
    MovieTask::UnloadInto({"ja"});
    EXPECT_FALSE(MovieTask::IsLoaded());
    EXPECT_FALSE(AssetLookup::LoadNamed<GameObject>("window"));
}

TEST_F(MovieTaskTest, TheLogNamesABundleThatIsMissing) {
    // The wait inside Load also passes for a bundle that the archive lacks: loading then ends with
    // one logged error instead of going on for good.
    Load("lost");
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("lost")));
}

}  // namespace
}  // namespace mirelane
