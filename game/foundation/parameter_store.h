#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "game/foundation/keyed_table.h"

namespace mirelane {

enum class ParameterType : std::int32_t { Int, Float, String };

/// One option of the player's.
struct ParameterEntry {
    std::string key;
    ParameterType type = ParameterType::Int;
    std::int32_t intValue = 0;
    float floatValue = 0;
    std::string stringValue{};

    static void Describe(auto& v) {
        v.Field("key", &ParameterEntry::key);
        v.Field("type", &ParameterEntry::type);
        v.Field("int", &ParameterEntry::intValue);
        v.Field("float", &ParameterEntry::floatValue);
        v.Field("string", &ParameterEntry::stringValue);
    }

    /// Only the value of the entry's own type is kept.
    template <class Stream>
    void Serialise(Stream& s) {
        s.Value(key, type);
        if (type == ParameterType::Int) s.Value(intValue);
        if (type == ParameterType::Float) s.Value(floatValue);
        if (type == ParameterType::String) s.Value(stringValue);
    }
};

/// The player's options by key. An unknown or empty key reads as 0 or an empty text.
class ParameterStore {
public:
    ParameterStore() = default;
    explicit ParameterStore(const std::vector<ParameterEntry>& entries) {
        for (const ParameterEntry& entry : entries) AddEntry(entry);
    }

    std::int32_t GetInt(std::string_view key) const { return Get(key, &ParameterEntry::intValue); }
    float GetFloat(std::string_view key) const { return Get(key, &ParameterEntry::floatValue); }
    std::string GetString(std::string_view key) const { return Get(key, &ParameterEntry::stringValue); }

    bool Contains(std::string_view key) const { return places.ContainsKey(key); }

    /// A key that is there keeps its type: a float set on an int parameter can be read, but is not saved.
    void SetInt(std::string_view key, std::int32_t value) {
        Set(key, ParameterType::Int, &ParameterEntry::intValue, value);
    }
    void SetFloat(std::string_view key, float value) {
        Set(key, ParameterType::Float, &ParameterEntry::floatValue, value);
    }
    void SetString(std::string_view key, std::string value) {
        Set(key, ParameterType::String, &ParameterEntry::stringValue, std::move(value));
    }

    /// From now on the key means this entry. An earlier one of that key stays in the list and in saves.
    void AddEntry(ParameterEntry entry) {
        places.Set(entry.key, entries.size());
        entries.push_back(std::move(entry));
    }
    const std::vector<ParameterEntry>& Entries() const { return entries; }
    std::vector<ParameterEntry> CopyEntries() const { return entries; }

    /// A form that cannot be read leaves the store as it was.
    template <class Stream>
    void Serialise(Stream& s) {
        if constexpr (Stream::reading) {
            std::vector<ParameterEntry> read;
            s.Value(read);
            *this = ParameterStore(read);
        } else {
            s.Value(entries);
        }
    }

private:
    template <class T>
    T Get(std::string_view key, T ParameterEntry::*value) const {
        const std::size_t* place = key.empty() ? nullptr : places.Find(key);
        return place ? entries[*place].*value : T{};
    }
    template <class T>
    void Set(std::string_view key, ParameterType type, T ParameterEntry::*field, T value) {
        if (key.empty()) return;
        if (!places.ContainsKey(key)) AddEntry({std::string(key), type});
        entries[places.Get(key)].*field = std::move(value);
    }

    std::vector<ParameterEntry> entries;
    KeyedTable<std::string, std::size_t> places;
};

}  // namespace mirelane
