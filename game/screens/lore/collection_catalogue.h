#pragma once

#include <string>
#include <vector>

namespace mirelane {

/// One piece of the lane's lore.
struct CatalogueEntry {
    static constexpr int noPicture = -1;

    /// The keys of its texts: in a list, and on its card.
    std::string listKey, titleKey, bodyKey;
    /// The system variable that says whether it was read.
    int id = 0;
    int pictureIndex = noPicture;

    bool IsRead() const;
    /// False when its variable holds something already, which is left as it is.
    bool MarkRead() const;
};

namespace CollectionCatalogue {

using Group = std::vector<CatalogueEntry>;
/// The ten chapters. Nothing in them is ever locked.
const std::vector<Group>& Groups();

}  // namespace CollectionCatalogue

}  // namespace mirelane
