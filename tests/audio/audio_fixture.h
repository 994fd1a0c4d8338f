/*
 * Builds small cues in memory, a tone for the clip and optional bytes for a voice, and plays them
 * on numbered channels. AudioTest adds the dispatcher and its driver to the resource fixture but
 * no AudioSystem, which a test has to create before it uses PlayCue or SourceOf.
 */
#pragma once

#include "game/audio/audio_system.h"
#include "tests/resources/resource_fixture.h"
#include "tests/support/dispatcher_driver.h"
#include "tests/support/tone.h"

namespace mirelane {

/// The files of a cue: a clip, and for a voice what its mouths follow.
inline std::vector<ZipEntry> CueFiles(const std::string& name, float seconds, Bytes data = {}) {
    std::vector<ZipEntry> files{{name + ".wav", Tone(1000, seconds)}};
    if (!data.empty()) files.push_back({name + ".bytes", std::move(data)});
    return files;
}

/// 32 bytes of header, then levels.
inline Bytes VoiceData(std::int32_t speakerKey, std::int32_t levelRate, const Bytes& levels) {
    Bytes data;
    // Eight values of four bytes make the 32; the speaker's key stands at offset 0 and the level
    // rate at 16.
    for (const std::int32_t value : {speakerKey, 0, 0, 0, levelRate, 0, 0, 0}) AppendLE(data, value);
    data.insert(data.end(), levels.begin(), levels.end());
    return data;
}

class AudioTest : public ResourcesTest {
protected:
    AudioTest() {
        GameObject::New("dispatcher").AddComponent<UpdateDispatcher>();
        GameObject::New("driver").AddComponent<DispatcherDriver>();
    }

    static Owned<Bundle> Cue(const std::string& name, float seconds = 1, Bytes data = {}) {
        return Owned<Bundle>(new Bundle("cue", CueFiles(name, seconds, std::move(data))));
    }
    static Ref<AudioChannel> PlayCue(int channel, const std::string& name, Owned<Bundle> from) {
        return AudioSystem::PlayFromBundle(channel, SoundKind::Effect, name, std::move(from));
    }
    static const AudioSource& SourceOf(int channel) {
        // The channel must exist, as nothing is checked here. Ask GetChannel first where it may
        // not have begun or may be over.
        return *AudioSystem::GetChannel(channel)->GetComponent<AudioSource>();
    }
};

}  // namespace mirelane
