#pragma once

#include <cstdint>

// Everything the library offers, bound by name at run time. Texts are UTF-8 with a final zero. Callbacks run
// on the calling thread, before the call returns; what they are handed is theirs only until they return.

struct vemo_HostRegistry;

/// A file's last change in local time; the month and the day count from 1.
struct vemo_TimeRecord {
    std::int32_t year, month, day, hour, minute, second;
};

using vemo_DataCallback = void (*)(const std::uint8_t* bytes, std::int32_t size);
using vemo_ResultCallback = void (*)(std::int32_t code, std::int32_t size);
/// `writeTime` is the same instant as `time`, in seconds since the start of 1601 UTC.
using vemo_EntryCallback = void (*)(const char* path, const vemo_TimeRecord* time, std::int64_t writeTime);

extern "C" {

// For the player
void UnityPluginLoad(const vemo_HostRegistry* registry);
void UnityPluginUnload();

// The system, on the main thread
bool vemo_SystemCreate();
void vemo_SystemUpdate(float frameTime);
void vemo_SystemLateUpdate();
void vemo_SystemDestroy();

// Reading files in the background, on the main thread. There are 31 slots; a higher number means the last
// one. The destination belongs to the slot from the request until the slot is finished, cancelled or closed.
bool vemo_FileLoadOpen(std::int32_t slot, const char* path);
bool vemo_FileLoadRequest(std::int32_t slot, std::uint8_t* destination, std::int32_t offset,
                          std::int32_t size);
bool vemo_FileLoadIsFinish(std::int32_t slot);
void vemo_FileLoadCancel(std::int32_t slot);
bool vemo_FileLoadClose(std::int32_t slot);

// Save files. Each call ends in one result: 0 for success, 2 when the file can't be opened, 5 when reading,
// writing or deleting failed. A write replaces the file whole or leaves it as it was.
void vemo_SaveDataCallback(vemo_DataCallback data, vemo_ResultCallback result);
void vemo_SaveDataWrite(const char* path, const std::uint8_t* data, std::int32_t size);
void vemo_SaveDataRead(const char* path);
void vemo_SaveDataDelete(const char* path);
void vemo_SaveDataUnmount();
bool vemo_SetSaveDataThumbnail(std::int32_t index, const std::uint8_t* data, std::int32_t size,
                               std::int32_t width, std::int32_t height);

// A folder's entries with the given extension (with or without its dot, in any case), sorted by name
void vemo_DirectoryCallback(vemo_EntryCallback entry);
bool vemo_DirectoryOpen(const char* path, const char* extension);

// Accepted without effect on this platform
void vemo_ScreenShotEnable(bool enable);
void vemo_ScreenShotCopyright(const std::uint8_t* pixels, std::int32_t size, std::int32_t x, std::int32_t y,
                              std::int32_t width, std::int32_t height);
}
