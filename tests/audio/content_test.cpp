/*
 * Plays sounds from the game's real content: interface cues from the sound prefab and a piece from
 * the music archive, so that names in code and content are held against each other.
 */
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
    // A cue that can't play yet is asked for again each frame until source 0 takes it.
    for (const char* cue : {"move", "confirm", "cancel", "page"})
        StepUntil([&] { return AudioSystem::PlayCue(0, cue) == 0; });
    AudioSystem::PlayFromResource(0, SoundKind::Music, "MARSHLIGHT",
                                  ResourceManager::LoadAssetMarked("music", "MARSHLIGHT", stageResourceKind));
    StepUntil([] { return SourceOf(0).IsPlaying(); });
}

}  // namespace
}  // namespace mirelane
