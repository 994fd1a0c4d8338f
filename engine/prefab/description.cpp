/*
 * Reads and copies the fields that classes list. A field with a property goes through its getter
 * and setter, any other straight to its bytes at an offset. Records are added in the order of the
 * class's Describe, which the search by name depends on.
 */
#include "engine/prefab/description.h"

#include <algorithm>

#include "engine/scene/component.h"

namespace engine {
namespace {

// Searches from the back, because a base is described first: if both list "size", the subclass's
// is met first.
template <class Records>
auto FindLast(const Records& records, std::string_view name) -> decltype(&records.front()) {
    const auto found = std::find_if(records.rbegin(), records.rend(),
                                    [&](const auto& record) { return record.name == name; });
    return found == records.rend() ? nullptr : &*found;
}

}  // namespace

void FieldRecord::Read(Component& owner, const Json& from, PrefabScope& scope) const {
    if (property)
        property->Read(owner, from, scope);
    else
        ReadAt(&owner, from, scope);
}

void FieldRecord::Copy(Component& to, Component& from, const Twins& twins) const {
    if (property)
        property->Copy(to, from, twins);
    else
        CopyAt(&to, &from, twins);
}

// The record must begin where the offset is counted from.
void FieldRecord::ReadAt(void* record, const Json& from, PrefabScope& scope) const {
    type->Read(static_cast<std::byte*>(record) + offset, from, scope);
}

void FieldRecord::CopyAt(void* to, const void* from, const Twins& twins) const {
    type->Copy(static_cast<std::byte*>(to) + offset, static_cast<const std::byte*>(from) + offset, twins);
}

// Deletes the properties, which takes their full definition.
Description::~Description() = default;

const FieldRecord* Description::FindField(std::string_view name) const { return FindLast(fields, name); }
const MethodRecord* Description::FindMethod(std::string_view name) const { return FindLast(methods, name); }

void Description::Add(std::string_view name, const ValueType& type, std::ptrdiff_t offset) {
    fields.push_back({name, &type, offset, nullptr});
}

void Description::Add(std::string_view name, const ValueType& type, std::unique_ptr<Property> property) {
    // The record's plain pointer stays good when the vector grows, since only the owning pointers
    // move.
    fields.push_back({name, &type, 0, properties.emplace_back(std::move(property)).get()});
}

}  // namespace engine
