#include "game/script/script_image.h"

#include <algorithm>

namespace mirelane {

ScriptParamRecord ScriptParamRecord::DeclaredBy(const ScriptUnit& unit, std::int32_t position) {
    if (unit.kind != UnitKind::ParamOrEnter || !unit.Has(FrameRelative)) return {};
    const Kind kind = unit.Has(IntParam)   ? Kind::Int
                      : unit.Has(FloatOp)  ? Kind::Float
                      : unit.Has(StringOp) ? Kind::String
                                           : Kind::None;
    return {kind, unit.operand, position + unit.length};
}

std::shared_ptr<const ScriptImage> ScriptImage::Load(std::span<const std::uint8_t> bytes) {
    std::shared_ptr<ScriptImage> image(new ScriptImage);
    if (!image->table.Parse(bytes)) return nullptr;
    const auto code = bytes.subspan(std::min<std::size_t>(image->table.CodeStart(), bytes.size()));
    image->code.assign(code.begin(), code.end());
    image->ReadFunctions();
    image->shortcuts = FindShortcuts(image->code, image->functions);
    return image;
}

ScriptUnit ScriptImage::UnitAt(std::int32_t position) const {
    if (static_cast<std::size_t>(position) >= code.size()) return {};
    return DecodeUnit(std::span(code).subspan(static_cast<std::size_t>(position)));
}

void ScriptImage::ReadFunctions() {
    const auto end = static_cast<std::int32_t>(code.size());
    for (std::int32_t position = 0; position < end; ++position) {
        ScriptFunction function{position, {}, 0};
        ScriptUnit unit = UnitAt(position);
        for (;;) {
            const auto param = ScriptParamRecord::DeclaredBy(unit, position);
            if (param.kind == ScriptParamRecord::Kind::None) break;
            const auto nameEnd = std::find(code.begin() + param.name, code.end(), 0);
            if (nameEnd == code.end()) return;
            function.params.push_back(param);
            position = static_cast<std::int32_t>(nameEnd - code.begin()) + 1;
            unit = UnitAt(position);
        }
        if (!unit.Is(UnitKind::ParamOrEnter)) continue;
        function.body = position + unit.length;
        functions.push_back(std::move(function));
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
    if (index >= shortcuts.size() || shortcuts[index].kind != Shortcut::Kind::Literal) return {};
    const auto text = reinterpret_cast<const char*>(code.data()) + index + 2;
    return std::string_view(text, static_cast<std::size_t>(shortcuts[index].operand));
}

std::span<const std::uint8_t> ScriptImage::BytesAt(std::int32_t position, std::size_t count) const {
    const auto start = static_cast<std::size_t>(position);
    if (position < 0 || start > code.size() || count > code.size() - start) ThrowIndex(position, code.size());
    return std::span(code).subspan(start, count);
}

std::string_view ScriptImage::TextAt(std::int32_t position) const {
    const std::string_view all(reinterpret_cast<const char*>(code.data()), code.size());
    const auto end = position < 0 ? all.npos : all.find('\0', static_cast<std::size_t>(position));
    if (end == all.npos) ThrowIndex(position, code.size());
    return all.substr(static_cast<std::size_t>(position), end - static_cast<std::size_t>(position));
}

}  // namespace mirelane
