#pragma once

#include "engine/prefab/prefab.h"
#include "engine/tasks/workers.h"
#include "game/audio/movies/movie_manager.h"
#include "game/audio/movies/movie_player_pool.h"
#include "tests/resources/resource_fixture.h"
#include "tests/support/content_bundle.h"
#include "tests/support/dispatcher_driver.h"

namespace mirelane {

/// The archive "stage" with the movies "lamps", half a second long, "dawn-en" for players of English, and
/// "broken"; in the bundle "empty" lies something else.
class MovieTest : public ResourcesTest {
protected:
    MovieTest() {
        Workers::KeepInStep(0);
        const Bytes movie = Files::Read("tests/movies/colours.webm");
        const auto bundle = [](const std::string& file, const Bytes& bytes) {
            return WriteZip(std::vector<ZipEntry>{{file, bytes}});
        };
        AddManager(WriteArchive("stage", {{"lamps", bundle("lamps.webm", movie)},
                                          {"dawn-en", bundle("dawn-en.webm", movie)},
                                          {"broken", bundle("broken.webm", ToBytes("no movie"))},
                                          {"empty", MakeBundle("nothing")}}));
        GameObject::New("dispatcher").AddComponent<UpdateDispatcher>();
        GameObject::New("driver").AddComponent<DispatcherDriver>();
        Instantiate(OpenContentBundle("system")->Load<GameObject>("movies"));
    }
};

}  // namespace mirelane
