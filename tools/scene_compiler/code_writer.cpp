/*
 * Appends units to a byte buffer and notes which operands name a label. Jumps can therefore be
 * written before their target is known; Finish puts the literals behind the code and then fills in
 * the places.
 */
#include "tools/scene_compiler/code_writer.h"

namespace mirelane {

CodeWriter::CodeWriter() {
    Place(literals[""] = NewLabel());
    Emit(UnitKind::StringLiteral);
    EmitText({"", 1});
}

CodeWriter::Label CodeWriter::NewLabel() {
    labels.push_back(0);
    return labels.size() - 1;
}

void CodeWriter::Emit(UnitKind kind, std::uint32_t flags) {
    const auto number = static_cast<std::uint32_t>(kind);
    // The upper bits of the kind stand beside the mark 0xA: a kind of 0x123 would become A1 23.
    code.push_back(static_cast<std::uint8_t>(0xA0 | number >> 8));
    code.push_back(static_cast<std::uint8_t>(number));
    // These two end after two bytes; the others have two bytes of flags, and four more where there
    // is an operand.
    if (kind == UnitKind::TextEnd || kind == UnitKind::StringLiteral) return;
    code.push_back(static_cast<std::uint8_t>(flags));
    code.push_back(static_cast<std::uint8_t>(flags >> 8));
}

void CodeWriter::Emit(UnitKind kind, std::uint32_t flags, std::int32_t operand) {
    Emit(kind, flags | HasImmediate);
    EmitNumber(operand);
}

void CodeWriter::EmitTo(UnitKind kind, Label target) {
    // Notes where the unit begins, so this comes before Emit; Finish replaces the 0.
    jumps.emplace_back(Position(), target);
    Emit(kind, 0, 0);
}

void CodeWriter::EmitLiteral(const std::string& text) {
    const auto [literal, isNew] = literals.try_emplace(text);
    if (isNew) literal->second = NewLabel();
    EmitTo(UnitKind::LoadImmediate, literal->second);
}

void CodeWriter::EmitText(std::string_view text) { code.insert(code.end(), text.begin(), text.end()); }

void CodeWriter::EmitNumber(std::int32_t number) {
    code.resize(code.size() + sizeof number);
    StoreLE(code.data() + code.size() - sizeof number, number);
}

void CodeWriter::SetOperand(std::int32_t unit, std::int32_t operand) {
    // Two bytes of kind and two of flags come first.
    StoreLE(code.data() + unit + 4, operand);
}

Bytes CodeWriter::Finish() {
    for (const auto& [text, label] : literals) {
        if (text.empty()) continue;
        Place(label);
        Emit(UnitKind::StringLiteral);
        EmitText(text);
        EmitText({"", 1});
    }
    EmitText({"", 1});  // a unit of one byte is only read where another byte follows
    for (const auto& [unit, label] : jumps) SetOperand(unit, PositionOf(label));
    // Moves the code out, so this is the writer's last call.
    return std::move(code);
}

}  // namespace mirelane
