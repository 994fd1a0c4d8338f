#pragma once

#include "engine/sound/audio_source.h"
#include "game/foundation/keyed_table.h"

namespace mirelane {

/// Short sounds that must start without loading, such as those of the interface: a prefab with the clips,
/// which share a few sources. Names are asked for in any case. A play answers the source that it took, or -1.
class CueGroup final : public Component {
public:
    /// Further names of a clip, for cues that sound alike.
    struct Alias {
        Ref<AudioClip> clip;
        std::vector<std::string> names;

        static void Describe(auto& v) {
            v.Field("clip", &Alias::clip);
            v.Field("names", &Alias::names);
        }
    };

    std::vector<Ref<AudioClip>> clips;  // the first of a name counts
    std::vector<Alias> aliases;
    int sourceCount = 4;

    /// Plays on that source. What plays there gives way unless its priority is as high; below 0 always wins.
    int PlayOn(int source, std::string_view name, int priority, float volume);
    /// Plays on a free source, or that which has played longest. A name starts once a frame at most.
    int Play(std::string_view name, float volume);
    // The same for the clip at that place in the list.
    int PlayClipOn(int source, int clip, int priority, float volume) {
        return PlayOn(source, NameOf(clip), priority, volume);
    }
    int PlayClip(int clip, float volume) { return Play(NameOf(clip), volume); }
    // A source below 0 stands for all sources, or for any when something is asked.
    void Stop(int source);
    bool IsPlaying(int source) const;

    // The audio system's frame.
    void Step();
    void LateStep() { startedNames.clear(); }

    void Awake() override;
    static void Describe(auto& v) {
        v.Field("clips", &CueGroup::clips);
        v.Field("aliases", &CueGroup::aliases);
        v.Field("sourceCount", &CueGroup::sourceCount);
    }

private:
    struct Source {
        Ref<AudioSource> player;
        int priority = -1;
    };

    /// Empty for a wrong place.
    std::string NameOf(int clip) const;

    std::vector<Source> sources;
    KeyedTable<std::string, Ref<AudioClip>> clipsByName;  // in small letters, as the next one
    std::vector<std::string> startedNames;                // in this frame
    std::vector<int> startOrder;                          // of the sources that play
};

}  // namespace mirelane
