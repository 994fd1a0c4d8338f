/*
 * Unzips on a worker, then makes the bundle on the thread that asks for the result. All copies of
 * a request share one `Work`. The worker fills in entries or an error and sets `done` last; until
 * then, others may read only the progress and the name.
 */
#include <utility>

#include "engine/assets/bundle.h"
#include "engine/base/errors.h"
#include "engine/base/log.h"
#include "engine/tasks/workers.h"

namespace engine {

struct BundleRequest::Work {
    std::string path, name;
    std::vector<std::uint8_t> bytes;
    bool isFile = false;

    std::vector<ZipEntry> entries;
    std::exception_ptr error;
    std::atomic<float> progress = 0;
    std::atomic<bool> done = false;

    // The bundle is made when its taker first asks, as objects belong to the main thread.
    bool isTaken = false;
    // Kept here so that each call of `Result`, on any copy of the request, gives the same bundle.
    Ref<Bundle> bundle;
};

BundleRequest::BundleRequest(std::shared_ptr<Work> newWork) : work(std::move(newWork)) {
    // The task holds its own share of the work, which therefore outlives a request that is dropped
    // early.
    Workers::Add([work = work] {
        try {
            work->entries = work->isFile
                                ? ReadZipFile(work->path, work->name, &work->progress)
                                : ReadZip(std::exchange(work->bytes, {}), work->name, &work->progress);
        } catch (...) {
            // An exception can't leave the worker, so it waits here for `Result`.
            work->error = std::current_exception();
        }
        // Pairs with the acquire in `IsDone`: whoever sees true also sees the entries or the
        // error.
        work->done.store(true, std::memory_order_release);
    });
}

BundleRequest BundleRequest::File(std::string path) {
    const auto work = std::make_shared<Work>();
    work->isFile = true;
    // Has to come before the path is moved away.
    work->name = path.substr(path.find_last_of("/\\") + 1);
    work->path = std::move(path);
    return BundleRequest(work);
}

BundleRequest BundleRequest::Bytes(std::vector<std::uint8_t> bytes, std::string name) {
    const auto work = std::make_shared<Work>();
    work->bytes = std::move(bytes);
    work->name = std::move(name);
    return BundleRequest(work);
}

bool BundleRequest::IsDone() const { return work->done.load(std::memory_order_acquire); }
// After a failure it stays where the reading stopped.
float BundleRequest::Progress() const { return IsDone() && !work->error ? 1 : work->progress.load(); }

Ref<Bundle> BundleRequest::Result() const {
    if (!IsDone()) throw StateError(work->name + ": the bundle is still being opened");
    // Thrown again at each call, whereas the error of bytes is logged only at the first.
    if (work->error && work->isFile) std::rethrow_exception(work->error);
    if (!std::exchange(work->isTaken, true)) {
        if (work->error)
            Log::Error(MessageOf(work->error));
        else
            work->bundle = new Bundle(work->name, std::move(work->entries));
    }
    return work->bundle;
}

}  // namespace engine
