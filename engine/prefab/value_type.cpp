/*
 * Moves values between JSON, untyped memory and clones. Plain types end in a ReadPlain overload;
 * records, sequences and optionals pass each part on to the ValueType of that part, along with the
 * scope or the twins. References are where those two are used: the scope turns a name into an
 * object on reading, the twins lead a handle to the clone's object on copying. The pointers are
 * cast unchecked, so a caller must pair each value with the ValueType of its exact type.
 */
#include "engine/prefab/value_type.h"

#include <charconv>
#include <cstring>

#include "engine/base/json.h"
#include "engine/base/text.h"
#include "engine/prefab/description.h"
#include "engine/prefab/prefab_scope.h"
#include "engine/prefab/twins.h"
#include "engine/scene/game_object.h"

namespace engine {
namespace {

template <std::integral T>
void ReadPlain(T& value, const Json& from) {
    // Beyond 2^53 a number of a content file is no longer exact.
    constexpr double exact = 9007199254740992.0;
    const double smallest = std::max(-exact, static_cast<double>(std::numeric_limits<T>::min()));
    const double largest = std::min(exact, static_cast<double>(std::numeric_limits<T>::max()));
    const double number = from.AsNumber();
    // This must come before the cast, which is undefined for a number that T can't hold. For
    // std::uint8_t 255 passes, while 256, -1 and 1.5 fail.
    if (number != std::trunc(number) || number < smallest || number > largest)
        from.Fail("expected a whole number from " + ToText(smallest) + " to " + ToText(largest));
    value = static_cast<T>(number);
}
void ReadPlain(bool& value, const Json& from) { value = from.AsBool(); }
void ReadPlain(float& value, const Json& from) { value = from.AsFloat(); }
void ReadPlain(double& value, const Json& from) { value = from.AsNumber(); }
/// A number may stand for its text.
void ReadPlain(std::string& value, const Json& from) {
    value = from.Is(Json::Kind::Number) ? ToText(from.AsNumber()) : from.AsString();
}

/// `[x, y, ...]`; `least` numbers must be there, the others keep their value.
template <std::size_t size>
void ReadNumbers(const std::array<float*, size>& numbers, std::size_t least, const Json& from) {
    const auto& items = from.Items();
    if (items.size() < least || items.size() > size)
        from.Fail("expected " + (least < size ? std::to_string(least) + " to " : std::string()) +
                  std::to_string(size) + " numbers");
    // Only the numbers given are written: [1, 2] for a Vector3 leaves z as it was.
    for (std::size_t i = 0; i < items.size(); ++i) *numbers[i] = items[i].AsFloat();
}

void ReadPlain(Vector2& v, const Json& from) { ReadNumbers<2>({&v.x, &v.y}, 2, from); }
void ReadPlain(Vector3& v, const Json& from) { ReadNumbers<3>({&v.x, &v.y, &v.z}, 2, from); }
void ReadPlain(Vector4& v, const Json& from) { ReadNumbers<4>({&v.x, &v.y, &v.z, &v.w}, 4, from); }
void ReadPlain(Rect& r, const Json& from) { ReadNumbers<4>({&r.x, &r.y, &r.width, &r.height}, 4, from); }

/// Three angles, or the one about z.
void ReadPlain(Quaternion& value, const Json& from) {
    Vector3 angles;
    if (from.Is(Json::Kind::Number))
        angles.z = from.AsFloat();
    else
        ReadPlain(angles, from);
    value = Quaternion::FromAngles(angles);
}

/// "#rrggbb" or "#rrggbbaa".
void ReadPlain(Color32& value, const Json& from) {
    const std::string& text = from.AsString();
    std::uint32_t bits = 0;
    const char* end = text.data() + text.size();
    const bool hasAlpha = text.size() == 9;
    // Parsing stops at the first letter that is no hex digit, so reaching the end proves that all
    // are. The length test keeps them to eight, which fit into 32 bits.
    if (!text.starts_with('#') || (!hasAlpha && text.size() != 7) ||
        std::from_chars(text.data() + 1, end, bits, 16).ptr != end)
        from.Fail("expected a colour like \"#ff8000\" or \"#ff800080\"");
    // Makes room for an opaque alpha: "#ff8000" becomes ff8000ff, which splits into 255, 128, 0
    // and 255.
    if (!hasAlpha) bits = bits << 8 | 0xFF;
    const auto byte = [&](int shift) { return static_cast<std::uint8_t>(bits >> shift); };
    value = {byte(24), byte(16), byte(8), byte(0)};
}

/// As text, or `[r, g, b, a]` from 0 to 1.
void ReadPlain(Color& value, const Json& from) {
    if (from.Is(Json::Kind::String)) {
        Color32 bytes;
        ReadPlain(bytes, from);
        value = bytes;
    } else {
        // Set beforehand because ReadNumbers leaves a missing fourth number alone; three numbers
        // thus give an opaque colour.
        value.a = 1;
        ReadNumbers<4>({&value.r, &value.g, &value.b, &value.a}, 3, from);
    }
}

// This list counts as plain because std::vector<bool> packs its bits, so SequenceType could not
// get a pointer to an entry.
void ReadPlain(std::vector<bool>& value, const Json& from) {
    value.clear();
    for (const Json& item : from.Items()) value.push_back(item.AsBool());
}

// Leads from untyped pointers to the ReadPlain overload for T. Plain values hold no handles, so
// scope and twins go unused.
template <class T>
class PlainType final : public ValueType {
    void Read(void* value, const Json& from, PrefabScope&) const override {
        ReadPlain(*static_cast<T*>(value), from);
    }
    void Copy(void* to, const void* from, const Twins&) const override {
        *static_cast<T*>(to) = *static_cast<const T*>(from);
    }
};

// The table follows the order of PlainTypes, the same order in which PlaceAmong counts, so a place
// from there picks the right entry. The objects are static, which gives each plain type the one
// lasting address by which types are compared. The place must be below the size of the tuple;
// ValueTypeOf tests that.
template <class... T>
const ValueType& TakePlain(std::size_t place, std::type_identity<std::tuple<T...>>) {
    static const std::tuple<PlainType<T>...> types;
    static const ValueType* const all[] = {&std::get<PlainType<T>>(types)...};
    return *all[place];
}

}  // namespace

const ValueType& value_types::Plain(std::size_t place) {
    return TakePlain(place, std::type_identity<PlainTypes>());
}

void EnumType::Read(void* value, const Json& from, PrefabScope&) const {
    const std::string& name = from.AsString();
    const auto member = std::ranges::find(members, name, &EnumMember::name);
    if (member == members.end()) {
        std::string known;
        for (const EnumMember& other : members)
            known += (known.empty() ? "" : ", ") + std::string(other.name);
        from.Fail("\"" + name + "\" is none of " + known);
    }
    // A one-byte enum takes just the lowest byte, which comes first in this byte order: 3 is
    // stored as 03 00 00 00, and the 03 is copied.
    std::memcpy(value, &member->number, std::min(size, sizeof(int)));  // little-endian
}

void EnumType::Copy(void* to, const void* from, const Twins&) const { std::memcpy(to, from, size); }

RecordType::RecordType(void (*describe)(Description&))
    : description(std::make_unique<const Description>(describe)) {}

void RecordType::Read(void* value, const Json& from, PrefabScope& scope) const {
    // Goes by the members of the JSON, not by the fields, so a field that the prefab leaves out
    // keeps its value and an unknown name is an error.
    for (const auto& [name, member] : from.Members()) {
        const FieldRecord* field = description->FindField(name);
        if (!field) member.Fail("there is no field \"" + name + "\"");
        field->ReadAt(value, member, scope);
    }
}

void RecordType::Copy(void* to, const void* from, const Twins& twins) const {
    for (const FieldRecord& field : description->Fields()) field.CopyAt(to, from, twins);
}

void SequenceType::Read(void* value, const Json& from, PrefabScope& scope) const {
    // A text in place of a list fills it with all objects that the pattern leads to, such as
    // "row*" for every nearest row.
    if (const auto* reference = dynamic_cast<const ReferenceType*>(&element);
        reference && from.Is(Json::Kind::String)) {
        const auto objects = reference->FindAll(from, scope);
        const Span entries = Renew(value, objects.size());
        // An array may have fewer entries than there are fits; it takes the first ones. A list has
        // been resized to hold them all.
        for (std::size_t i = 0; i < std::min(objects.size(), entries.count); ++i)
            reference->Set(entries.first + i * stride, objects[i]);
        return;
    }
    const auto& items = from.Items();
    const Span entries = Renew(value, items.size());
    // Only an array can get here with too few entries. Renew has already emptied it by then, so
    // its former values are gone when this fails.
    if (items.size() > entries.count)
        from.Fail("expected at most " + std::to_string(entries.count) + " entries");
    // A null keeps its position and leaves the fresh entry as it is: [1, null, 3] makes a list of
    // int 1, 0, 3.
    for (std::size_t i = 0; i < items.size(); ++i)
        if (!items[i].Is(Json::Kind::Null)) element.Read(entries.first + i * stride, items[i], scope);
}

// The two values must be distinct, since Renew empties the target before the source's entries are
// read. The const_cast is there for Entries, which serves writing too; the source is only read.
void SequenceType::Copy(void* to, const void* from, const Twins& twins) const {
    const Span source = Entries(const_cast<void*>(from));
    const Span target = Renew(to, source.count);
    for (std::size_t i = 0; i < source.count; ++i)
        element.Copy(target.first + i * stride, source.first + i * stride, twins);
}

void OptionalType::Read(void* value, const Json& from, PrefabScope& scope) const {
    if (from.Is(Json::Kind::Null))
        Reset(value);
    else
        content.Read(Renew(value), from, scope);
}

void OptionalType::Copy(void* to, const void* from, const Twins& twins) const {
    if (const void* original = Content(from))
        content.Copy(Renew(to), original, twins);
    else
        Reset(to);
}

// The object comes before its components, and those in their order, so the first fit wins where
// several would do.
Object* ReferenceType::Pick(GameObject& object) const {
    if (Fits(object)) return &object;
    for (const auto& component : object.Components())
        if (Fits(*component)) return component.get();
    return nullptr;
}

void ReferenceType::Read(void* value, const Json& from, PrefabScope& scope) const {
    if (from.Is(Json::Kind::Null)) return Set(value, nullptr);
    std::string_view name = from.AsString();
    const bool mayBeMissing = name.ends_with('?');
    if (mayBeMissing) name.remove_suffix(1);
    const std::string className(NameOfType(wanted));
    Object* found = nullptr;
    if (isAsset) {
        found = scope.FindAsset(name, wanted);
    } else if (name.ends_with(".json")) {
        // "list-row.json" is looked up as the prefab "list-row". Pick then takes its root or a
        // component there; a root without the wanted one counts as missing, like an absent prefab.
        if (Object* prefab = scope.FindAsset(name.substr(0, name.size() - 5), typeid(GameObject)))
            found = Pick(static_cast<GameObject&>(*prefab));
    } else {
        const auto pick = [this](GameObject& object) { return Pick(object); };
        // The lone dot becomes the empty path, which climbs from the object itself. Find fails by
        // itself when nothing fits, so a question mark makes no difference for names in the tree.
        found = &scope.Find(from, name == "." ? "" : name, pick, "a " + className);
    }
    if (!found && !mayBeMissing) from.Fail("there is no " + className + " \"" + std::string(name) + "\"");
    Set(value, found);
}

std::vector<Object*> ReferenceType::FindAll(const Json& from, PrefabScope& scope) const {
    return scope.FindAll(
        from, from.AsString(), [this](GameObject& object) { return Pick(object); },
        "a " + std::string(NameOfType(wanted)));
}

void ReferenceType::Copy(void* to, const void* from, const Twins& twins) const {
    // Every object of the tree must be among the twins before handles are copied, or a handle
    // would go on pointing at the original. Empty handles and those to assets or objects outside
    // of the tree have no twin and are assigned as they are.
    if (Object* twin = twins.Of(Get(from)))
        Set(to, twin);
    else
        Assign(to, from);
}

}  // namespace engine
