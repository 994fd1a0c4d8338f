/*
 * Finds the program's folders and reads and writes files in one go. The reads build on each other:
 * `ReadText` checks what `Read` returns, and that gets its size from `Length`, which needs
 * `Exists`. The failures found here are thrown as `Error` with the path in front.
 */
#include "engine/assets/files.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "engine/app/application.h"
#include "engine/base/errors.h"
#include "engine/base/paths.h"
#include "engine/base/utf8.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

[[noreturn]] void Fail(std::string_view path, std::string_view what) {
    throw Error(std::string(path) + ": " + std::string(what));
}

}  // namespace

std::string Files::ContentFolder() {
    // Goes up twice from the program itself: "/games/x/bin/game" leads to "/games/x/content",
    // whatever the current folder is.
    static const std::string folder =
        (fs::read_symlink("/proc/self/exe").parent_path().parent_path() / "content").string();
    return folder;
}

std::string Files::PlayerFolder() {
    const char* data = std::getenv("XDG_DATA_HOME");
    const char* home = std::getenv("HOME");
    // A variable that is set but empty counts as not set. With only HOME as "/home/ann", the base
    // is "/home/ann/.local/share".
    const std::string base = data && *data ? data : JoinPath(home ? home : ".", ".local/share");
    const std::string folder = JoinPath(base, application.productName);
    // Does nothing if the folder is there already. The product's name has to be known before the
    // first call.
    fs::create_directories(folder);
    return folder;
}

std::string Files::CurrentFolder() { return fs::current_path().string(); }

bool Files::Exists(std::string_view path) {
    // With an error code given, the check doesn't throw: a path that can't be looked at counts as
    // missing.
    std::error_code ignored;
    return !path.empty() && !path.ends_with('/') && !path.ends_with('\\') &&
           fs::is_regular_file(path, ignored);
}

std::int64_t Files::Length(std::string_view path) {
    if (!Exists(path)) Fail(path, "there is no such file");
    return static_cast<std::int64_t>(fs::file_size(path));
}

std::vector<std::uint8_t> Files::Read(std::string_view path) {
    return Read(path, 0, static_cast<std::size_t>(Length(path)));
}

std::vector<std::uint8_t> Files::Read(std::string_view path, std::int64_t offset, std::size_t size) {
    if (offset < 0) Fail(path, "nothing lies before the file's start");
    std::ifstream file(std::string(path), std::ios::binary);
    // On Linux, opening a folder as a stream can succeed, so `Exists` is asked as well.
    if (!file || !Exists(path)) Fail(path, "the file can't be opened");
    std::vector<std::uint8_t> bytes(size);
    file.seekg(offset);
    file.read(reinterpret_cast<char*>(bytes.data()), static_cast<std::streamsize>(size));
    if (file.bad()) Fail(path, "the file can't be read");
    return bytes;
}

std::string Files::ReadText(std::string_view path) {
    constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";
    const auto bytes = Read(path);
    std::string text(bytes.begin(), bytes.end());
    // Broken UTF-8 doesn't survive being decoded and encoded again, so any difference gives it
    // away.
    if (ToUtf8(CodePoints(text)) != text) Fail(path, "expected text in UTF-8");
    if (text.starts_with(byteOrderMark)) text.erase(0, byteOrderMark.size());
    return text;
}

void Files::Write(std::string_view path, std::span<const std::uint8_t> bytes) {
    // The old contents are gone from here on, even if the writing fails.
    std::ofstream file(std::string(path), std::ios::binary | std::ios::trunc);
    if (!file) Fail(path, "the file can't be created");
    file.write(reinterpret_cast<const char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
    // Small writes may still sit in the buffer; only flushing shows that, say, the disk is full.
    if (!file.flush()) Fail(path, "the file can't be written");
}

}  // namespace engine
