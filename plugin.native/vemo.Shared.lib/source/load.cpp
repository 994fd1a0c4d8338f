/*
 * Reads parts of files in the background for callers that name a slot by its number. A request
 * hands its destination and range to the slot's worker thread, which reads chunk by chunk while
 * the caller polls for the end. Requests are refused until a file is open, and a new request, a
 * cancel or a close ends the worker before anything it uses is changed.
 */
#include "vemo_load.h"

#include "vemo_exports.h"

namespace vemo {

bool vemo_Load::Request(std::uint8_t* destination, std::int64_t offset, std::int64_t size) {
    if (!file.IsOpen()) return false;
    // The old worker may not even have begun, and would then take the new request for its own.
    Cancel();
    request = {destination, std::max<std::int64_t>(offset, 0), size};

    const auto name = "load thread(" + std::to_string(number) + ")";
    const auto run = [](const vemo_ThreadCall& call) {
        static_cast<vemo_Load*>(call.argument)->Read(*call.self);
        // Ends the thread after this one run, so that the manager can clear it away.
        call.self->Exit(0);
    };
    // The worker reads nothing before Start, so busy is set here before Read can clear it; set any
    // later, it could overwrite the false of a quick worker.
    busy = thread.Create({.priority = 21, .entry = run, .argument = this, .name = name.c_str()});
    return thread.Start();
}

void vemo_Load::Read(const vemo_Thread& worker) {
    auto [target, position, rest] = request;
    while (rest > 0 && !worker.IsStopRequested()) {
        // One chunk at a time, so that a stop is noticed between two of them.
        const auto count = file.Read(target, position, std::min(rest, chunkSize));
        if (count <= 0) break;
        target += count;
        position += count;
        rest -= count;
    }
    // Reached after a stop, an error or the end of the file as well.
    busy = false;
}

void vemo_Load::Cancel() {
    thread.Destroy();
    busy = false;
}

void vemo_Load::Close() {
    Cancel();
    file.Close();
}

vemo_LoadMgr::vemo_LoadMgr() : vemo_Singleton(this) {
    slots.reserve(slotCount);
    for (int number = 0; number < slotCount; ++number) slots.Append(vemo_Make<vemo_Load>(number));
}

vemo_Load* vemo_LoadMgr::Slot(int number) {
    // Numbers past the end share the last slot.
    return number < 0 ? nullptr : slots[std::min(number, slotCount - 1)].get();
}

namespace {

vemo_Load* SlotOf(std::int32_t number) {
    auto* manager = vemo_LoadMgr::instance;
    return manager ? manager->Slot(number) : nullptr;
}

}  // namespace
}  // namespace vemo

using namespace vemo;

bool vemo_FileLoadOpen(std::int32_t slot, const char* path) {
    auto* load = SlotOf(slot);
    return load && load->Open(path);
}

bool vemo_FileLoadRequest(std::int32_t slot, std::uint8_t* destination, std::int32_t offset,
                          std::int32_t size) {
    auto* load = SlotOf(slot);
    return load && load->Request(destination, offset, size);
}

bool vemo_FileLoadIsFinish(std::int32_t slot) {
    auto* load = SlotOf(slot);
    // A slot that isn't there counts as finished, so that a polling caller doesn't wait for it.
    return !load || load->IsFinished();
}

void vemo_FileLoadCancel(std::int32_t slot) {
    if (auto* load = SlotOf(slot)) load->Cancel();
}

bool vemo_FileLoadClose(std::int32_t slot) {
    if (auto* load = SlotOf(slot)) load->Close();
    return true;
}
