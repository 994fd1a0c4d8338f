/*
 * Loads an SVG file with librsvg and paints it with cairo into the bytes of a PNG file. Both ways
 * to a picture go through Paint, which prepares the surface and the pen and then calls back for
 * the drawing itself. Draw adds one group or everything to the same pen, so what is drawn later
 * covers what came before. Whatever fails ends in a FormatError with the file's name.
 */
#include "tools/build_content/drawing.h"

#include <librsvg/rsvg.h>
#include <cmath>

#include "engine/base/errors.h"

namespace {

/// What the drawing library says when something fails.
class Complaint {
public:
    // The error that the library fills in belongs to the caller. Clearing one that is still null
    // does nothing.
    ~Complaint() { g_clear_error(&error); }
    operator GError**() { return &error; }
    // The exception copies the message before the destructor frees it.
    [[noreturn]] void Raise(const std::string& about) const {
        throw engine::FormatError(about + ": " + (error ? error->message : "can't be drawn"));
    }

private:
    GError* error = nullptr;
};

std::string IdOf(const std::string& group) { return "#" + group; }

}  // namespace

Drawing::Drawing(const std::filesystem::path& file) : name(file.string()) {
    Complaint complaint;
    // The deleter runs for a null handle too, which g_clear_object accepts.
    handle.reset(rsvg_handle_new_from_file(name.c_str(), complaint),
                 [](RsvgHandle* h) { g_clear_object(&h); });
    if (!handle) complaint.Raise(name);
    double wide = 0, high = 0;
    if (!rsvg_handle_get_intrinsic_size_in_pixels(handle.get(), &wide, &high))
        throw engine::FormatError(name + ": the drawing needs a width and a height in pixels");
    width = static_cast<int>(std::lround(wide));
    height = static_cast<int>(std::lround(high));
}

bool Drawing::Has(const std::string& group) const {
    return rsvg_handle_has_sub(handle.get(), IdOf(group).c_str());
}

engine::Region Drawing::PlaceOf(const std::string& group) const {
    const RsvgRectangle page{0, 0, double(width), double(height)};
    RsvgRectangle ink;
    Complaint complaint;
    if (!rsvg_handle_get_geometry_for_layer(handle.get(), IdOf(group).c_str(), &page, &ink, nullptr,
                                            complaint))
        complaint.Raise(name);
    // Both edges are rounded outwards before the width is taken. From 10.8 with a width of 5.4 the
    // ink ends at 16.2, so the region is 10 to 17, 7 wide; rounding up the width alone would give
    // 6 and cut the edge.
    const int x = static_cast<int>(std::floor(ink.x)), y = static_cast<int>(std::floor(ink.y));
    return {x, y, static_cast<int>(std::ceil(ink.x + ink.width)) - x,
            static_cast<int>(std::ceil(ink.y + ink.height)) - y};
}

std::vector<std::uint8_t> Drawing::ToPng(const std::vector<std::string>& groups, engine::Region part) const {
    return Paint(part, 1, [&](Pen* pen) {
        if (groups.empty()) Draw(pen);
        for (const std::string& group : groups) Draw(pen, group);
    });
}

std::vector<std::uint8_t> Drawing::ToScaledPng(engine::Region part, double scale, double eyeHeight) const {
    return Paint(part, scale, [&](Pen* pen) {
        // At full height the drawing needs no group `eyes`.
        if (eyeHeight >= 1) return Draw(pen);
        const Drawing face(name), eyes(name);  // a style stays with its drawing
        face.SetStyle("#eyes { display: none }");
        face.Draw(pen);
        eyes.SetStyle("g { filter: none }");  // what outlines the figure would outline them
        const engine::Region place = eyes.PlaceOf("eyes");
        // Keeps the middle of the eyes in its place. With the middle at 100 and a height of 0.25
        // the shift is 75: 100 lands on 75 + 25 = 100, and 80 on 95.
        cairo_translate(pen, 0, (place.y + place.height / 2.0) * (1 - eyeHeight));
        cairo_scale(pen, 1, eyeHeight);
        eyes.Draw(pen, "eyes");
    });
}

void Drawing::SetStyle(const std::string& rules) const {
    Complaint complaint;
    if (!rsvg_handle_set_stylesheet(handle.get(), reinterpret_cast<const guint8*>(rules.data()), rules.size(),
                                    complaint))
        complaint.Raise(name);
}

void Drawing::Draw(Pen* pen, const std::string& group) const {
    const RsvgRectangle page{0, 0, double(width), double(height)};
    Complaint complaint;
    // A null name renders the whole drawing. The string from IdOf lives until the call is over.
    if (!rsvg_handle_render_layer(handle.get(), pen, group.empty() ? nullptr : IdOf(group).c_str(), &page,
                                  complaint))
        complaint.Raise(name);
}

std::vector<std::uint8_t> Drawing::Paint(engine::Region part, double scale,
                                         const std::function<void(Pen*)>& draw) const {
    const auto scaled = [scale](int pixels) { return static_cast<int>(std::lround(pixels * scale)); };
    const std::unique_ptr<cairo_surface_t, void (*)(cairo_surface_t*)> surface(
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, scaled(part.width), scaled(part.height)),
        cairo_surface_destroy);
    const std::unique_ptr<cairo_t, void (*)(cairo_t*)> pen(cairo_create(surface.get()), cairo_destroy);
    // The scale comes first, so that the shift counts in pixels of the drawing. At a scale of 0.5
    // and a part.x of 40, the point 40 lands on 0; the other way round it would land on -20.
    cairo_scale(pen.get(), scale, scale);
    cairo_translate(pen.get(), -part.x, -part.y);
    draw(pen.get());

    std::vector<std::uint8_t> file;
    // Cairo hands over the file in pieces, in order.
    const auto append = [](void* to, const unsigned char* bytes, unsigned count) {
        auto& all = *static_cast<std::vector<std::uint8_t>*>(to);
        all.insert(all.end(), bytes, bytes + count);
        return CAIRO_STATUS_SUCCESS;
    };
    // Cairo objects keep their error, so a surface that couldn't be created is noticed here as
    // well.
    if (const auto status = cairo_surface_write_to_png_stream(surface.get(), append, &file))
        throw engine::FormatError(name + ": " + cairo_status_to_string(status));
    return file;
}
