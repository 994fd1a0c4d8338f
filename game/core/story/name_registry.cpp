/*
 * Makes entries from registered factories, runs them with the story's frame and keeps them in
 * saves. CreateEntry and ReadEntry both add them through Create; Step and LateStep drive them, and
 * LateStep drops those that aren't busy. The static calls go through the one instance and give
 * null or false without it.
 */
#include "game/core/story/name_registry.h"

#include <algorithm>

namespace mirelane {

static const Registered<NameRegistry> registeredNameRegistry;

void NameRegistry::Awake() {
    if (CheckInstance()) Story::names = this;
}

bool NameRegistry::RegisterFactory(std::int32_t id, Factory factory) {
    return With<NameRegistry>(
        false, [&](NameRegistry& registry) { return registry.factories.TryAdd(id, std::move(factory)); });
}

NamedEntry* NameRegistry::CreateEntry(std::int32_t id, std::string name, std::int32_t value, bool flag) {
    return With<NameRegistry>(static_cast<NamedEntry*>(nullptr), &NameRegistry::Create, id, std::move(name),
                              value, flag);
}

NamedEntry* NameRegistry::Create(std::int32_t id, std::string name, std::int32_t value, bool flag) {
    const Factory* factory = factories.Find(id);
    auto entry = factory ? (*factory)(name, value, flag) : nullptr;
    if (!entry) return nullptr;
    entry->id = id;
    // Moved only now, since the factory above still had to read the name by reference.
    entry->name = std::move(name);
    entry->value = value;
    entry->flag = flag;
    // The list holds pointers, so the result stays valid when it grows, but only until LateStep
    // finds the entry idle or ReadState clears the list.
    return entries.emplace_back(std::move(entry)).get();
}

NamedEntry* NameRegistry::Find(std::int32_t id) {
    return With<NameRegistry>(static_cast<NamedEntry*>(nullptr), [&](NameRegistry& registry) {
        const auto found =
            std::ranges::find_if(registry.entries, [&](const auto& entry) { return entry->id == id; });
        return found == registry.entries.end() ? nullptr : found->get();
    });
}

bool NameRegistry::IsBusy(std::int32_t id) {
    return With<NameRegistry>(false, [&](NameRegistry& registry) {
        return std::ranges::any_of(registry.entries, [&](const auto& entry) {
            return (id < 0 || entry->id == id) && entry->IsBusy();
        });
    });
}

// By index: an entry may start others.

void NameRegistry::Step(float deltaTime) {
    // The size is read anew each time, so an entry started in this loop is updated in the same
    // frame.
    for (std::size_t i = 0; i < entries.size(); ++i) entries[i]->Update(deltaTime);
}

void NameRegistry::LateStep() {
    for (std::size_t i = 0; i < entries.size(); ++i) entries[i]->LateUpdate();
    // Only after the loop, so an entry that finished in Update still gets its LateUpdate.
    std::erase_if(entries, [](const auto& entry) { return !entry->IsBusy(); });
}

void NameRegistry::StopAll() {
    With<NameRegistry>([](NameRegistry& registry) {
        for (std::size_t i = 0; i < registry.entries.size(); ++i) registry.entries[i]->Stop();
    });
}

void NameRegistry::WriteState(ByteStreamWriter& writer) {
    writer.WriteInt32(static_cast<std::int32_t>(entries.size()));
    for (const auto& entry : entries) {
        // ReadEntry takes these four in the same order, then the kind's own state.
        writer.Value(entry->id, entry->name, entry->value, entry->flag);
        entry->Write(writer);
    }
}

void NameRegistry::ReadState(ByteStreamReader& reader) {
    StopAll();
    // StopAll leaves stopped entries in the list; they must go before the saved ones come in.
    entries.clear();
    std::int32_t count;
    reader.ReadCount(count);
    while (count-- > 0) ReadEntry(reader);
}

void NameRegistry::ReadEntry(ByteStreamReader& reader) {
    std::int32_t id, value;
    std::string name;
    bool flag;
    reader.Value(id, name, value, flag);
    NamedEntry* entry = Create(id, std::move(name), value, flag);
    // How long its state is only its kind knows, so nothing behind it could be read.
    if (!entry) throw FormatError("a saved entry is of the unknown kind " + std::to_string(id));
    entry->Read(reader);
}

}  // namespace mirelane
