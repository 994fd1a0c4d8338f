#pragma once

#include <bit>
#include <concepts>
#include <cstdint>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "game/foundation/byte_stream.h"

namespace mirelane {

/// What fits a slot.
template <class T>
concept SlotValue = std::same_as<T, std::int32_t> || std::same_as<T, std::uint32_t> || std::same_as<T, float>;

/// The operand stack and variable memory of one script thread: slots of four bytes, a fixed number of them.
/// Nothing here throws. What finds no slot leaves an error, which stops the thread before its next
/// instruction.
class ScriptStack {
public:
    enum class Error { None, Underflow, Overflow };

    ScriptStack() = default;
    explicit ScriptStack(int bytes) : slots(static_cast<std::size_t>(bytes > 0 ? bytes / 4 : 0)) {}

    /// Everything back to 0; the size stays.
    void Clear();

    int CapacityInBytes() const { return Capacity() * 4; }
    int Top() const { return top; }
    int HighWater() const { return highWater; }
    /// The memory as it is, for who minds its bounds and the top.
    std::span<std::int32_t> Slots() { return slots; }
    std::span<const std::int32_t> Slots() const { return slots; }
    /// Stays until the stack is cleared.
    Error GetError() const { return error; }

    /// Drops what lies above, or takes in further slots with whatever they hold.
    void SetTop(int newTop);
    /// Remembers the top for RestoreTop.
    void MarkTop() { savedTop = top; }
    void RestoreTop() { SetTop(savedTop); }

    template <SlotValue T>
    void Push(T value) {
        if (top >= Capacity()) return Fail(Error::Overflow);
        Set(top, value);
        SetTop(top + 1);
    }
    /// 0 from an empty stack.
    template <SlotValue T = std::int32_t>
    T Pop() {
        if (top <= 0) return Fail(Error::Underflow), T{};
        return Get<T>(--top);
    }
    /// A negative slot means the top one. Slots above the top can be read, too.
    template <SlotValue T = std::int32_t>
    std::optional<T> Read(int slot) {
        if (slot < 0) slot = top - 1;
        if (!Check(slot)) return {};
        return Get<T>(slot);
    }
    template <SlotValue T>
    void Write(int slot, T value) {
        if (Check(slot)) Set(slot, value);
    }

    // A text fills a block of slots: a 0 byte, the text, and 0 bytes up to the next slot, one at least. The
    // slot above the block holds the reference to it: the block's first slot, with the highest bit set.

    void PushString(std::string_view text);
    /// The text of the block that a reference names, or none. It is good until the next push.
    std::optional<std::string_view> ReadStringAt(std::int32_t reference);
    /// Removes the text when its block lies on top, alone or under its own reference. A copy of a reference
    /// may be used far above its text, which then stays.
    void DropText(std::int32_t reference);
    /// How many slots the block takes whose own reference is in this slot; 0 for a copied reference.
    int BlockUnder(int slot);

    template <class Stream>
    void Serialise(Stream& s) {
        int capacity = CapacityInBytes();
        s.Value(capacity, highWater, top, savedTop);
        Bytes memory;
        if constexpr (!Stream::reading) {
            const auto bytes = reinterpret_cast<const std::uint8_t*>(slots.data());
            memory.assign(bytes, bytes + capacity);
        }
        s.Value(memory);
        if constexpr (Stream::reading) Restore(memory);
    }

private:
    int Capacity() const { return static_cast<int>(slots.size()); }
    void Fail(Error what) { error = what; }
    /// Whether there is such a slot.
    bool Check(int slot) {
        if (slot >= 0 && slot < Capacity()) return true;
        Fail(slot < 0 ? Error::Underflow : Error::Overflow);
        return false;
    }
    template <SlotValue T>
    T Get(int slot) const {
        return std::bit_cast<T>(slots[static_cast<std::size_t>(slot)]);
    }
    template <SlotValue T>
    void Set(int slot, T value) {
        slots[static_cast<std::size_t>(slot)] = std::bit_cast<std::int32_t>(value);
    }
    /// Where the reference to a block lies that is not a copy, or -1 for a text that is not on the stack.
    int SlotOfReference(std::int32_t reference);
    /// Takes over memory from a save, whose other numbers may not fit it.
    void Restore(const Bytes& memory);

    std::vector<std::int32_t> slots;
    int top = 0;
    int savedTop = 0;
    int highWater = 0;
    Error error = Error::None;
};

}  // namespace mirelane
