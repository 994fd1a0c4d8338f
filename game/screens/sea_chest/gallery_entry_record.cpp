/*
 * Builds the rows of the sketchbook from a compact list that gives each leaf its picture and its
 * set. The entry buttons refer to rows by index, with the cover at 0, so a leaf moved or inserted
 * here changes what the buttons open.
 */
#include "game/screens/sea_chest/gallery_entry_record.h"

#include <string_view>
#include <utility>

namespace mirelane {

std::vector<GalleryEntryRecord> BuildGalleryTable() {
    enum Set { lanterns = 1, lane, away, way, village, himself };
    constexpr float besideTheRibbon = 133;
    // clang-format off
    constexpr std::pair<std::string_view, Set> leaves[]{
        {"mira", village}, {"oda", village}, {"brann", village}, {"ilse", village},
        {"ansa", away}, {"lio", away}, {"runa", away}, {"edvin", away}, {"sefa", away}, {"noll", away},
        {"pim", village},
        {"lantern-0", lanterns}, {"lantern-1", lanterns}, {"lantern-2", lanterns}, {"lantern-3", lanterns},
        {"lantern-4", lanterns}, {"lantern-5", lanterns}, {"lantern-6", lanterns},
        {"heron", lane}, {"cat", lane}, {"moth", lane}, {"pike", lane},
        {"ferry", way}, {"teo", himself}, {"harbour", way}, {"letters", way}, {"plank", lane},
    };
    // clang-format on

    std::vector<GalleryEntryRecord> table{{0, "", 0, "cover", "ribbon-0"}};
    for (const auto& [name, set] : leaves) {
        // The set's number picks both pictures: "heron" is of set 2, so its row gets "weather-2"
        // and "ribbon-2".
        const std::string number = std::to_string(set);
        table.push_back({set, "weather-" + number, besideTheRibbon, std::string(name), "ribbon-" + number});
    }
    return table;
}

}  // namespace mirelane
