#pragma once

#include "game/audio/movies/movie_manager.h"
#include "game/audio/movies/movie_player_pool.h"
#include "tests/resources/resource_fixture.h"
#include "tests/support/dispatcher_driver.h"

namespace mirelane {

/// A prefab whose root has a T.
template <class T>
Owned<GameObject> PrefabWith() {
    Owned<GameObject> prefab(&GameObject::NewAsleep("prefab"));
    prefab->AddComponent<T>();
    return prefab;
}

/// The archive "stage" with the movies "lamps", half a second long, "dawn-en" for players of English, and
/// "broken"; in the bundle "empty" lies something else.
class MovieTest : public ResourcesTest {
protected:
    MovieTest() {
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
    }

    Owned<GameObject> playerPrefab = PrefabWith<MoviePlayer>(), channelPrefab = PrefabWith<MovieChannel>();
    MoviePlayerPool& pool = Add<MoviePlayerPool>([this](MoviePlayerPool& pool) {
        pool.playerPrefab = playerPrefab->GetComponent<MoviePlayer>();
        pool.capacity = 3;
    });
};

}  // namespace mirelane
