/*
 * Puts a text on the label with its letters hidden, then fades them in one after another. The text
 * comes whole through `SetText`, or in pieces through `AppendText` until `ShowPending` puts them
 * on the label. `StartReveal` then works out when each letter starts, and `UpdateCharacter`,
 * hooked into the view, sets its alpha from the time passed. During fast forward the text is only
 * noted and no reveal starts.
 */
#include "game/message/window/message_panel.h"

#include "engine/base/clock.h"
#include "game/core/game_api.h"
#include "game/core/game_main.h"
#include "game/core/game_state_controller.h"
#include "game/core/system_api.h"
#include "game/foundation/game_time.h"
#include "game/foundation/utilities/indexed_object_array.h"
#include "game/message/text/player_style.h"
#include "game/message/window/message_panel_text.h"
#include "game/platform/system_manager.h"

namespace mirelane {

static const Registered<MessagePanel> registeredMessagePanel;

bool HasReadings(std::int32_t language) {
    using enum GameLanguage;
    const auto is = [language](GameLanguage other) { return language == static_cast<std::int32_t>(other); };
    return is(Japanese) || is(ChineseSimplified) || is(ChineseTraditional);
}

void MessagePanel::Awake() {
    label = RequireComponent<RichTextLabel>(*this);
    view = RequireComponent<TextLabelView>(*this);
    view->characterHook = Bind(this, &MessagePanel::UpdateCharacter);
    label->raycastTarget = false;
}

void MessagePanel::Start() {
    if (shownText.empty()) Setup("");  // prefabs may have a sample there
}

void MessagePanel::OnDestroy() {
    if (!GameStateController::HasInstance()) return;  // the options have a panel too
    // Another panel may have become the sink meanwhile, and must stay it.
    if (ScriptRuntime* const scripts = GameApi::GetRuntime(); scripts && scripts->textSink == this)
        scripts->textSink = nullptr;
}

void MessagePanel::Setup(std::string text) {
    pendingText.clear();
    SetText(std::move(text));
}

void MessagePanel::SetText(std::string text) {
    shownText = std::move(text);
    isSetUp = false;
    if (SystemApi::IsFastForward()) return;

    ApplyPlayerWords(*label);
    label->SetFaceAmount(faceAmount);
    label->SetEffectLayerColour(layerColour);
    label->SetEffectLayerAmount(layerAmount);
    view->SetText(shownText);
    SetLettersVisible(false);
    // Only `UpdateCharacter` moves a reveal on, and an empty text has no letters to update.
    if (shownText.empty()) reveal.reset();
}

bool MessagePanel::ShowPending() {
    if (isSetUp) return false;
    Setup(std::exchange(pendingText, {}));
    // `SetText` has just set this to false by way of `Setup`, so it can become true only
    // afterwards.
    return isSetUp = true;
}

void MessagePanel::Clear() {
    pendingText.clear();
    shownText.clear();
    isSetUp = false;
}

void MessagePanel::Blank() {
    reveal.reset();
    view->SetText("");
}

bool MessagePanel::AppendText(std::string_view text) {
    pendingText += text;
    return true;
}

void MessagePanel::StartReveal(float duration) {
    reveal.reset();
    if (SystemApi::IsFastForward()) return;  // the label has an older text
    if (duration <= 0) return SetLettersVisible(true);

    // At a duration of 0.1, letters start 0.08 apart and fade for 0.12, so they overlap. Three
    // letters start at 0, 0.08 and 0.16, and the reveal ends at 0.28.
    const float step = 0.8f * duration;
    Reveal started;
    started.fade = 1.2f * duration;
    float cursor = 0, wordStart = 0;
    for (std::size_t i = 0; i < view->states.size(); ++i) {
        // Each slot gets an entry, even an empty one, so that `starts` keeps the indexes of the
        // view's states.
        started.starts.push_back(0);
        if (!view->states[i]) continue;
        const CharacterRecord& record = view->states[i]->record;
        if (record.reading) {  // comes with the last letter of its word
            started.starts.back() = wordStart;
        } else {
            if (i > 0) cursor += record.wait > 0 ? record.wait : step;
            started.starts.back() = cursor;
            // Readings take this time, so they have to follow the letters of their word in the
            // list.
            if (record.lastBase) wordStart = cursor;
        }
        started.end = std::max(started.end, started.starts.back() + started.fade);
    }
    SetLettersVisible(false);
    if (started.end > 0) reveal = std::move(started);  // else there is no letter to be seen
}

void MessagePanel::CompleteReveal() {
    reveal.reset();
    SetLettersVisible(true);
}

float MessagePanel::ReadingTime(float pause) const {
    constexpr float shortest = 1.0f / 32;         // for a letter, by those who want no pause
    constexpr char32_t firstWideLetter = 0x2e80;  // such a letter says as much as two others
    // Ten wide letters make 8 + 20 = 28; at a pause of 1 that is 28 / 32 * 2 = 1.75 seconds.
    float letters = 8;                            // the shortest line has to be noticed
    for (const CharacterRecord& record : label->GetCharacterRecords())
        if (!record.reading) letters += record.character < firstWideLetter ? 1 : 2;
    return letters * shortest * (1 + pause);
}

void MessagePanel::SetLettersVisible(bool visible) {
    view->ForEachState([visible](DisplayObjectState& state) { state.colour.a = visible; });
}

void MessagePanel::UpdateCharacter(int index, DisplayObjectState& state) {
    if (!reveal) return;
    // The hook runs for each letter, but time may move on only once a frame, or long texts would
    // appear faster. `CompleteReveal` drops the reveal, so nothing below may run after it.
    if (std::exchange(reveal->frame, Clock::Frame()) != Clock::Frame()) {
        if (!pauseAware || !GameMain::IsPaused()) reveal->time += GameTime::DeltaTime() * revealSpeed;
        if (reveal->time >= reveal->end) return CompleteReveal();
    }
    // A letter beyond the list keeps its alpha. One that starts at 0.08 with a fade of 0.12 is at
    // half when the time is 0.14.
    if (index < std::ssize(reveal->starts))
        state.colour.a = Clamp01((reveal->time - At(reveal->starts, index)) / reveal->fade);
}

void MessagePanel::SetAlternateLayout(bool on) {
    label->alternateLayout = on;
    label->style.lineSpacing = IndexedObjectArray::GetAt(lineSpacings, on);
}

}  // namespace mirelane
