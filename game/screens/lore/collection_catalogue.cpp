#include "game/screens/lore/collection_catalogue.h"

#include "game/platform/system_manager.h"

namespace mirelane {
namespace {

constexpr int unreadMark = 0, readMark = 1;

struct IdRun {
    std::size_t group;
    int first, last;
    bool hasPictures = false;
};
/// In the order of the lists. The ids are in players' system data, so they never change. Those of later
/// entries begin at 400: from 252 on lie the marks of later scenes.
constexpr IdRun idRuns[] = {
    {0, 64, 83},                                                       // lantern-keeping
    {1, 84, 108},                                                      // the lake's places
    {2, 246, 251, true},                                               // the six who are away
    {3, 197, 214},                                                     // birds
    {4, 215, 245},                                                     // the lantern month
    {5, 109, 110},       {5, 196, 196}, {5, 111, 119}, {5, 121, 126},  // in the water
    {6, 127, 148},                                                     // boats and knots
    {7, 149, 159},                                                     // those at home
    {8, 160, 181},                                                     // Teo's letters
    {9, 182, 195},                                                     // winds
};

std::vector<CollectionCatalogue::Group> BuildCatalogue() {
    std::vector<CollectionCatalogue::Group> groups;
    for (const IdRun& run : idRuns) {
        groups.resize(run.group + 1);
        for (int id = run.first; id <= run.last; ++id) {
            const std::string key = "lore." + std::to_string(id);
            groups.back().push_back(
                {key, key, key + ".text", id, run.hasPictures ? id - run.first : CatalogueEntry::noPicture});
        }
    }
    return groups;
}

}  // namespace

const std::vector<CollectionCatalogue::Group>& CollectionCatalogue::Groups() {
    static const std::vector<Group> groups = BuildCatalogue();
    return groups;
}

bool CatalogueEntry::IsRead() const {
    const VariableTable* variables = SystemManager::GetVariableTable();
    return variables && variables->GetInt(id) == readMark;
}

bool CatalogueEntry::MarkRead() const {
    VariableTable* variables = SystemManager::GetVariableTable();
    if (!variables) return true;
    if (variables->GetInt(id) != unreadMark) return false;
    variables->SetInt(id, readMark);
    return true;
}

}  // namespace mirelane
