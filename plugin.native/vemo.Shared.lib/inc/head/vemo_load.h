#pragma once

#include <atomic>

#include "vemo_New_inl.h"
#include "vemo_files.h"
#include "vemo_thread.h"

namespace vemo {

/// One slot of the loader: an open file and the worker that reads from it into the caller's memory.
class vemo_Load : public vemo_New {
public:
    explicit vemo_Load(int slotNumber) : number(slotNumber) {}

    /// A file that is already open stays.
    bool Open(const char* path) { return file.IsOpen() || file.Open(path); }
    /// Stops a read that still runs, then starts this one.
    bool Request(std::uint8_t* destination, std::int64_t offset, std::int64_t size);
    bool IsFinished() const { return !busy; }
    /// Returns once nothing writes to the destination any more.
    void Cancel();
    void Close();

private:
    static constexpr std::int64_t chunkSize = 0x20000;

    void Read(const vemo_Thread& worker);

    const int number;
    vemo_FsLoad file;
    struct {
        std::uint8_t* destination;
        std::int64_t offset, size;
    } request{};
    std::atomic<bool> busy = false;  // cleared by the worker after its last byte
    vemo_Thread thread;              // last, so that it ends before what it uses
};

class vemo_LoadMgr : public vemo_New, public vemo_Singleton<vemo_LoadMgr> {
public:
    static constexpr int slotCount = 31;

    vemo_LoadMgr();

    /// Numbers past the end mean the last slot; below 0 there is none.
    vemo_Load* Slot(int number);

private:
    vemo_traverse<std::unique_ptr<vemo_Load>> slots;
};

}  // namespace vemo
