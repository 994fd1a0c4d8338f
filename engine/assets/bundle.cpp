/*
 * Keeps the files of open bundles and makes assets of them on demand. The constructor matches each
 * file with the registered kinds and adds the bundle to the list of open ones; a search then picks
 * an entry by name and type, and `Make` runs its function once and keeps the result. Kinds have to
 * be registered before a bundle is constructed, as it looks at them only then. Both lists are
 * shared by the whole program and have no lock.
 */
#include "engine/assets/bundle.h"

#include <deque>

#include "engine/base/errors.h"
#include "engine/base/log.h"
#include "engine/base/text.h"

namespace engine {
namespace {

// Static inside the function, so that it exists as soon as the first source registers its kinds,
// whatever order the sources start in.
std::deque<AssetKind>& Kinds() {  // a deque, so that those in use stay in place
    static std::deque<AssetKind> kinds;
    return kinds;
}

// In the order of opening, which makes the oldest come first in searches. The pointers own
// nothing; the destructor takes them out.
std::vector<Bundle*>& OpenBundles() {
    static std::vector<Bundle*> bundles;
    return bundles;
}

// Without a slash, `npos + 1` wraps to 0 and the whole path is the name.
std::string_view FileName(std::string_view path) { return path.substr(path.find_last_of("/\\") + 1); }

// Cuts at the last dot only: "a/b.tar.gz" gives "b.tar". A name without a dot stays whole.
std::string_view Stem(std::string_view path) {
    const std::string_view name = FileName(path);
    return name.substr(0, name.rfind('.'));
}

}  // namespace

RegisteredAssets::RegisteredAssets(std::initializer_list<AssetKind> kinds) {
    Kinds().insert(Kinds().end(), kinds);
}

Bundle::Bundle(std::string_view fileName, std::vector<ZipEntry> files) {
    name = Stem(fileName);
    entries.reserve(files.size());
    for (ZipEntry& file : files) {
        const std::string_view stem = Stem(file.name);
        // "Icons/Star.PNG" has the stem "Star" and the extension ".png", and is found as "star".
        const std::string extension = Lower(FileName(file.name).substr(stem.size()));
        Entry entry{
            {std::string(stem), std::string(fileName) + "/" + file.name, std::move(file.bytes), *this}, {}};
        for (const AssetKind& kind : Kinds())
            if (kind.extension == extension) entry.kinds.push_back({&kind});
        // Entries without a kind are never kept; `KindOf` relies on that when it takes the front
        // one.
        if (entry.kinds.empty()) {
            Log::Warning(entry.file.place + ": nothing is known of such files");
            continue;
        }
        byName.emplace(Lower(stem), entries.size());
        entries.push_back(std::move(entry));
    }
    OpenBundles().push_back(this);
}

Ref<Bundle> Bundle::Open(const std::string& path) {
    const std::string_view fileName = FileName(path);
    return new Bundle(fileName, ReadZipFile(path, fileName));
}

Ref<Bundle> Bundle::FindOpen(std::string_view name) {
    for (Bundle* bundle : OpenBundles())
        if (bundle->name == name && !bundle->IsDoomed()) return bundle;
    return nullptr;
}

Bundle::~Bundle() {
    std::erase(OpenBundles(), this);
    for (const Entry& entry : entries)
        for (const Made& made : entry.kinds) Destroy(made.asset);
}

// Unlike the destructor, this uses `DestroyNow`. The bundle itself comes last, and no member may
// be touched after that.
void Bundle::Unload() {
    for (const Entry& entry : entries)
        for (const Made& made : entry.kinds) DestroyNow(made.asset.Get());
    DestroyNow(this);
}

Bundle::Made* Bundle::KindOf(Entry& entry, const std::type_info& type) {
    if (type == typeid(Object)) return &entry.kinds.front();
    for (Made& made : entry.kinds)
        if (*made.kind->type == type) return &made;
    return nullptr;
}

Object* Bundle::Make(Entry& entry, Made& made) {
    // Met when making an asset leads back to itself, as with two prefabs that name each other.
    if (made.step == Made::Step::Making) throw FormatError(entry.file.place + ": this needs itself");
    if (made.step == Made::Step::Open) {
        made.step = Made::Step::Making;
        Guard(this, [&] { made.asset = made.kind->make(entry.file); });
        // Also after a failure, which leaves the asset null. It isn't tried again, as the bytes
        // may be gone.
        made.step = Made::Step::Done;
    }
    return made.asset.Get();
}

Object* Bundle::Find(std::string_view assetName, const std::type_info& type) {
    // Files may share a name: with "hero.png" as entry 3 and "hero.json" as entry 7, a `Texture`
    // is found at 3 and a `GameObject` at 7.
    const auto [first, last] = byName.equal_range(Lower(assetName));
    std::size_t found = entries.size();  // the first in the file, which the table doesn't know
    for (auto at = first; at != last; ++at)
        if (at->second < found && KindOf(entries[at->second], type)) found = at->second;
    return found < entries.size() ? Make(entries[found], *KindOf(entries[found], type)) : nullptr;
}

// An asset that failed in one bundle doesn't end the search; a later bundle may still have it.
Object* Bundle::FindInAll(std::string_view assetName, const std::type_info& type) {
    const auto bundles = OpenBundles();  // an asset of one may open another
    for (Bundle* bundle : bundles)
        if (!bundle->IsDoomed())
            if (Object* found = bundle->Find(assetName, type)) return found;
    return nullptr;
}

// Makes whatever hasn't been made yet, and leaves out what failed.
std::vector<Object*> Bundle::FindAll(const std::type_info& type) {
    std::vector<Object*> all;
    for (Entry& entry : entries)
        if (Made* made = KindOf(entry, type))
            if (Object* asset = Make(entry, *made)) all.push_back(asset);
    return all;
}

}  // namespace engine
