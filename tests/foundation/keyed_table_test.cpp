/*
 * Checks a table that finds values by key but lists them by the place they lie in. Removal frees a
 * place for a later addition, and a change to the entries makes a running walk throw at its next
 * step. The table must also stay usable while its values are being destroyed, since their
 * destructors may call back into it.
 */
#include "game/foundation/keyed_table.h"

#include <gmock/gmock.h>

#include "engine/scene/ref.h"

namespace mirelane {
namespace {

using testing::ElementsAre;

// The value of a key is the count before it was added, so "a", "b", "c" get 0, 1, 2.
KeyedTable<std::string, int> Filled(std::initializer_list<const char*> keys) {
    KeyedTable<std::string, int> table;
    for (const char* key : keys) table.TryAdd(key, table.Count());
    return table;
}

TEST(KeyedTable, AddsOnceAndReplaces) {
    auto table = Filled({"a"});
    EXPECT_FALSE(table.TryAdd("a", 5));
    EXPECT_EQ(table.Get("a"), 0);
    table.Set("a", 7);
    EXPECT_EQ(table.Get("a"), 7);
    EXPECT_FALSE(table.ContainsKey("A"));
    EXPECT_EQ(table.TryGetOrNull("b"), 0);
    EXPECT_EQ(table.Count(), 1);
    try {
        table.Get("b");
        FAIL();
    } catch (const KeyError& error) {
        EXPECT_STREQ(error.what(), "no entry \"b\"");
    }
}

TEST(KeyedTable, TheLastFreedPlaceIsFilledFirst) {
    auto table = Filled({"a", "b", "c"});
    table.RemoveIfPresent("a");
    table.RemoveIfPresent("c");
    table.Set("x", 0);
    table.Set("y", 0);
    table.Set("z", 0);
    // "a" freed place 0 and then "c" freed place 2. "x" takes 2, "y" takes 0, and "z" finds no gap
    // and goes to the end.
    EXPECT_THAT(table.KeysToArray(), ElementsAre("y", "b", "x", "z"));
    table.Clear();
    // Clear must forget the freed places too, or "p" and "q" would not lie in the order they came.
    table.Set("p", 0);
    table.Set("q", 0);
    EXPECT_THAT(table.KeysToArray(), ElementsAre("p", "q"));
}

TEST(KeyedTable, AChangeEndsTheWalkAtItsNextStep) {
    // The change comes at the second of two entries, so even the step that would end the walk has
    // to notice it. A refused TryAdd and the removal of an absent key change nothing and let the
    // walk finish; replacing a value does count as a change.
    const auto walk = [](auto change) {
        auto table = Filled({"a", "b"});
        int steps = 0;
        for ([[maybe_unused]] auto& entry : table)
            if (++steps == 2) change(table);
    };
    EXPECT_NO_THROW(walk([](auto& table) { table.TryAdd("a", 3), table.RemoveIfPresent("none"); }));
    EXPECT_THROW(walk([](auto& table) { table.Set("a", 0); }), StateError);
    EXPECT_THROW(walk([](auto& table) { table.TryAdd("c", 0); }), StateError);
    EXPECT_THROW(walk([](auto& table) { table.RemoveIfPresent("b"); }), StateError);
    EXPECT_THROW(walk([](auto& table) { table.Clear(); }), StateError);
}

TEST(KeyedTable, RemovesByTest) {
    const auto odd = [](int value) { return value % 2 == 1; };
    auto table = Filled({"a", "b", "c", "d", "e", "f"});
    // The values run from 0 to 5, so "b" with 1 is the first odd one. That leaves 3 and 5 for the
    // next removal, then "c" and "e" for the test on keys.
    table.RemoveFirstWhere(odd);
    EXPECT_THAT(table.KeysToArray(), ElementsAre("a", "c", "d", "e", "f"));
    EXPECT_THAT(table.FindValues(odd), ElementsAre(3, 5));
    EXPECT_EQ(table.RemoveValuesWhere(odd), 2);
    EXPECT_EQ(table.RemoveKeysWhere([](const std::string& key) { return key > "b"; }), 2);
    EXPECT_THAT(table.KeysToArray(), ElementsAre("a"));
}

// Values may take others out of their table when they go.
TEST(KeyedTable, AValueThatGoesMayUseTheTable) {
    struct Closing {
        std::function<void()> close;
        ~Closing() { close(); }
    };
    KeyedTable<int, std::unique_ptr<Closing>> table;
    // When value 1 goes it asks for 2 to be removed, whose value asks for 3, and so on. The
    // removal below must still answer 3, with no entry missed or counted twice.
    for (int i = 0; i < 4; ++i)
        table.Set(i, std::make_unique<Closing>([&table, i] { table.RemoveIfPresent(i + 1); }));
    EXPECT_EQ(table.RemoveKeysWhere([](int key) { return key >= 1; }), 3);
    EXPECT_EQ(table.Count(), 1);
    table.Clear();
    EXPECT_EQ(table.Count(), 0);
}

TEST(KeyedTable, RefusesANullKeyButNotADestroyedObject) {
    KeyedTable<Ref<Asset>, int> table;
    EXPECT_THROW(table.Set(nullptr, 1), ArgumentError);
    EXPECT_THROW(table.ContainsKey({}), ArgumentError);

    const Ref<Asset> first = new Asset, second = new Asset;
    table.Set(first, 1);
    table.Set(second, 2);
    // Both keys are destroyed so that a lookup which treats destroyed objects as one and the same
    // null would remove or find the wrong entry.
    DestroyNow(first.Get());
    DestroyNow(second.Get());
    table.RemoveIfPresent(second);
    EXPECT_EQ(table.Get(first), 1);
    EXPECT_EQ(table.Count(), 1);
}

TEST(KeyedTable, ACopyStandsAloneAndViewsFollowTheirTable) {
    auto first = std::make_unique<KeyedTable<std::string, int>>();
    first->Set("a", 1);
    auto copy = *first;
    first.reset();
    // The view is taken before "b" is added and still shows it: 1 from Get, then 1 + 2 from the
    // walk, makes 4.
    const auto values = copy.Values();
    copy.Set("b", 2);
    int sum = copy.Get("a");
    for (int value : values) sum += value;
    EXPECT_EQ(sum, 4);
}

}  // namespace
}  // namespace mirelane
