/*
 * Holds a script's table and a copy of its code, and decodes units from it by position whenever
 * they are asked for. Only shortcuts are kept once found. Units and characters outside of the code
 * come back empty, while BytesAt and TextAt raise an error there.
 */
#include "game/script/script_image.h"

#include <algorithm>

namespace mirelane {

std::shared_ptr<const ScriptImage> ScriptImage::Load(std::span<const std::uint8_t> bytes) {
    std::shared_ptr<ScriptImage> image(new ScriptImage);
    if (!image->table.Parse(bytes)) return nullptr;
    // A start beyond the end is cut back, as subspan must not begin there: 40 in 30 bytes becomes
    // 30, which leaves no code.
    const auto code = bytes.subspan(std::min<std::size_t>(image->table.CodeStart(), bytes.size()));
    image->code.assign(code.begin(), code.end());
    // One more than the code has bytes, so that the position right behind the last one has an
    // entry, too.
    image->shortcuts.resize(code.size() + 1);
    return image;
}

ScriptUnit ScriptImage::UnitAt(std::int32_t position) const {
    // A negative position becomes a huge number in the cast, so this one comparison catches both
    // ends.
    if (static_cast<std::size_t>(position) >= code.size()) return {};
    return DecodeUnit(std::span(code).subspan(static_cast<std::size_t>(position)));
}

const Shortcut& ScriptImage::ShortcutAt(std::size_t position) const {
    Shortcut& shortcut = shortcuts[position];
    // Unknown marks an entry that has not been looked up; the result is stored in place for the
    // next call.
    if (shortcut.kind == Shortcut::Kind::Unknown)
        shortcut = FindShortcut(*this, static_cast<std::int32_t>(position));
    return shortcut;
}

// Each declaration is a unit, then its name, then a zero byte. The unit that enters the function
// ends the list, and the position handed back lies behind it. Anything else in between means that
// no function starts here.
std::optional<ScriptFunction> ScriptImage::FunctionAt(std::int32_t position) const {
    ScriptParamList params;
    for (;;) {
        const ScriptUnit unit = UnitAt(position);
        position += unit.length;
        if (unit.Is(UnitKind::ParamOrEnter)) return ScriptFunction{std::move(params), position};
        ScriptParamRecord param = ScriptParamRecord::DeclaredBy(unit);
        if (param.kind == ScriptParamRecord::Kind::None) return {};
        const auto name = code.begin() + position, nameEnd = std::find(name, code.end(), 0);
        if (nameEnd == code.end()) return {};
        param.name.assign(name, nameEnd);
        params.records.push_back(std::move(param));
        // With a unit of 6 bytes at 0 and the name "ab", the zero is at 8 and the next unit at 9.
        position = static_cast<std::int32_t>(nameEnd - code.begin()) + 1;
    }
}

std::string_view ScriptImage::CharacterAt(std::int32_t position) const {
    const ScriptUnit unit = UnitAt(position);
    // An instruction can have the flag, too. It then does nothing.
    if (!unit.Has(CharacterUnit) || unit.operand != unit.length) return {};
    return {reinterpret_cast<const char*>(code.data()) + position, static_cast<std::size_t>(unit.length)};
}

std::optional<std::string_view> ScriptImage::LiteralAt(std::int32_t position) const {
    const auto index = static_cast<std::size_t>(position);
    // ShortcutAt must run first: it fills the entry whose operand gives the length below.
    if (index >= shortcuts.size() || ShortcutAt(index).kind != Shortcut::Kind::Literal) return {};
    const auto text = reinterpret_cast<const char*>(code.data()) + index + 2;
    return std::string_view(text, static_cast<std::size_t>(shortcuts[index].operand));
}

std::span<const std::uint8_t> ScriptImage::BytesAt(std::int32_t position, std::size_t count) const {
    const auto start = static_cast<std::size_t>(position);
    // Compares with what is left instead of adding, which could overflow: of 10 bytes, 4 from
    // position 8 are refused, since only 2 remain.
    if (position < 0 || start > code.size() || count > code.size() - start) ThrowIndex(position, code.size());
    return std::span(code).subspan(start, count);
}

std::string_view ScriptImage::TextAt(std::int32_t position) const {
    const std::string_view all(reinterpret_cast<const char*>(code.data()), code.size());
    // A text without a closing zero is an error as well, not one that runs to the end.
    const auto end = position < 0 ? all.npos : all.find('\0', static_cast<std::size_t>(position));
    if (end == all.npos) ThrowIndex(position, code.size());
    return all.substr(static_cast<std::size_t>(position), end - static_cast<std::size_t>(position));
}

}  // namespace mirelane
