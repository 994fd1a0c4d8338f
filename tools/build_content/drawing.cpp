#include "tools/build_content/drawing.h"

#include <librsvg/rsvg.h>
#include <cmath>

#include "engine/base/errors.h"

namespace {

/// What the drawing library says when something fails.
class Complaint {
public:
    ~Complaint() { g_clear_error(&error); }
    operator GError**() { return &error; }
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
    const int x = static_cast<int>(std::floor(ink.x)), y = static_cast<int>(std::floor(ink.y));
    return {x, y, static_cast<int>(std::ceil(ink.x + ink.width)) - x,
            static_cast<int>(std::ceil(ink.y + ink.height)) - y};
}

std::vector<std::uint8_t> Drawing::ToPng(const std::vector<std::string>& groups, engine::Region part) const {
    const std::unique_ptr<cairo_surface_t, void (*)(cairo_surface_t*)> surface(
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, part.width, part.height), cairo_surface_destroy);
    const std::unique_ptr<cairo_t, void (*)(cairo_t*)> pen(cairo_create(surface.get()), cairo_destroy);
    cairo_translate(pen.get(), -part.x, -part.y);

    const RsvgRectangle page{0, 0, double(width), double(height)};
    Complaint complaint;
    if (groups.empty() && !rsvg_handle_render_document(handle.get(), pen.get(), &page, complaint))
        complaint.Raise(name);
    for (const std::string& group : groups)
        if (!rsvg_handle_render_layer(handle.get(), pen.get(), IdOf(group).c_str(), &page, complaint))
            complaint.Raise(name);

    std::vector<std::uint8_t> file;
    const auto append = [](void* to, const unsigned char* bytes, unsigned count) {
        auto& all = *static_cast<std::vector<std::uint8_t>*>(to);
        all.insert(all.end(), bytes, bytes + count);
        return CAIRO_STATUS_SUCCESS;
    };
    if (const auto status = cairo_surface_write_to_png_stream(surface.get(), append, &file))
        throw engine::FormatError(name + ": " + cairo_status_to_string(status));
    return file;
}
