#pragma once

#include "engine/motion/sequence.h"
#include "engine/scene/transform.h"

/// Tweens of places, all made on the transform itself.
namespace engine::Tweens {

ValueTween<Vector3> Position(Transform& transform, Vector3 end, float seconds);
ValueTween<Vector3> LocalPosition(Transform& transform, Vector3 end, float seconds);
ValueTween<Vector3> Scale(Transform& transform, Vector3 end, float seconds);
/// Local angles, the short way round: (0, 0, 360) means back to no rotation.
ValueTween<Vector3> Rotation(Transform& transform, Vector3 degrees, float seconds);

ValueTween<Vector2> AnchoredPosition(RectTransform& rect, Vector2 end, float seconds);
ValueTween<float> AnchoredX(RectTransform& rect, float end, float seconds);
ValueTween<float> AnchoredY(RectTransform& rect, float end, float seconds);
ValueTween<Vector2> SizeDelta(RectTransform& rect, Vector2 end, float seconds);

/// The scale swings about its value by up to `by`, less and less, and ends exactly where it was. `vibrato` is
/// the number of swings, `elasticity` how far each swings back, from 0 to 1.
Tween PunchScale(Transform& transform, Vector3 by, float seconds, int vibrato = 10, float elasticity = 1);

}  // namespace engine::Tweens
