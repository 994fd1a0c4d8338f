/*
 * Unpacks and packs zip archives in memory with libzip. Both readers only prepare a way to open
 * their source and leave the rest to ReadEntries, which checks sizes before it allocates and
 * contents before it hands them out. The writer lets libzip write into a growing buffer, closes
 * the archive and then reads the buffer back. Much of the care goes into ownership, since libzip
 * takes over a source only when the call that receives it succeeds.
 */
#include "engine/assets/zip.h"

#include <zip.h>

#include <algorithm>
#include <functional>
#include <memory>
#include <utility>

#include "engine/assets/files.h"
#include "engine/base/errors.h"

namespace engine {
namespace {

// A packed byte gives at most 1032 plain ones, so a size beyond that is a lie that must not cost memory.
constexpr std::uint64_t mostPerByte = 1032;

// Frees the archive without writing anything, which suits one that was only read or whose writing
// failed.
struct DropArchive {
    void operator()(zip_t* archive) const { zip_discard(archive); }
};
struct CloseFile {
    void operator()(zip_file_t* file) const { zip_fclose(file); }
};

std::string TextOf(zip_error_t& error) {
    // Copied first, because the text belongs to the error that the next line clears.
    std::string text = zip_error_strerror(&error);
    zip_error_fini(&error);
    return text;
}

/// `open` gives the source, which is `size` bytes long.
std::vector<ZipEntry> ReadEntries(auto open, std::uint64_t size, std::string_view source,
                                  std::atomic<float>* progress) {
    // Gives "source/entry: what", or "source: what" where no entry is to blame.
    const auto fail = [&](std::string_view entry, std::string_view what) {
        throw FormatError(std::string(source) + (entry.empty() ? "" : "/") + std::string(entry) + ": " +
                          std::string(what));
    };

    zip_error_t error;
    zip_error_init(&error);
    zip_source_t* bytes = open(&error);
    const std::unique_ptr<zip_t, DropArchive> archive(
        bytes ? zip_open_from_source(bytes, ZIP_RDONLY | ZIP_CHECKCONS, &error) : nullptr);
    if (!archive) {
        // A failed open leaves the source with us, and fail throws, so it has to be freed before
        // that.
        zip_source_free(bytes);
        fail("", "this is no zip file: " + TextOf(error));
    }

    std::vector<ZipEntry> entries;
    const auto count = static_cast<zip_uint64_t>(zip_get_num_entries(archive.get(), 0));
    for (zip_uint64_t i = 0; i < count; ++i) {
        zip_stat_t about;
        if (zip_stat_index(archive.get(), i, 0, &about) != 0) fail("", zip_strerror(archive.get()));
        const std::string name = about.name;
        if (name.ends_with('/')) continue;  // a folder
        // The first test also keeps the product in the second one small. With 10 packed bytes, a
        // claim of 10320 plain ones passes and 10321 fails, before the vector below is made.
        if (about.comp_size > size || about.size > about.comp_size * mostPerByte)
            fail(name, "the file is larger than it can be");

        const std::unique_ptr<zip_file_t, CloseFile> file(zip_fopen_index(archive.get(), i, 0));
        if (!file) fail(name, zip_strerror(archive.get()));
        std::vector<std::uint8_t> content(about.size);
        const zip_int64_t read = zip_fread(file.get(), content.data(), content.size());
        // Only the read behind the last byte tests the checksum.
        char behind;
        if (read != static_cast<zip_int64_t>(content.size()) || zip_fread(file.get(), &behind, 1) != 0)
            fail(name, "the file is damaged");
        entries.push_back({name, std::move(content)});
        if (progress) progress->store(static_cast<float>(i + 1) / static_cast<float>(count));
    }
    return entries;
}

}  // namespace

std::vector<ZipEntry> ReadZip(std::span<const std::uint8_t> zip, std::string_view source,
                              std::atomic<float>* progress) {
    // Binds all arguments but the error, which ReadEntries adds. The 0 tells libzip not to free
    // the bytes; they remain the caller's.
    const auto open = std::bind_front(zip_source_buffer_create, zip.data(), zip.size(), 0);
    return ReadEntries(open, zip.size(), source, progress);
}

std::vector<ZipEntry> ReadZipFile(const std::string& path, std::string_view source,
                                  std::atomic<float>* progress) {
    // Start 0 and length 0 stand for the whole file.
    const auto open = std::bind_front(zip_source_file_create, path.c_str(), 0, 0);
    return ReadEntries(open, static_cast<std::uint64_t>(Files::Length(path)), source, progress);
}

std::vector<std::uint8_t> WriteZip(std::span<const ZipEntry> entries) {
    zip_error_t error;
    zip_error_init(&error);
    zip_source_t* target = zip_source_buffer_create(nullptr, 0, 0, &error);
    if (!target) throw Error("a zip file can't be made: " + TextOf(error));
    const std::unique_ptr<zip_source_t, void (*)(zip_source_t*)> held(target, zip_source_free);
    // A second reference: the archive uses up one when it closes, and `held` keeps the other, so
    // that the buffer can still be read at the end.
    zip_source_keep(target);
    std::unique_ptr<zip_t, DropArchive> archive(zip_open_from_source(target, ZIP_TRUNCATE, &error));
    if (!archive) throw Error("a zip file can't be made: " + TextOf(error));

    const auto need = [&](bool worked) {
        if (!worked) throw Error(std::string("a zip file can't be made: ") + zip_strerror(archive.get()));
    };
    for (const ZipEntry& entry : entries) {
        // Makes no copy: the entry's bytes have to stay in place until zip_close has read them.
        zip_source_t* content = zip_source_buffer(archive.get(), entry.bytes.data(), entry.bytes.size(), 0);
        need(content);
        const zip_int64_t index = zip_file_add(archive.get(), entry.name.c_str(), content, ZIP_FL_ENC_UTF_8);
        // Once added, the content belongs to the archive; only after a failure is it still ours to
        // free.
        if (index < 0) zip_source_free(content);
        need(index >= 0);
        const auto at = static_cast<zip_uint64_t>(index);
        // Unpacking these gains little, and a font's would hold up the start of the game.
        constexpr std::string_view keptPlain[] = {".png", ".jpg", ".ogg", ".webm", ".ttc", ".otf"};
        if (std::ranges::any_of(keptPlain, [&](auto extension) { return entry.name.ends_with(extension); }))
            need(zip_set_file_compression(archive.get(), at, ZIP_CM_STORE, 0) == 0);
        // The format counts years from 1980, so this is 1 January 1980, packed as 0 << 9 | 1 << 5
        // | 1 = 33. A fixed date keeps the time of packing out of the result.
        constexpr zip_uint16_t january = 1, year1980 = 0;
        zip_file_set_dostime(archive.get(), at, 0, year1980 << 9 | january << 5 | 1, 0);
    }
    // Packing happens here, not in the loop. Success frees the archive, so the pointer must let go
    // of it, or it would be freed twice; after a failure DropArchive still has to do it.
    need(zip_close(archive.get()) == 0);
    archive.release();

    std::vector<std::uint8_t> bytes;
    if (zip_source_open(target) != 0) throw Error("a zip file can't be read back");
    // The position at the end is the size; then back to the start to read it all.
    zip_source_seek(target, 0, SEEK_END);
    bytes.resize(static_cast<std::size_t>(zip_source_tell(target)));
    zip_source_seek(target, 0, SEEK_SET);
    zip_source_read(target, bytes.data(), bytes.size());
    zip_source_close(target);
    return bytes;
}

}  // namespace engine
