/*
 * Reads a content file of named actions and answers how strongly each one is in use. Reading turns
 * every binding into one variant, so a wrong button name fails on loading and not during play.
 * Nothing is remembered between two questions: Value and Vector look at the current devices each
 * time, so their answers change when input is stepped.
 */
#include "engine/input/actions.h"

#include <algorithm>

#include "engine/assets/asset_kind.h"
#include "engine/base/enum_names.h"
#include "engine/base/errors.h"
#include "engine/base/json.h"

namespace engine {
namespace {

InputActions* MakeActions(AssetFile& file) { return new InputActions(file.AsJson()); }
const RegisteredAssets registered{AssetKind::Of<MakeActions>(".actions")};

// A missing device counts as not held, and a pad button counts on whichever pad holds it. Keys go
// through PlaceOf, so that a letter follows the player's layout.
float ValueOf(const Input::Button& button) {
    const Devices& devices = Input::Now();
    const auto held = [&]<class B>(B b) {
        if constexpr (std::is_same_v<B, Key>)
            return devices.keyboard && (*devices.keyboard)[devices.keyboard->PlaceOf(b)].held;
        else if constexpr (std::is_same_v<B, MouseButton>)
            return devices.mouse && (*devices.mouse)[b].held;
        else
            return std::any_of(devices.pads.begin(), devices.pads.end(),
                               [b](const Pad& pad) { return pad[b].held; });
    };
    return std::visit(held, button) ? 1.0f : 0.0f;
}

// Compares squared lengths, which spares the root. On a tie the first one stays, so the earlier
// binding wins.
Vector2 Strongest(Vector2 a, Vector2 b) { return Dot(b, b) > Dot(a, a) ? b : a; }

Input::Button ReadButton(const Json& name) {
    const auto button = Input::FindButton(name.AsString());
    if (!button) name.Fail("there is no button \"" + name.AsString() + "\"");
    return *button;
}

}  // namespace

InputAction::InputAction(const Json& list) {
    for (const Json& binding : list.Items()) bindings.push_back(Read(binding));
}

InputAction::Binding InputAction::Read(const Json& binding) {
    if (binding.Is(Json::Kind::Object)) {
        const auto up = ReadButton(binding["up"]), down = ReadButton(binding["down"]);
        if (!binding.Find("left") && !binding.Find("right"))
            return Directions{up, down, Key::None, Key::None};
        // With one of left and right given, both are read. With neither, both are the same
        // Key::None above and cancel out to x = 0.
        return Directions{up, down, ReadButton(binding["left"]), ReadButton(binding["right"])};
    }
    const std::string& name = binding.AsString();
    if (name == "Mouse.Wheel") return Wheel();
    if (name == "Mouse.Position") return Pointer();
    // Sticks are tried first; "Pad.A" is none of them and goes on to ReadButton.
    if (name.starts_with("Pad."))
        if (const auto stick = FindMember<PadStick>(name.substr(4))) return *stick;
    return ReadButton(binding);
}

float InputAction::Value() const {
    // Vector passes over single buttons, so they are added here, each worth 1 while held. The
    // lengths are not scaled to match: one notch of the wheel counts 120.
    float value = Length(Vector());
    for (const Binding& binding : bindings)
        if (const auto* button = std::get_if<Input::Button>(&binding))
            value = std::max(value, ValueOf(*button));
    return value;
}

Vector2 InputAction::Vector() const {
    const Devices& devices = Input::Now();
    Vector2 strongest;
    for (const Binding& binding : bindings) {
        if (const auto* stick = std::get_if<PadStick>(&binding)) {
            for (const Pad& pad : devices.pads)
                strongest = Strongest(strongest, pad.sticks[static_cast<std::size_t>(*stick)]);
        } else if (std::holds_alternative<Wheel>(binding)) {
            if (devices.mouse) strongest = Strongest(strongest, devices.mouse->wheel);
        } else if (std::holds_alternative<Pointer>(binding)) {
            if (devices.mouse) strongest = Strongest(strongest, devices.mouse->position);
        } else if (const auto* four = std::get_if<Directions>(&binding)) {
            const Vector2 sum{ValueOf(four->right) - ValueOf(four->left),
                              ValueOf(four->up) - ValueOf(four->down)};
            // Up and right together give (1, 1), which shrinks to about (0.71, 0.71); up and down
            // together cancel out.
            strongest = Strongest(strongest, Normalised(sum));  // like a stick, no longer in the corners
        }
    }
    return strongest;
}

InputActions::InputActions(const Json& file) {
    for (const auto& [action, bindings] : file.Members()) actions.emplace(action, bindings);
}

const InputAction& InputActions::operator[](std::string_view action) const {
    const auto found = actions.find(action);
    if (found == actions.end()) throw KeyError("there is no input action \"" + std::string(action) + "\"");
    return found->second;
}

}  // namespace engine
