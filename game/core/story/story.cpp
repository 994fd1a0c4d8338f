/*
 * Shares a reader whose pointer also keeps its bytes alive, and reads parts at once unless they
 * bring their own asynchronous way.
 */
#include "game/core/story/story.h"

namespace mirelane {

SharedReader ReaderOf(Bytes bytes) {
    struct Kept {
        explicit Kept(Bytes kept) : bytes(std::move(kept)), reader(bytes) {}
        Bytes bytes;
        ByteStreamReader reader;
    };
    const auto kept = std::make_shared<Kept>(std::move(bytes));
    return {kept, &kept->reader};
}

Task<> IStoryPart::ReadStateAsync(SharedReader reader) {
    ReadState(*reader);
    co_return;
}

}  // namespace mirelane
