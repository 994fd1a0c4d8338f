/*
 * Keeps a flat list of the graphics below the canvases, from back to front, and draws from it what
 * belongs to a camera. Joining and leaving empty the stamp madeAt; Entries walks the trees again
 * when the stamp differs from the transforms' order number. The clip indices in the entries belong
 * to the same walk, so Clips is asked after Entries.
 */
#include "engine/interface/display_list.h"

#include <algorithm>

#include "engine/base/errors.h"
#include "engine/base/log.h"
#include "engine/interface/canvas.h"

namespace engine {
namespace {

// The size comes out negative when the two don't meet: 0 to 10 and 20 to 30 give a start of 20 and
// a width of -10. Draw passes over such an area.
Rect Intersection(const Rect& a, const Rect& b) {
    const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::min(a.XMax(), b.XMax()) - x, std::min(a.YMax(), b.YMax()) - y};
}

}  // namespace

std::vector<Canvas*> DisplayList::canvases;
std::unordered_map<const Transform*, DisplayList::Parts> DisplayList::parts;
std::vector<DisplayList::Entry> DisplayList::entries;
std::vector<DisplayList::Clip> DisplayList::clips;
std::optional<std::uint32_t> DisplayList::madeAt;

void DisplayList::Join(Graphic& graphic) {
    Graphic*& place = parts[graphic.transform].graphic;
    if (place) throw StateError(graphic.ToText() + ": the object shows a " + std::string(place->ClassName()));
    place = &graphic;
    madeAt.reset();
}

void DisplayList::Leave(Graphic& graphic) {
    Graphic*& place = parts[graphic.transform].graphic;
    // Only the graphic that holds the place gives it up; one that Join refused can't clear it for
    // the other.
    if (place == &graphic) place = nullptr;
    Forget(graphic.transform);
}

void DisplayList::Join(RectMask& mask) {
    parts[mask.transform].mask = &mask;
    madeAt.reset();
}

void DisplayList::Leave(RectMask& mask) {
    parts[mask.transform].mask = nullptr;
    Forget(mask.transform);
}

// Both callers have just looked the object up with the operator that adds what is absent, so the
// search here always finds it.
void DisplayList::Forget(const Transform* at) {
    const auto found = parts.find(at);
    if (!found->second.graphic && !found->second.mask) parts.erase(found);
    madeAt.reset();
}

void DisplayList::Join(Canvas& canvas) {
    canvases.push_back(&canvas);
    madeAt.reset();
}

void DisplayList::Leave(Canvas& canvas) {
    std::erase(canvases, &canvas);
    madeAt.reset();
}

std::span<const DisplayList::Entry> DisplayList::Entries() {
    if (madeAt != Transform::OrderNumber()) {
        madeAt = Transform::OrderNumber();
        entries.clear();
        clips.clear();
        std::ranges::stable_sort(canvases, {}, &Canvas::order);
        for (const Canvas* canvas : canvases) {
            const Transform* above = canvas->transform->Parent();
            // The walk from an outer canvas also reaches the ones inside it; starting from those
            // too would list their graphics twice.
            if (!above || !above->FindAbove<Canvas>()) Collect(*canvas->transform, *canvas, -1);
        }
    }
    return entries;
}

void DisplayList::Collect(const Transform& at, const Canvas& canvas, int clip) {
    if (const auto found = parts.find(&at); found != parts.end()) {
        const auto [graphic, mask] = found->second;
        // Comes before the mask of the same object, which therefore cuts what lies below it but
        // not the graphic beside it.
        if (graphic) entries.push_back({graphic, &canvas, clip});
        if (mask) {
            clips.push_back({mask, clip});
            clip = static_cast<int>(clips.size()) - 1;
        }
    }
    for (const Transform* child : at.Children()) Collect(*child, canvas, clip);
}

std::vector<Rect> DisplayList::Clips() {
    std::vector<Rect> areas;
    for (const Clip& clip : clips) {
        Rect area = clip.mask->Area();
        // Collect puts outer masks in first, so the area around this one is already worked out and
        // cut by those further out.
        if (clip.around >= 0) area = Intersection(area, areas[static_cast<std::size_t>(clip.around)]);
        areas.push_back(area);
    }
    return areas;
}

void DisplayList::Draw(const Camera& camera) {
    const auto shown = Entries();
    const std::vector<Rect> areas = Clips();
    for (const Entry& entry : shown) {
        const bool isIts = entry.canvas->mode == Canvas::Mode::Camera ? entry.canvas->camera == Ref(&camera)
                                                                      : !camera.target;
        if (!isIts) continue;
        std::optional<Rect> clip;
        if (entry.clip >= 0) clip = areas[static_cast<std::size_t>(entry.clip)];
        if (clip && (clip->width <= 0 || clip->height <= 0)) continue;
        Guard(entry.graphic, [&] { entry.graphic->Render(clip); });
    }
}

}  // namespace engine
