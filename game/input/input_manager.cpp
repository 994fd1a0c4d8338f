/*
 * Keeps the players by number, steps them in each update and answers questions about their buttons
 * and sticks. Players found below the object at Awake are numbered from 0; later ones come and go
 * through OnPlayerJoined and OnPlayerLeft. Static questions pass through GetPlayer, which decides
 * who counts as player 0 and gives null without a manager or player, so they then read false or
 * zero.
 */
#include "game/input/input_manager.h"

#include "engine/base/enum_names.h"
#include "engine/input/input.h"

namespace mirelane {
namespace {

const Registered<InputManager> registeredInputManager;

/// Who joins an empty game gets this number, and is player 0 to everybody as long as he does something.
constexpr int activePlayer = 99;
// Holds for players who join; the numbers that Awake gives aren't checked against it.
constexpr int mostPlayers = 8;

}  // namespace

const KeyedTable<InputButton, std::string>& InputManager::GetButtonNames() {
    static const auto names = [] {
        KeyedTable<InputButton, std::string> table;
        // Count is itself a member of the enum and must not become a button.
        for (const auto& [name, number] : MembersOf<InputButton>())
            if (number < static_cast<int>(InputButton::Count))
                table.Set(static_cast<InputButton>(number), std::string(name));
        return table;
    }();
    return names;
}

const KeyedTable<std::string, InputButton>& InputManager::GetButtonIds() {
    static const auto ids = [] {
        using enum InputButton;
        KeyedTable<std::string, InputButton> table;
        for (const auto& [button, name] : GetButtonNames()) table.Set(name, button);
        // More names for buttons that are in the table already. They work in this direction alone:
        // "A" gives South, but GetButtonNames still calls it "South".
        for (const auto& [name, button] : std::initializer_list<std::pair<const char*, InputButton>>{
                 {"A", South}, {"B", East}, {"X", West}, {"Y", North}, {"Confirm", South}, {"Cancel", East}})
            table.Set(name, button);
        return table;
    }();
    return ids;
}

bool InputManager::Test(int player, std::string_view action, bool ButtonFlags::*flag) {
    const auto state = GetPlayer(player);
    return state && state->TestButton(action, flag);
}

bool InputManager::Test(int player, InputButton button, bool ButtonFlags::*flag) {
    // Without a manager the answer is false before the name is even looked up.
    return HasInstance() && Test(player, GetButtonNames().Get(button), flag);
}

bool InputManager::TestAny(std::span<const InputButton> buttons, bool ButtonFlags::*flag) {
    // Asks for player 0, and so for the active player while there is one. An empty list gives
    // false.
    return std::ranges::any_of(buttons, [flag](InputButton button) { return Test(0, button, flag); });
}

Vector2 InputManager::Read(int player, Vector2 PlayerInputState::*stick) {
    const auto state = GetPlayer(player);
    return state ? (*state).*stick : Vector2();
}

bool InputManager::IsPadInUse() {
    const auto player = GetPlayer(0);
    return player && player->usesPad;
}

Vector2 InputManager::GetScroll() { return With<InputManager>(Vector2(), &InputManager::scroll); }

Ref<PlayerInputState> InputManager::GetPlayer(int player) {
    return With<InputManager>(Ref<PlayerInputState>(), [player](InputManager& manager) {
        const auto active = manager.players.TryGetOrNull(activePlayer);
        // The joined player stands in for number 0 only while active; otherwise 0 means the entry
        // with that number, if any. Every other number is taken literally.
        return player == 0 && active && active->active ? active : manager.players.TryGetOrNull(player);
    });
}

float InputManager::GetRepeatDelay() {
    return With<InputManager>(0.0f, [](InputManager& input) { return input.repeat.delay; });
}
float InputManager::GetRepeatInterval() {
    return With<InputManager>(0.0f, [](InputManager& input) { return input.repeat.interval; });
}
void InputManager::SetRepeatDelay(float seconds) {
    With<InputManager>([seconds](InputManager& input) { input.repeat.delay = seconds; });
}
void InputManager::SetRepeatInterval(float seconds) {
    With<InputManager>([seconds](InputManager& input) { input.repeat.interval = seconds; });
}

Vector2 InputManager::GetDeadZone() { return With<InputManager>(Vector2(), &InputManager::deadZone); }

void InputManager::SetDeadZone(Vector2 zone) {
    With<InputManager>([zone](InputManager& input) {
        input.deadZone = zone;
        // Each player has a dead zone of his own, which Take filled in, so a change has to be
        // handed on. An entry can be null until the next OnUpdate clears it away.
        for (auto& [number, player] : input.players)
            if (player) player->deadZone = zone;
    });
}

void InputManager::Describe(Description& d) {
    d.Field("repeat", &InputManager::repeat);
    d.Field("deadZone", &InputManager::deadZone);
    d.Method("OnPlayerJoined", &InputManager::OnPlayerJoined);
    d.Method("OnPlayerLeft", &InputManager::OnPlayerLeft);
}

void InputManager::Awake() {
    CheckInstance();
    RequireComponent<PlayerInputManager>(*this)->SetEnabled(false);
    // Once a player is found here the game no longer counts as empty: with 0 and 1 taken, the next
    // to join becomes 2 and not 99.
    for (int number = 0; const auto& player : FindAllBelow<PlayerInputState>(true)) Take(*player, number++);
}

void InputManager::Take(PlayerInputState& player, int number) {
    // Must match the key in the table, because OnPlayerLeft removes by this number.
    player.number = number;
    player.repeat = repeat;
    player.deadZone = deadZone;
    players.Set(number, &player);
}

void InputManager::OnPlayerJoined(Ref<PlayerInput> joined) {
    PlayerInputState& player = *RequireComponent<PlayerInputState>(*joined);
    player.transform->SetParent(transform);
    // The first to join an empty table gets 99, the next 0, then 1. A number that became free is
    // given out again, the lowest first.
    int number = players.Count() == 0 ? activePlayer : 0;
    while (players.ContainsKey(number)) ++number;
    // With 0 to 7 taken the search ends at 8 and the player isn't entered, so OnUpdate doesn't
    // step him.
    if (number < mostPlayers || number == activePlayer) Take(player, number);
}

void InputManager::OnPlayerLeft(Ref<PlayerInput> left) {
    players.RemoveIfPresent(RequireComponent<PlayerInputState>(*left)->number);
}

void InputManager::OnUpdate(int) {
    // Some went without leaving.
    players.RemoveValuesWhere([](const Ref<PlayerInputState>& player) { return !player; });
    // The removal above has to come first, since this loop uses each player without a null check.
    for (auto& [number, player] : players)
        if (player->IsAwake()) player->Step();
    if (const auto& mouse = Input::Now().mouse) scroll = mouse->wheel;
}

void InputManager::OnDestroy() {
    SingletonBehaviour::OnDestroy();
    // Goes through a copy, so that players being removed from the table meanwhile can't disturb
    // the loop.
    for (const auto& player : players.ValuesToArray()) Destroy(player);
}

}  // namespace mirelane
