#pragma once

#include <string>
#include <vector>

namespace mirelane {

/// One leaf of Teo's sketchbook. Its pictures go by their names in the archive; an empty name is none.
struct GalleryEntryRecord {
    /// Whose backgrounds pass behind it, counted from 1; 0 for none.
    int set = 0;
    /// The weather over the backgrounds.
    std::string overlayPicture;
    /// How far the leaf lies to the right.
    float pictureX = 0;
    std::string mainPicture;
    /// The ribbon that marks its part of the book.
    std::string setPicture;
};

/// The cover, and then the 27 leaves.
std::vector<GalleryEntryRecord> BuildGalleryTable();

}  // namespace mirelane
