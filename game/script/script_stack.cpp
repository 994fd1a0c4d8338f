/*
 * Manages the slots of a thread's stack, with numbers and texts side by side. PushString lays down
 * a text's block and its reference; reading, dropping and measuring the text all start from that
 * reference. Failures are noted in error, and the top is kept within the slots.
 */
#include "game/script/script_stack.h"

#include <algorithm>

namespace mirelane {
namespace {

// Makes a reference negative as a signed number, by which SlotOfReference knows it.
constexpr std::uint32_t referenceBit = 0x80000000;

/// The first slot of the block that a reference names.
constexpr int FirstSlot(std::int32_t reference) {
    return static_cast<int>(static_cast<std::uint32_t>(reference) & ~referenceBit);
}

/// The text with a 0 byte on either side.
constexpr int BlockSize(std::string_view text) { return static_cast<int>((text.size() + 2 + 3) / 4); }

}  // namespace

void ScriptStack::Clear() {
    std::ranges::fill(slots, 0);
    top = savedTop = highWater = 0;
    error = Error::None;
}

void ScriptStack::SetTop(int newTop) {
    if (newTop < 0) Fail(Error::Underflow);
    if (newTop > Capacity()) Fail(Error::Overflow);
    top = std::clamp(newTop, 0, Capacity());
    highWater = std::max(highWater, top);
}

// With 8 slots and top 4, "abc" fills slots 4 and 5, its reference goes to 6, and 7 stays free.
// From top 5 it would fail. The text must not lie in the slots being filled, which are zeroed
// before the copy.
void ScriptStack::PushString(std::string_view text) {
    text = text.substr(0, text.find('\0'));
    // One slot beyond the reference has to stay free.
    if (text.size() / 4 + 3 > slots.size() || top + BlockSize(text) + 1 >= Capacity())
        return Fail(Error::Overflow);
    const int first = top;
    const int size = BlockSize(text);
    std::fill_n(slots.begin() + first, size, 0);
    std::memcpy(reinterpret_cast<char*>(&slots[static_cast<std::size_t>(first)]) + 1, text.data(),
                text.size());
    SetTop(first + size);
    Push(static_cast<std::uint32_t>(first) | referenceBit);
}

std::optional<std::string_view> ScriptStack::ReadStringAt(std::int32_t reference) {
    const int first = FirstSlot(reference);
    // From here on, first * 4 would not fit an int.
    if (first >= 0x20000000) return Fail(Error::Underflow), std::nullopt;
    if (!Check(first)) return {};
    const char* memory = reinterpret_cast<const char*>(slots.data());
    const std::string_view rest(memory + first * 4 + 1, memory + CapacityInBytes());
    const auto end = rest.find('\0');
    if (end == rest.npos) return Fail(Error::Overflow), std::nullopt;
    return rest.substr(0, end);
}

void ScriptStack::DropText(std::int32_t reference) {
    const int own = SlotOfReference(reference);
    const bool alone = top == own;
    // For a block in 4 and 5, a top of 6 or 7 goes back to 4.
    const bool underItsReference = top == own + 1 && own >= 0 && Get<std::int32_t>(own) == reference;
    if (alone || underItsReference) SetTop(FirstSlot(reference));
}

int ScriptStack::BlockUnder(int slot) {
    const auto reference = Read(slot);
    return reference && SlotOfReference(*reference) == slot ? slot - FirstSlot(*reference) : 0;
}

// A negative number that names no text also leaves the error from ReadStringAt.
int ScriptStack::SlotOfReference(std::int32_t reference) {
    const auto text = reference < 0 ? ReadStringAt(reference) : std::nullopt;
    return text ? FirstSlot(reference) + BlockSize(*text) : -1;
}

void ScriptStack::Restore(const Bytes& memory) {
    slots.assign(memory.size() / 4, 0);
    std::copy_n(memory.begin(), slots.size() * 4, reinterpret_cast<std::uint8_t*>(slots.data()));
    // Comes first, because highWater is then clamped between top and the capacity.
    top = std::clamp(top, 0, Capacity());
    savedTop = std::clamp(savedTop, 0, Capacity());
    highWater = std::clamp(highWater, top, Capacity());
    error = Error::None;
}

}  // namespace mirelane
