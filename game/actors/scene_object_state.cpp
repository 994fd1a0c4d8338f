/*
 * Hands out and takes in an actor's values, one by one by property number or all together as a
 * snapshot. Serialise serves both writing and reading, so the order of its values is the format
 * for both. ReadState then runs the setters, because values read into the fields do not by
 * themselves reach the view, the sorted lists or the look.
 */
#include "game/actors/scene_object.h"

namespace mirelane {

// What scripts read and set by number.

float SceneObject::GetProperty(int property) const {
    if (property < MotionTrackPlayer::kindCount) return motions->ValueOf(property);
    const auto picture = view->GetTexture();
    // The size as shown: 400 pixels at a size of 5, which is scaled to 0.5, answer 200. Without a
    // picture it is 0.
    const Vector2 extent = picture ? picture->Size() * scaledSize.XY() : Vector2();
    const std::array<float, 6> others{extent.x, extent.y, pivot.x, pivot.y, size.x, size.y};
    // A number below Width wraps round to a huge unsigned one, and so answers 0 like one past the
    // end.
    const auto place = static_cast<std::size_t>(property - ObjectProperty::Width);
    return place < others.size() ? others[place] : 0;
}

void SceneObject::SetProperty(int property, float value) {
    switch (property) {
        case ObjectProperty::PivotX: return SetPivotX(value);
        case ObjectProperty::PivotY: return SetPivotY(value);
        case ObjectProperty::SizeX: return SetSizeX(value);
        case ObjectProperty::SizeY: return SetSizeY(value);
        default: motions->SetValue(property, value);
    }
}

// Snapshots.

template <class Stream>
void SceneObject::Serialise(Stream& s) {
    Vector3 place = transform->LocalPosition(), scale = transform->LocalScale();
    Quaternion turn = transform->LocalRotation();
    s.Value(slotIndex, userValue, sortingIndex, layer, cameraDistance, depth, baseSize, size, scaledSize,
            pivot, sortingOrder, shaderIndex, shaderList, place, turn, scale);
    if constexpr (Stream::reading) {
        transform->SetLocalPosition(place);
        transform->SetLocalRotation(turn);
        transform->SetLocalScale(scale);
    }
    s.Value(*motions, displayState, colours, shade, *tint, shaking, baseOffset, viewFlags);
}

void SceneObject::WriteState(ByteStreamWriter& writer) {
    std::vector<std::string> names;
    for (const ResourceEntry& entry : resources) names.push_back(entry.resourceName);
    writer.Value(kind, names);
    Serialise(writer);
}

void SceneObject::ReadState(ByteStreamReader& reader) {
    Serialise(reader);
    // One that was saved before its picture came has only as much of a pivot as scripts gave it.
    const bool wasLaidOut = baseSize != Vector3(1, 1, 1);
    // If the start pivot is 0.5 on both axes and only x was saved as 0.2 before any layout, x is
    // kept and y still follows the picture.
    keepsPivotX = wasLaidOut || pivot.x != startPivot.x;
    keepsPivotY = wasLaidOut || pivot.y != startPivot.y;
    if (shaderList < 0 || shaderList >= lookListCount) shaderList = 0;
    SetLayer(layer);
    SetSortingOrder(sortingOrder);
    SetBaseSize(baseSize);
    SetRendererShown(viewFlags.Get(ViewFlag::Shown));
    // SetShaderIndex refuses a number outside the table; the index is put to 0 beforehand, so that
    // 0 is what remains then.
    SetShaderIndex(std::exchange(shaderIndex, 0));
    // Has to follow SetShaderIndex, which applies the ordinary look and would replace that of the
    // display state.
    if (displayState.IsAnimating()) SetDisplayAnimating(true);
    SetSortingLayer(sortingIndex);
}

}  // namespace mirelane
