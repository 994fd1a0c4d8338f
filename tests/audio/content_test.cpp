#include "engine/prefab/prefab.h"
#include "tests/audio/audio_fixture.h"
#include "tests/support/content_bundle.h"

namespace mirelane {
namespace {

// The game's own sounds, as its scene has them.
TEST_F(AudioTest, TheContentHasMusicAndTheInterfacesSounds) {
    PackedArchive music;
    music.tableFileName = "music.table";
    music.dataFileName = "music.data";
    AddManager(std::move(music));
    const Ref<Bundle> system = OpenContentBundle("system");
    Instantiate(system->Load<GameObject>("sound"));
    for (const char* cue : {"move", "confirm", "cancel", "page"})
        StepUntil([&] { return AudioSystem::PlayCue(0, cue) == 0; });
    AudioSystem::Play(0, "MARSHLIGHT", CueBundle(ResourceManager::LoadAssetMarked("music", "MARSHLIGHT", 4)));
    StepUntil([] { return SourceOf(0).IsPlaying(); });
}

}  // namespace
}  // namespace mirelane
