#pragma once

#include <cstdint>
#include <span>
#include <type_traits>
#include <vector>

namespace mirelane {

class ByteStreamReader;
class ByteStreamWriter;

template <class T>
concept Flag = std::is_integral_v<T> || std::is_enum_v<T>;

/// Numbered on/off flags. Flag 0 is the highest bit of the first word. A flag outside of the set reads false
/// and cannot be set.
class FlagSet {
public:
    /// No flags, and no words for any.
    FlagSet() = default;
    explicit FlagSet(int bitCount) { Allocate(bitCount); }

    /// All flags off, with room for `bitCount`.
    void Allocate(int bitCount);
    void Clear() { words.assign(words.size(), 0); }

    void Set(Flag auto flag, bool on = true) {
        if (Has(flag)) (on ? SetBit : ClearBit)(words, Number(flag));
    }
    void Reset(Flag auto flag) { Set(flag, false); }
    void Toggle(Flag auto flag) {
        if (Has(flag)) ToggleBit(words, Number(flag));
    }
    bool Get(Flag auto flag) const { return Has(flag) && TestBit(words, Number(flag)); }

    // The same on bare words, which must hold the bit.
    static void SetBit(std::span<std::uint32_t> words, std::size_t bit) { words[bit / 32] |= Mask(bit); }
    static void ClearBit(std::span<std::uint32_t> words, std::size_t bit) { words[bit / 32] &= ~Mask(bit); }
    static void ToggleBit(std::span<std::uint32_t> words, std::size_t bit) { words[bit / 32] ^= Mask(bit); }
    static bool TestBit(std::span<const std::uint32_t> words, std::size_t bit) {
        return words[bit / 32] & Mask(bit);
    }

    int Count() const { return count; }
    std::span<std::uint32_t> Words() { return words; }
    std::span<const std::uint32_t> Words() const { return words; }

    /// Copies as many words as both have; the number of flags stays.
    void CopyWords(std::span<const std::uint32_t> source);
    /// A set without words leaves this one as it is.
    void CopyFrom(const FlagSet& other) {
        if (!other.words.empty()) *this = other;
    }

    /// A set that is read grows to the stored one's size, but never shrinks; flags beyond the stored words
    /// stay.
    void Serialise(ByteStreamReader& reader);
    void Serialise(ByteStreamWriter& writer);

private:
    static std::size_t Number(Flag auto flag) { return static_cast<std::size_t>(flag); }
    static std::uint32_t Mask(std::size_t bit) { return 0x80000000 >> (bit % 32); }
    bool Has(Flag auto flag) const { return Number(flag) < static_cast<std::size_t>(count) && count > 0; }

    std::vector<std::uint32_t> words;
    int count = 0;
};

}  // namespace mirelane
