#pragma once

#include <algorithm>
#include <array>
#include <optional>
#include <vector>

#include "game/animation/looks/key_curve.h"
#include "game/animation/looks/material_view.h"
#include "game/foundation/byte_stream.h"

namespace mirelane {

/// Rings on the picture that start at a point and fade as they spread.
class ScreenEffectParams {
public:
    static constexpr int maxCount = 10;

    ScreenEffectParams() { ResetSlots(); }

    bool enabled = false;
    bool hold = false;   // points neither fade nor spread
    float fadeTime = 2;  // seconds
    KeyCurve curve = DefaultCurve();
    // What the shader makes of them is said there.
    float paramA = 6, paramB = 0.34f, paramC = 2.6f;
    float strength = 0.4f, amplitude = 0.07f;
    Vector2 vectorParam{1, 1};

    // The holders whose materials `Update` keeps up to date.
    void AddTarget(Ref<MaterialHolder> target);
    void SetTarget(Ref<MaterialHolder> target) { targets = Targets{target}; }
    /// The rings stand still, too, until there is a target again. Only those of a new effect move without.
    void ClearTargets() { targets.reset(); }
    void DropTargets() { ClearTargets(); }

    /// The fade time, the three parameters, strength and amplitude by number; another number does nothing.
    void SetValue(int kind, float value);
    void SetCount(int newCount) { count = std::clamp(newCount, 0, maxCount - 1); }

    /// A point from the middle of the window, in the units of layouts. The oldest makes way. True when the
    /// next one begins the round again.
    bool AddPoint(Vector2 position);
    /// The same point as the shader has it: in parts of the window.
    static Vector2 ToEffectPosition(Vector2 position);
    void ResetSlots();
    /// All values are as in a new one; it stays on or off, and keeps its targets.
    void ResetDefaults();

    void Update(float deltaTime);
    void Apply(Material& material) const;

    /// The saved form. Of an effect that is off, no more than that is saved.
    template <class Stream>
    void Serialise(Stream& s) {
        bool on = enabled;
        std::int32_t used = count;
        s.Value(on);
        if (on) s.Value(used);
        if (used < 0 || used > maxCount) throw IndexError("a screen effect has too many points");
        enabled = on;
        count = used;
        if (!enabled) return;
        s.Value(fadeTime, curve, paramA, paramB, paramC, strength, amplitude, vectorParam);
        for (std::size_t i = 0; i < static_cast<std::size_t>(count); ++i)
            s.Value(points[i], pointValues[i], ages[i]);
        std::int32_t ring = next;
        s.Value(ring);
        next = ring >= 0 && ring < maxCount ? ring : 0;
    }

private:
    using Targets = std::vector<Ref<MaterialHolder>>;

    static KeyCurve DefaultCurve();
    static constexpr float free = -1;  // the x of a point that is none

    std::int32_t count = maxCount;
    std::array<Vector4, maxCount> points;
    std::array<float, maxCount> pointValues{}, ages{};
    std::int32_t next = 0;
    std::optional<Targets> targets{std::in_place};
};
using CurveUtil = ScreenEffectParams;

}  // namespace mirelane
