/*
 * Serves the Parameters calls from the one ParameterService in the scene. Getters and setters go
 * through Store to the values in use, while the default calls search the separate defaults list
 * with FindDefault. ReadStore fills from that list the keys that a loaded store lacks.
 */
#include "game/foundation/parameters.h"

#include <algorithm>

namespace mirelane {
namespace {

const Registered<ParameterService> registeredParameterService;

// The field is read whatever the entry's type: an int asked of a Float default gives its intValue,
// which is 0 unless it was set.
template <class T>
T GetDefault(std::string_view key, T ParameterEntry::*value) {
    return With<ParameterService>(T{}, [&](ParameterService& service) {
        const ParameterEntry* entry = service.FindDefault(key);
        return entry ? entry->*value : T{};
    });
}

}  // namespace

void ParameterService::Describe(Description& d) { d.Field("defaults", &ParameterService::defaults); }

// The pointer leads into the vector, so it holds only until the defaults grow or are replaced.
ParameterEntry* ParameterService::FindDefault(std::string_view key) {
    if (key.empty()) return nullptr;
    const auto found = std::ranges::find(defaults, key, &ParameterEntry::key);
    return found == defaults.end() ? nullptr : &*found;
}

ParameterStore* Parameters::Store() {
    ParameterService* const service = ParameterService::Reach();
    return service ? &service->store : nullptr;
}

std::vector<ParameterEntry> Parameters::CopyStore() {
    return Store() ? Store()->CopyEntries() : std::vector<ParameterEntry>();
}

// Assigns in place, so a pointer got from Store stays good and sees the new entries.
void Parameters::SetStore(ParameterStore store) {
    if (Store()) *Store() = std::move(store);
}

void Parameters::WriteStore(ByteStreamWriter& writer) {
    if (auto* store = Store()) writer.Value(*store);
}
void Parameters::ReadStore(ByteStreamReader& reader) {
    With<ParameterService>([&](ParameterService& service) {
        reader.Value(service.store);
        // This must follow the read, which replaces the whole store. With a saved 5 for "a" and
        // defaults of 3 for "a" and 7 for "b", "a" stays 5 and "b" comes in as 7.
        for (const ParameterEntry& entry : service.defaults)
            if (!service.store.Contains(entry.key)) service.store.AddEntry(entry);
    });
}

std::int32_t Parameters::GetInt(std::string_view key) { return Store() ? Store()->GetInt(key) : 0; }
float Parameters::GetFloat(std::string_view key) { return Store() ? Store()->GetFloat(key) : 0; }
std::string Parameters::GetString(std::string_view key) { return Store() ? Store()->GetString(key) : ""; }

void Parameters::SetInt(std::string_view key, std::int32_t value) {
    if (auto* store = Store()) store->SetInt(key, value);
}
void Parameters::SetFloat(std::string_view key, float value) {
    if (auto* store = Store()) store->SetFloat(key, value);
}
void Parameters::SetString(std::string_view key, std::string value) {
    if (auto* store = Store()) store->SetString(key, std::move(value));
}

std::int32_t Parameters::GetDefaultInt(std::string_view key) {
    return GetDefault(key, &ParameterEntry::intValue);
}
float Parameters::GetDefaultFloat(std::string_view key) {
    return GetDefault(key, &ParameterEntry::floatValue);
}
std::string Parameters::GetDefaultString(std::string_view key) {
    return GetDefault(key, &ParameterEntry::stringValue);
}

void Parameters::SetDefaultInt(std::string_view key, std::int32_t value) {
    With<ParameterService>([&](ParameterService& service) {
        if (ParameterEntry* entry = service.FindDefault(key)) {
            // The type has to follow the value, as Serialise keeps only the field of the entry's
            // own type. The store in use is not touched.
            entry->type = ParameterType::Int;
            entry->intValue = value;
        }
    });
}

}  // namespace mirelane
