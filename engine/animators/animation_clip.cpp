/*
 * Turns a `.clip` file into tracks and writes their values into the fields of components. MakeClip
 * reads the JSON and has AddTracks build one typed track for each matching field, while the clip's
 * length grows to the latest time. A PlayingClip looks up the target of each track once, when it
 * is built; its Show then picks the time, and each track works out its value and sets it. Targets
 * and tracks are paired by index, so a clip's tracks must stay as they are while it plays.
 */
#include "engine/animators/animation_clip.h"

#include <algorithm>
#include <map>

#include "engine/assets/asset_kind.h"
#include "engine/motion/ease.h"
#include "engine/pictures/sprite.h"
#include "engine/scene/transform.h"

namespace engine {
namespace {

/// What has nothing in between changes at the end.
template <class T>
T Between(const T& from, const T& to, float part) {
    // Rotations come first, as they need Slerp. Whole numbers reach the last branch, because their
    // sum with a float is no longer a T; so they step like strings, flags and pictures.
    if constexpr (std::same_as<T, Quaternion>)
        return Quaternion::Slerp(from, to, part);
    else if constexpr (requires {
                           { from + (to - from) * part } -> std::same_as<T>;
                       })
        return from + (to - from) * part;
    else
        return part < 1 ? from : to;
}

template <class T>
class TrackOf final : public ClipTrack {
public:
    TrackOf(const FieldRecord& field, const Json& json, PrefabScope& scope) : field(field) {
        // Every key but "ease" is a time. The map sorts them, so the file may list them in any
        // order.
        for (const auto& [key, value] : json.Members())
            if (key == "ease")
                ValueTypeOf<Ease>().Read(&ease, value, scope);
            else
                ValueTypeOf<T>().Read(&values[value.Meaning(key).AsFloat()], value, scope);
        if (values.empty()) json.Fail("expected a value for at least one time");
        // Relies on the check above: an empty map has no last element.
        end = values.rbegin()->first;
    }

    void Show(Component& component, float time, float part) const override {
        const T now = field.Get<T>(component);
        const T wanted = At(time);
        // With a part below 1, types that can't blend keep what they have. At 1 the wanted value
        // is taken as it is, free of rounding.
        const T shown = part < 1 ? Between(now, wanted, part) : wanted;
        if (!(shown == now)) field.Set(component, shown);
    }

private:
    T At(float time) const {
        // Finds the first time after `time`. With values 10 at 0 and 20 at 2, time 1 finds the one
        // at 2 and is halfway before easing. Earlier than all times the first value holds, from
        // the last time on the last one. In between, the two times differ, so the division is
        // never by zero.
        const auto next = values.upper_bound(time);
        if (next == values.begin()) return next->second;
        const auto& [last, value] = *std::prev(next);
        if (next == values.end()) return value;
        return Between(value, next->second, Eased(ease, (time - last) / (next->first - last)));
    }

    // Only referred to, so the component type's description must outlive the track.
    const FieldRecord& field;
    std::map<float, T> values;  // by their times
    Ease ease = Ease::InOutSine;
};

/// The types of field that clips change.
using Types = std::tuple<float, Vector2, Vector3, Color, Quaternion, bool, std::int32_t, std::string,
                         Ref<Sprite>, Ref<Texture>>;

template <class... T>
std::unique_ptr<ClipTrack> MakeTrack(std::type_identity<std::tuple<T...>>, const FieldRecord& field,
                                     const Json& json, PrefabScope& scope) {
    std::unique_ptr<ClipTrack> track;
    // The fold stops at the first type that matches the field's, so one track at most is built. If
    // none matches, the result is null and the caller reports it.
    static_cast<void>(
        ((field.type == &ValueTypeOf<T>() && (track = std::make_unique<TrackOf<T>>(field, json, scope))) ||
         ...));
    return track;
}

/// `what` is "panel/Image.color", or "panel/position" for the object's place.
void AddTracks(AnimationClip& clip, std::string_view what, const Json& json, PrefabScope& scope) {
    const std::size_t slash = what.rfind('/');
    const std::string_view path = slash == what.npos ? std::string_view() : what.substr(0, slash);
    const std::string_view last = what.substr(slash + 1);  // nothing is before a missing slash
    const std::size_t dot = last.find('.');
    // A missing dot works like a missing slash: npos + 1 wraps to 0 and the whole of `last` is the
    // field. "panel/Image.color" gives path "panel", component "Image" and field "color".
    const std::string_view fieldName = last.substr(dot + 1);

    // Places mean something else in rectangles: a track for each lets the object choose.
    std::vector<const ComponentType*> types{&TypeOf<Transform>(), &TypeOf<RectTransform>()};
    if (dot != last.npos) types = {ComponentType::Find(last.substr(0, dot))};
    if (!types.front()) json.Fail("there is no component class " + std::string(last.substr(0, dot)));

    const std::size_t before = clip.tracks.size();
    for (const ComponentType* type : types) {
        const FieldRecord* field = type->description().FindField(fieldName);
        // One of the two place types may lack the field; it is an error only if no type has it.
        if (!field) continue;
        auto track = MakeTrack(std::type_identity<Types>(), *field, json, scope);
        if (!track) json.Fail("a clip can't change " + std::string(last));
        track->path = path;
        track->type = type;
        clip.length = std::max(clip.length, track->end);
        clip.tracks.push_back(std::move(track));
    }
    if (clip.tracks.size() == before) json.Fail("there is no field " + std::string(last));
}

AnimationClip* MakeClip(AssetFile& file) {
    const Json json = file.AsJson();
    const AssetFinder assets = std::bind_front(&AssetFile::Find, &file);
    PrefabScope scope(assets);
    auto clip = MakeOwned<AnimationClip>();
    clip->name = file.name;
    for (const auto& [key, value] : json.Members())
        if (key == "loop")
            clip->loop = value.AsBool();
        else if (key != "length")
            AddTracks(*clip, key, value, scope);
    // Read after all tracks, since each may raise the length. A written length wins, even if it is
    // shorter than the tracks.
    if (const Json* length = json.Find("length")) clip->length = length->AsFloat();
    return clip.Release().Get();
}

const RegisteredAssets registered{AssetKind::Of<MakeClip>(".clip")};

Component* FindTarget(const ClipTrack& track, const GameObject& object) {
    const Transform* at = &object.GetTransform();
    if (!track.path.empty()) at = at->Find(track.path);
    // The type must be the very same, not a derived one. Thus of the two tracks for a place, the
    // one for the other kind of transform finds nothing.
    if (at)
        for (const auto& component : at->gameObject->Components())
            if (&component->Type() == track.type) return component.get();
    return nullptr;
}

}  // namespace

PlayingClip::PlayingClip(Ref<AnimationClip> played, const GameObject& object) : clip(played) {
    if (clip)
        for (const auto& track : clip->tracks) targets.emplace_back(FindTarget(*track, object));
}

void PlayingClip::Show(float part) const {
    if (!clip) return;
    // Only the time that is shown wraps: 5 seconds into a loop of 2 show second 1, while `time`
    // runs on. A length of 0 is left out because fmod would give NaN.
    const float at = clip->loop && clip->length > 0 ? std::fmod(time, clip->length) : time;
    for (std::size_t i = 0; i < targets.size(); ++i)
        if (Component* target = targets[i].Get()) clip->tracks[i]->Show(*target, at, part);
}

}  // namespace engine
