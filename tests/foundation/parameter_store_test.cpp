/*
 * Checks a store of typed values by key: what it answers for other types and missing keys, its
 * saved bytes, and how reading replaces its content.
 */
#include "game/foundation/parameter_store.h"

#include <gmock/gmock.h>

#include "game/foundation/byte_stream.h"

namespace mirelane {
namespace {

using testing::ElementsAre;

TEST(ParameterStore, KeepsTheTypeOfAKey) {
    ParameterStore store;
    store.SetInt("speed", 5);
    store.SetFloat("speed", 2.5f);
    store.SetString("", "nowhere");
    EXPECT_EQ(store.GetInt("speed"), 5);
    // One entry holds an int and a float side by side, so setting one does not disturb the other.
    EXPECT_EQ(store.GetFloat("speed"), 2.5f);
    EXPECT_EQ(store.GetString("speed"), "");
    EXPECT_EQ(store.GetInt("volume"), 0);
    EXPECT_EQ(store.Entries().size(), 1u);
}

TEST(ParameterStore, SavedForm) {
    ParameterStore store;
    store.SetInt("a", 5);
    store.SetString("b", "x");
    ByteStreamWriter writer(100);
    writer.Value(store);
    // Behind the header stand the entry count and then key, type and value of each; the int has
    // type 0 and the string type 2.
    EXPECT_THAT(writer.Written().subspan(4),
                ElementsAre(2, 0, 0, 0, 'a', 0, 0, 0, 0, 0, 5, 0, 0, 0, 'b', 0, 2, 0, 0, 0, 'x', 0));
}

TEST(ParameterStore, TheLastEntryOfAKeyCounts) {
    ParameterStore store;
    for (int value : {1, 2}) store.AddEntry({"a", ParameterType::Int, value});
    store.AddEntry({"odd", static_cast<ParameterType>(9)});
    ByteStreamWriter writer(100);
    writer.Value(store);
    ByteStreamReader reader(writer.Written());
    ParameterStore read;
    read.SetInt("old", 1);
    reader.Value(read);
    EXPECT_EQ(read.Entries().size(), 3u);
    EXPECT_EQ(read.GetInt("a"), 2);
    EXPECT_EQ(read.GetInt("old"), 0);

    // Fifteen bytes are header 4, count 4, key 2, type 4 and one byte of the first value. The
    // failed read must leave the store as it was.
    ByteStreamReader damaged(writer.Written().first(15));
    EXPECT_THROW(damaged.Value(read), Error);
    EXPECT_EQ(read.GetInt("a"), 2);
}

}  // namespace
}  // namespace mirelane
