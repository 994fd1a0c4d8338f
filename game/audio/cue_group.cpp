/*
 * Starts short clips by name on a fixed set of sources. Awake builds the sources and a table of
 * names in small letters, in which PlayOn looks up the clip. PlayOn also records the source in
 * startOrder and the name in startedNames, and Play uses both to choose a source and to refuse
 * repeats. The owner has to call Step and LateStep each frame to keep these two lists current.
 */
#include "game/audio/cue_group.h"

#include <algorithm>

#include "engine/base/text.h"

namespace mirelane {
namespace {

const Registered<CueGroup> registeredCueGroup;

}  // namespace

void CueGroup::Awake() {
    // TryAdd keeps the entry that is there, so clips go in before aliases and win over an alias of
    // the same name.
    for (const Ref<AudioClip>& clip : clips) clipsByName.TryAdd(Lower(clip->name), clip);
    for (const Alias& alias : aliases)
        for (const std::string& name : alias.names) clipsByName.TryAdd(Lower(name), alias.clip);
    for (int i = 0; i < sourceCount; ++i)
        sources.push_back({&GameObject::New("source", transform).AddComponent<AudioSource>()});
}

int CueGroup::PlayOn(int index, std::string_view name, int priority, float volume) {
    const std::string key = Lower(name);
    const Ref<AudioClip>* clip = clipsByName.Find(key);
    if (!clip || index < 0 || index >= std::ssize(sources)) return -1;
    Source& source = At(sources, index);
    // Against a playing source of priority 5, a cue of 5 is refused and one of 6 takes over. A cue
    // of -1 skips the test.
    if (priority >= 0 && source.priority >= priority && source.player->IsPlaying()) return -1;

    source.priority = priority;
    source.player->SetClip(*clip);
    source.player->volume = volume;
    source.player->Play();
    // Removing the old entry keeps each source in the list once, with the latest start at the
    // back.
    std::erase(startOrder, index);
    startOrder.push_back(index);
    startedNames.push_back(key);
    return index;
}

int CueGroup::Play(std::string_view name, float volume) {
    // Names started through PlayOn count here too, though PlayOn itself does not refuse repeats.
    if (std::ranges::count(startedNames, Lower(name)) > 0) return -1;
    for (int i = 0; i < std::ssize(sources); ++i)
        if (!IsPlaying(i)) return PlayOn(i, name, -1, volume);
    // All sources are busy, so the longest running one is taken whatever its priority. The list is
    // empty if there are no sources.
    return startOrder.empty() ? -1 : PlayOn(startOrder.front(), name, -1, volume);
}

std::string CueGroup::NameOf(int clip) const {
    const bool isThere = clip >= 0 && clip < std::ssize(clips) && At(clips, clip);
    return isThere ? At(clips, clip)->name : "";
}

void CueGroup::Stop(int index) {
    for (int i = 0; i < std::ssize(sources); ++i)
        if (index < 0 || i == index) At(sources, i).player->Stop();
    // Brings startOrder up to date at once instead of at the next frame.
    Step();
}

bool CueGroup::IsPlaying(int index) const {
    for (int i = 0; i < std::ssize(sources); ++i)
        if ((index < 0 || i == index) && At(sources, i).player->IsPlaying()) return true;
    return false;
}

void CueGroup::Step() {
    std::erase_if(startOrder, [this](int index) { return !IsPlaying(index); });
}

}  // namespace mirelane
