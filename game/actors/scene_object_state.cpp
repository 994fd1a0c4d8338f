#include "game/actors/scene_object.h"

namespace mirelane {

// What scripts read and set by number.

float SceneObject::GetProperty(int property) const {
    if (property < MotionTrackPlayer::kindCount) return motions->ValueOf(property);
    const auto picture = view->GetTexture();
    const Vector2 extent = picture ? picture->Size() * size.XY() * 0.1f : Vector2();
    const std::array<float, 6> others{extent.x, extent.y, pivot.x, pivot.y, size.x, size.y};
    const auto place = static_cast<std::size_t>(property - MotionTrackPlayer::kindCount);
    return place < others.size() ? others[place] : 0;
}

void SceneObject::SetProperty(int property, float value) {
    switch (property) {
        case 11: return SetPivot({value, pivot.y, pivot.z});
        case 12: return SetPivot({pivot.x, value, pivot.z});
        case 13: return SetSize({value, size.y, size.z});
        case 14: return SetSize({size.x, value, size.z});
        default: motions->SetValue(property, value);
    }
}

// Snapshots.

template <class Stream>
void SceneObject::Serialise(Stream& s) {
    Vector3 scaledSize = size * 0.1f;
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
    SetLayer(layer);
    SetSortingOrder(sortingOrder);
    SetRendererShown(viewFlags.Get(ViewFlag::Shown));
    SetShaderIndex(std::exchange(shaderIndex, 0));
    SetSortingLayer(sortingIndex);
}

}  // namespace mirelane
