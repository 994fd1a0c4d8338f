#pragma once

#include <span>
#include <unordered_map>

#include "engine/interface/graphic.h"

namespace engine {

class Camera;
class Canvas;
class RectMask;

/// What the canvases show, from back to front: for drawing, and backwards for finding what lies under a
/// pointer. It is made anew only after an object came, went or changed its place among the others.
class DisplayList {
public:
    struct Entry {
        Graphic* graphic;
        const Canvas* canvas;
        int clip;  // index of the innermost mask around it, or -1
    };
    static std::span<const Entry> Entries();
    /// What each mask leaves to be seen, with those around it, at this moment.
    static std::vector<Rect> Clips();

    static void Draw(const Camera& camera);

    static void Join(Graphic& graphic);
    static void Leave(Graphic& graphic);
    static void Join(Canvas& canvas);
    static void Leave(Canvas& canvas);
    static void Join(RectMask& mask);
    static void Leave(RectMask& mask);

private:
    struct Clip {
        const RectMask* mask;
        int around;  // index of the next mask outwards, or -1
    };
    struct Parts {
        Graphic* graphic = nullptr;
        RectMask* mask = nullptr;
    };

    static void Collect(const Transform& at, const Canvas& canvas, int clip);
    static void Forget(const Transform* at);

    static std::vector<Canvas*> canvases;
    static std::unordered_map<const Transform*, Parts> parts;
    static std::vector<Entry> entries;
    static std::vector<Clip> clips;
    static std::optional<std::uint32_t> madeAt;  // the order number then; none when it must be made anew
};

}  // namespace engine
