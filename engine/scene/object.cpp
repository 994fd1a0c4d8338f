/*
 * Gives each object an identity that handles can check after it is gone, and offers the calls that
 * destroy or pin it. The constructor takes a slot and copies its present generation; EndLife
 * raises the slot's generation, so handles with the old one see that the life is over. The
 * destructor returns the slot for reuse. Destroy and DestroyNow hand over to Departures, which
 * ends the life well before the memory goes.
 */
#include "engine/scene/object.h"

#include <cxxabi.h>

#include <cstdlib>
#include <mutex>
#include <unordered_map>

#include "engine/base/errors.h"
#include "engine/scene/departures.h"
#include "engine/scene/game_object.h"

namespace engine {
namespace {

// Slots are handed out again, with the next generation, so the table grows only with what lives at one time.
struct SlotTable {
    // Slot 0 starts at generation 1 and is never handed out, so a default Life, with 0 and 0,
    // counts as over.
    std::vector<std::uint32_t> generations{1};
    std::vector<std::uint32_t> free;
};

SlotTable& Slots() {
    static auto* table = new SlotTable;  // outlives every handle, those of static objects included
    return *table;
}

}  // namespace

std::uint32_t* Life::generations = Slots().generations.data();

Object::Object() {
    SlotTable& slots = Slots();
    if (slots.free.empty()) {
        life.slot = static_cast<std::uint32_t>(slots.generations.size());
        slots.generations.push_back(1);
        // Growing the vector may move its storage, and IsOver reads through this pointer.
        Life::generations = slots.generations.data();
    } else {
        life.slot = slots.free.back();
        slots.free.pop_back();
    }
    life.generation = slots.generations[life.slot];
}

Object::~Object() {
    EndLife();
    Slots().free.push_back(life.slot);
}

void Object::EndLife() {
    // Raised once per life, however often this is called. An object in slot 4 with generation 1
    // leaves 2 behind; the next one there takes 2, and old handles still hold 1.
    if (!life.IsOver()) ++Life::generations[life.slot];
}

std::string_view Object::ClassName() const { return NameOfType(typeid(*this)); }

std::string Object::ToText() const { return std::string(Name()) + " (" + std::string(ClassName()) + ")"; }

Asset::Asset() { Departures::assets.insert(this); }
Asset::~Asset() { Departures::assets.erase(this); }

void Destroy(Object* object) {
    if (object && !object->IsDoomed()) Departures::Add(*object);
}

void DestroyNow(Object* object) {
    // Tests the life and not the doomed flag, so an object already queued by Destroy can still go
    // at once.
    if (object && !object->GetLife().IsOver()) Departures::EndNow(*object);
}

Pin::Pin(Object* object) : object(object) {
    if (!object) return;
    ++object->pins;
    // The object usually owns the component's memory, so it has to stay as well; the destructor
    // also reaches it through this pointer.
    if (const auto* component = dynamic_cast<Component*>(object)) ++component->gameObject->pins;
}

Pin::~Pin() {
    if (!object) return;
    --object->pins;
    if (const auto* component = dynamic_cast<Component*>(object)) --component->gameObject->pins;
}

std::string_view NameOfType(const std::type_info& type) {
    static std::mutex mutex;
    // Never freed, and the map's strings stay put as it grows, so the returned views remain valid.
    static auto* names = new std::unordered_map<std::type_index, std::string>;
    const std::lock_guard lock(mutex);
    std::string& name = (*names)[type];
    if (name.empty()) {
        const std::unique_ptr<char, void (*)(void*)> full(
            abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), std::free);
        name = full ? full.get() : type.name();
        const std::size_t end = name.find('<');  // the namespaces of template arguments stay
        // The search starts at the first '<': "engine::Ref<engine::Transform>" becomes
        // "Ref<engine::Transform>". Without a '<' it covers the whole name.
        if (const auto colon = name.rfind("::", end); colon != std::string::npos) name.erase(0, colon + 2);
    }
    return name;
}

void ThrowNullReference(const std::type_info& type) {
    throw NullReference("a missing or destroyed " + std::string(NameOfType(type)) + " was used");
}

}  // namespace engine
