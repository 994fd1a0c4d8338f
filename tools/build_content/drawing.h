#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/pictures/picture.h"

/// An SVG file, and the groups in it that can be drawn on their own.
class Drawing {
public:
    explicit Drawing(const std::filesystem::path& file);

    int Width() const { return width; }
    int Height() const { return height; }
    bool Has(const std::string& group) const;
    /// Whole pixels around all that the group draws, counted from the upper left corner.
    engine::Region PlaceOf(const std::string& group) const;

    /// A PNG file of the whole drawing, or of these groups, one over the other, or of a part of them.
    std::vector<std::uint8_t> ToPng(const std::vector<std::string>& groups = {}) const {
        return ToPng(groups, {0, 0, width, height});
    }
    std::vector<std::uint8_t> ToPng(const std::vector<std::string>& groups, engine::Region part) const;
    /// The same of a part at another size. Below an `eyeHeight` of 1 the group `eyes` is pressed that flat.
    std::vector<std::uint8_t> ToScaledPng(engine::Region part, double scale, double eyeHeight) const;

private:
    using Pen = struct _cairo;
    std::vector<std::uint8_t> Paint(engine::Region part, double scale,
                                    const std::function<void(Pen*)>& draw) const;
    /// All of it for an empty name.
    void Draw(Pen* pen, const std::string& group = {}) const;
    void SetStyle(const std::string& rules) const;

    std::string name;
    std::shared_ptr<struct _RsvgHandle> handle;
    int width = 0, height = 0;
};
