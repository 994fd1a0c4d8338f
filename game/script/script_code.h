#pragma once

#include <memory>
#include <string_view>
#include <utility>
#include <vector>

#include "game/script/script_image.h"

namespace mirelane {

/// The place of one thread in its script.
struct ScriptCode {
    std::shared_ptr<const ScriptImage> image;
    std::int32_t position = 0;
    std::int32_t instructionStart = 0;

    /// Goes to the label with this name key; for 0 or an unknown one, to the start. The bytes come as the
    /// image that ScriptImage::Load has made of them, so that threads share it.
    void LoadFromBytes(std::shared_ptr<const ScriptImage> script, std::uint32_t entryKey) {
        const std::int32_t entry = entryKey != 0 ? script->Table().GetValueById(entryKey) : 0;
        *this = {std::move(script), entry, 0};
    }

    /// Goes on behind the next unit. That has no length where nothing can be read.
    ScriptUnit DecodeNext() {
        const ScriptUnit unit = image ? image->UnitAt(position) : ScriptUnit();
        position += unit.length;
        return unit;
    }
    // These go on behind what they read. Outside of the code they raise an error.
    template <class T>
    T Read() {
        const T value = LoadLE<T>(image->BytesAt(position, sizeof(T)).data());
        position += sizeof(T);
        return value;
    }
    /// Only story text; empty in front of anything else.
    std::string_view ReadCharacter() {
        const std::string_view character = image->CharacterAt(position);
        position += static_cast<std::int32_t>(character.size());
        return character;
    }
    std::string_view ReadString() {
        const std::string_view text = image->TextAt(position);
        position += static_cast<std::int32_t>(text.size() + 1);
        return text;
    }

    void MarkInstruction() { instructionStart = position; }
    void RewindToInstruction() { position = instructionStart; }

    // 0 without a script.
    std::uint32_t GetWordA(int index) const { return image ? image->Table().GetWordA(index) : 0; }
    std::uint32_t GetWordB(int index) const { return image ? image->Table().GetWordB(index) : 0; }

    /// The script itself is not saved: whoever reads the place back has loaded it before. So nothing is taken
    /// of what only repeats it: where the code begins, and the unit under way.
    template <class Stream>
    void Serialise(Stream& s) {
        bool isLoaded = image != nullptr;
        s.Value(isLoaded);
        if (!isLoaded) {
            *this = {};
            return;
        }
        std::uint32_t codeStart = image ? image->Table().CodeStart() : 0;
        bool hasUnit = true;
        s.Value(codeStart, position, instructionStart, hasUnit);
        if (!hasUnit) return;
        SavedUnit unit = Stream::reading ? SavedUnit() : UnitUnderWay();
        s.Value(unit);
    }

private:
    struct SavedUnit {
        std::int32_t kind = 0;
        Bytes character, operand;
        std::vector<std::uint32_t> flags;

        template <class Stream>
        void Serialise(Stream& s) {
            s.Value(kind, character, flags, operand);
        }
    };
    SavedUnit UnitUnderWay() const;
};

}  // namespace mirelane
