#pragma once

#include <functional>
#include <iterator>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <utility>
#include <vector>

#include "game/foundation/prelude.h"

namespace mirelane {

/// The game's map. A walk visits the entries in the order they came; a new entry takes the place of the one
/// removed last. References to entries stay valid until the entry goes.
///
///     for (auto& [key, value] : table) ...
///
/// A table must not change during its walk: the next step then raises a StateError. Walk ValuesToArray(),
/// which is a copy, or use one of the removing operations.
template <class Key, class Value>
class KeyedTable {
public:
    struct Entry {
        const Key key;
        Value value;
    };

private:
    static constexpr bool isText = std::is_same_v<Key, std::string>;
    using KeyView = std::conditional_t<isText, std::string_view, Key>;

    template <class Table, class Visited>
    class Walk {
    public:
        explicit Walk(Table& table) : table(&table), changes(table.changes) { SkipFree(); }

        Visited& operator*() const { return *table->places[place]; }
        Walk& operator++() {
            if (changes != table->changes) throw StateError("a table changed during its walk");
            ++place;
            SkipFree();
            return *this;
        }
        bool operator==(std::default_sentinel_t) const { return place == table->places.size(); }
        std::size_t Place() const { return place; }

    private:
        void SkipFree() {
            while (place < table->places.size() && !table->places[place]) ++place;
        }

        Table* table;
        std::size_t place = 0;
        std::uint64_t changes;
    };

    /// One field of every entry, as the table holds it at the time of the walk.
    template <auto field>
    struct View {
        struct Step {
            Walk<const KeyedTable, const Entry> walk;

            const auto& operator*() const { return (*walk).*field; }
            void operator++() { ++walk; }
            bool operator==(std::default_sentinel_t end) const { return walk == end; }
        };
        const KeyedTable& table;

        Step begin() const { return {table.begin()}; }
        std::default_sentinel_t end() const { return {}; }
    };

public:
    KeyedTable() = default;
    KeyedTable(KeyedTable&&) = default;
    KeyedTable& operator=(KeyedTable&&) = default;
    /// A copy is walked in the same order.
    KeyedTable(const KeyedTable& other) requires std::is_copy_constructible_v<Value> {
        for (const Entry& entry : other) Add(entry.key, entry.value);
    }
    KeyedTable& operator=(const KeyedTable& other) requires std::is_copy_constructible_v<Value> {
        return *this = KeyedTable(other);
    }

    int Count() const { return static_cast<int>(index.size()); }
    bool ContainsKey(const KeyView& key) const { return Find(key); }
    bool ContainsValue(const Value& value) const {
        for (const Entry& entry : *this)
            if (entry.value == value) return true;
        return false;
    }

    /// A missing key raises a KeyError.
    Value& Get(const KeyView& key) {
        if (Value* value = Find(key)) return *value;
        throw KeyError("no entry " + Name(key));
    }
    const Value& Get(const KeyView& key) const { return const_cast<KeyedTable*>(this)->Get(key); }
    /// The value itself, or null.
    Value* Find(const KeyView& key) {
        const auto found = index.find(Checked(key));
        return found == index.end() ? nullptr : &places[found->second]->value;
    }
    const Value* Find(const KeyView& key) const { return const_cast<KeyedTable*>(this)->Find(key); }
    /// A copy of the value; none, 0 or false for a missing key.
    Value TryGetOrNull(const KeyView& key) const {
        const Value* value = Find(key);
        return value ? *value : Value{};
    }

    /// Adds the entry or replaces its value.
    Value& Set(Key key, Value value) {
        ++changes;
        if (Value* present = Find(key)) return *present = std::move(value);
        return Add(std::move(key), std::move(value));
    }
    /// Adds the entry unless its key is there already; tells whether it did.
    bool TryAdd(Key key, Value value) {
        if (ContainsKey(key)) return false;
        ++changes;
        Add(std::move(key), std::move(value));
        return true;
    }
    void RemoveIfPresent(const KeyView& key) {
        if (const auto found = index.find(Checked(key)); found != index.end()) RemoveAt(found->second);
    }
    void Clear() {
        ++changes;
        index.clear();
        freed.clear();
        const auto gone = std::exchange(places, {});  // what the values do when they go finds an empty table
    }

    template <class Test>
    void RemoveFirstWhere(Test test) {
        for (Entry& entry : *this)
            if (test(entry.value)) return RemoveIfPresent(entry.key);
    }
    /// Asks for every key first, then removes; tells how many.
    template <class Test>
    int RemoveKeysWhere(Test test) {
        return RemoveWhere([&](const Entry& entry) { return test(entry.key); });
    }
    /// Asks for every value first, then removes; tells how many.
    template <class Test>
    int RemoveValuesWhere(Test test) {
        return RemoveWhere([&](Entry& entry) { return test(entry.value); });
    }

    template <class Test>
    std::vector<Value> FindValues(Test test) const {
        std::vector<Value> found;
        for (const Entry& entry : *this)
            if (test(entry.value)) found.push_back(entry.value);
        return found;
    }
    std::vector<Value> ValuesToArray() const {
        return FindValues([](const Value&) { return true; });
    }
    std::vector<Key> KeysToArray() const {
        std::vector<Key> keys;
        ForEachKey([&](const Key& key) { keys.push_back(key); });
        return keys;
    }
    auto Keys() const { return View<&Entry::key>{*this}; }
    auto Values() const { return View<&Entry::value>{*this}; }

    void ForEach(auto&& call) {
        for (auto& [key, value] : *this) call(key, value);
    }
    void ForEachKey(auto&& call) const {
        for (const Key& key : Keys()) call(key);
    }
    void ForEachValue(auto&& call) {
        for (Entry& entry : *this) call(entry.value);
    }

    auto begin() { return Walk<KeyedTable, Entry>(*this); }
    auto begin() const { return Walk<const KeyedTable, const Entry>(*this); }
    std::default_sentinel_t end() const { return {}; }

private:
    /// Refuses null. The handle of a destroyed object is still a key, to take its entry out by.
    static const KeyView& Checked(const KeyView& key) {
        if constexpr (!isText && requires { key == nullptr; })
            if (std::equal_to<Key>()(key, Key{})) throw ArgumentError("a table's key must not be null");
        return key;
    }
    static std::string Name(const KeyView& key) {
        if constexpr (isText) {
            return "\"" + std::string(key) + "\"";
        } else if constexpr (std::is_integral_v<Key> || std::is_enum_v<Key>) {
            return std::to_string(static_cast<std::int64_t>(key));
        } else {
            return "for this object";
        }
    }

    Value& Add(Key key, Value value) {
        std::unique_ptr<Entry> entry(new Entry{std::move(key), std::move(value)});
        const std::size_t place = freed.empty() ? places.size() : freed.back();
        if (freed.empty()) {
            places.emplace_back();
        } else {
            freed.pop_back();
        }
        index.emplace(entry->key, place);
        places[place] = std::move(entry);
        return places[place]->value;
    }
    void RemoveAt(std::size_t place) {
        ++changes;
        index.erase(places[place]->key);
        freed.push_back(place);
        const auto gone = std::move(places[place]);  // destroyed last, when the table is in order again
    }
    template <class Test>
    int RemoveWhere(Test test) {
        std::vector<std::size_t> found;
        for (auto walk = begin(); walk != end(); ++walk)
            if (test(*walk)) found.push_back(walk.Place());
        for (std::size_t place : found)
            if (place < places.size() && places[place]) RemoveAt(place);
        return static_cast<int>(found.size());
    }

    std::vector<std::unique_ptr<Entry>> places;
    std::vector<std::size_t> freed;
    std::unordered_map<KeyView, std::size_t> index;  // text keys are views of the entries' own
    std::uint64_t changes = 0;
};

}  // namespace mirelane
