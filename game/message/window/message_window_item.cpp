/*
 * Runs one message window: it fades and slides it, hands names and texts to their labels, times
 * the wait mark, and saves and restores it all. Names pass through GiveName and texts through
 * GiveText, which also tell EntryStore unless a snapshot is being read. GiveText only marks the
 * wait mark as pending; Tick then asks for it once the reveal is over and input is enabled. What a
 * snapshot holds is gathered in `state`, while Awake must have run first, since it finds the view
 * and notes the home position.
 */
#include "game/message/window/message_window_item.h"

#include "game/animation/transform_ext.h"
#include "game/core/advance_api.h"
#include "game/core/game_main.h"
#include "game/core/game_variables.h"
#include "game/core/system_api.h"
#include "game/foundation/parameters.h"
#include "game/foundation/utilities/scoped_value.h"
#include "game/message/history/entry_store.h"
#include "game/message/window/message_panel.h"
#include "game/platform/system_manager.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/ui/menus/ui_menu_item.h"

namespace mirelane {
namespace {

const Registered<MessageWindowItem> registeredMessageWindowItem;

constexpr float slidOutHeight = -790, nameFade = 1.0f / 12;

}  // namespace

void MessageWindowItem::Describe(Description& d) {
    d.Field("namePlate", &MessageWindowItem::namePlate);
    d.Field("content", &MessageWindowItem::content);
    d.Field("waitMark", &MessageWindowItem::waitMark);
    d.Field("nameText", &MessageWindowItem::nameText);
    d.Field("panel", &MessageWindowItem::panel);
    d.Field("waitMarkWaitsForVoice", &MessageWindowItem::waitMarkWaitsForVoice);
}

void MessageWindowItem::Awake() {
    view = RequireComponent<ViewComponent>(*this);
    Require(content, *this, "content");
    Require(nameText, *this, "nameText");
    Require(panel, *this, "panel");
    Listen(false, false);
    view->alphaFactor = 0;
    home = transform->LocalPosition();
    // This and the next call are virtual, so a subclass must have its own parts ready before it
    // calls this Awake.
    ShowName("", 0);
    ShowWaitMark(false);
}

void MessageWindowItem::Start() {
    if (const auto font = AssetBundleManager::GetCurrentFontAsset()) SetFont(font);
}

// The window.

void MessageWindowItem::StopMoving() {
    if (slide) slide->Stop();
    DisplayAnim::Stop(*view);
}

// Notes what is heard as well as applying it, so that SetContent can carry it over to another
// image.
void MessageWindowItem::Listen(bool toPointers, bool toKeys) {
    content->raycastTarget = hearsPointers = toPointers;
    hearsKeys = toKeys;
    if (const auto keys = content->GetComponent<UiMenuItem>()) keys->interactable = toKeys;
}

void MessageWindowItem::SetContent(const Ref<Image>& image) {
    // Copied first, because silencing the old image overwrites both flags. Before there is any
    // content they are simply false.
    const bool toPointers = hearsPointers, toKeys = hearsKeys;
    if (content) Listen(false, false);
    content = image;
    Listen(toPointers, toKeys);
}

void MessageWindowItem::Show(float duration) {
    // A window that is shown but slid out also stops here; only SlideIn brings that one back.
    if (state.shown) return;
    StopMoving();
    TransformExt::SetLocalPositionY(*transform, home.y);
    view->colour = Color::White();
    view->alphaFactor = 0;
    FadeTo(1, duration);
    Listen(true, true);
    state.shown = state.slidIn = true;
}

void MessageWindowItem::Hide(float duration) {
    if (!state.shown) return;
    StopMoving();
    FadeTo(0, duration);
    Listen(false, false);  // so that they reach a window that can be seen
    state.shown = false;
    state.slidIn = true;  // else the player would have to bring it back for the next line, and could not
}

void MessageWindowItem::FadeTo(float factor, float duration) {
    if (SystemApi::IsFastForward() || duration <= 0)
        view->alphaFactor = factor;
    else
        DisplayAnim::PlayMaterialFade(*view, factor, duration);
}

void MessageWindowItem::SlideIn(float duration) {
    // Needs no check of `shown`: Show and Hide both set `slidIn`, so it is false only while the
    // window is shown but put aside.
    if (!state.slidIn) Slide(true, duration);
}

void MessageWindowItem::SlideOut(float duration) {
    if (state.shown && state.slidIn) Slide(false, duration);
}

void MessageWindowItem::Slide(bool in, float duration) {
    StopMoving();
    // A fade by FadeTo that was just cut short could have left the factor below 1, so the slide
    // starts from a full factor and fades by the other means.
    view->alphaFactor = 1;
    DisplayAnim::PlayFade(*view, in, duration);
    slide = TransformExt::TweenLocalMoveY(*transform, in ? home.y : slidOutHeight, duration);
    // Out of sight, the window gives up the pointers but still hears the keys.
    Listen(in, true);
    state.slidIn = in;
}

void MessageWindowItem::SetOpacity(float value) {
    if (const auto body = content->GetComponent<ViewComponent>()) body->SetAlpha(value);
}

// Tick repeats this, so while the setting has a key, an opacity given from elsewhere lasts only
// until the next Tick.
void MessageWindowItem::ApplyPlayersOpacity() {
    const SettingKeys* const keys = GameMain::GetConfigStore();
    if (keys && !keys->previewAlphaKey.empty()) SetOpacity(Parameters::GetFloat(keys->previewAlphaKey));
}

// The name.

void MessageWindowItem::SetNameById(std::int32_t textId, float fadeDuration) {
    GiveName(SystemApi::GetText(textId), textId, fadeDuration);
}

void MessageWindowItem::GiveName(const std::string& name, std::int32_t textId, float fadeDuration) {
    state.nameTextId = textId;
    // A name given after a deferred Clear has to survive the next text, so the request to clear it
    // is dropped.
    clearNameAtNextText = false;
    if (!restoring) EntryStore::SetCurrentName(name, textId);
    ShowName(name, fadeDuration);
    nameText->SetText(name);
}

void MessageWindowItem::ShowName(const std::string& name, float fadeDuration) {
    // Asked for here and not in Awake, since a subclass with its own ShowName may leave this plate
    // unset.
    ViewComponent& plate = *Require(namePlate, *this, "namePlate");
    // The truth value becomes the fade's target: 1 with a name, 0 without.
    const float factor = !name.empty();
    DisplayAnim::Stop(plate);
    if (fadeDuration > 0)
        DisplayAnim::PlayMaterialFade(plate, factor, fadeDuration);
    else
        plate.alphaFactor = factor;
}

// The text.

void MessageWindowItem::SetTextById(std::int32_t textId, float revealDuration) {
    GiveText(SystemApi::GetText(textId), textId, revealDuration);
}

void MessageWindowItem::GiveText(const std::string& text, std::int32_t textId, float revealDuration) {
    const bool hasReadings = HasReadings(SystemManager::GetLanguageIndex());
    const SettingKeys* const keys = GameMain::GetConfigStore();
    panel->SetAlternateLayout(hasReadings);
    const bool isOptional = keys && !keys->markupKeepKey.empty();
    // Readings need a language that has them. If the setting has a key, its value must also be
    // other than 0; without a key they are shown.
    panel->label->rubyShown = hasReadings && (!isOptional || Parameters::GetInt(keys->markupKeepKey) != 0);

    // Uses up the request of a deferred Clear, so that it empties the panel once and later texts
    // are appended again.
    const bool clears = std::exchange(clearAtNextText, false);
    if (text.empty() || clears) {
        panel->Clear();
        panel->Setup("");
    }
    if (std::exchange(clearNameAtNextText, false) && !text.empty()) SetName("", nameFade);
    panel->AppendText(text);
    if (!text.empty() && panel->ShowPending()) panel->StartReveal(revealDuration);

    state.textId = textId;
    if (!restoring) EntryStore::SetCurrentText(text, textId);
    // This also resets `markPending`, so the flag has to be set after it, or the mark would not
    // come for this text.
    SetWaitMarkVisible(false);
    markPending = true;
}

// With `now` the text goes at once, and the name too if asked. Otherwise two flags leave that to
// GiveText: after Clear(false, true), the next text that isn't empty first empties the panel and
// fades the name out, then is appended. Either way the id becomes -1, so a snapshot falls back on
// the text itself.
void MessageWindowItem::Clear(bool now, bool withName) {
    panel->Clear();
    if (now) {
        panel->Setup("");
        if (withName) SetName("", nameFade);
    }
    clearAtNextText = !now;
    clearNameAtNextText = !now && withName;
    state.textId = -1;
    SetWaitMarkVisible(false);
}

void MessageWindowItem::StartReveal(float duration) {
    // Without pending text neither the history nor the reveal is touched.
    if (!panel->ShowPending()) return;
    if (!restoring) EntryStore::SetCurrentText(panel->shownText);
    panel->StartReveal(duration);
}

void MessageWindowItem::CompleteReveal() { panel->CompleteReveal(); }
bool MessageWindowItem::IsRevealing() { return panel->IsRevealing(); }
float MessageWindowItem::ReadingTime(float pause) { return panel->ReadingTime(pause); }

void MessageWindowItem::SetReadTextColour(bool read) {
    const SettingKeys* const keys = GameMain::GetConfigStore();
    // The second tint needs a line that was read, a config store and a setting other than 0; in
    // all other cases the first is used.
    const bool isTinted = read && keys && Parameters::GetInt(keys->textColourKey) != 0;
    panel->label->SetFaceColour(isTinted ? SystemApi::GetTintColourB() : SystemApi::GetTintColourA());
}

void MessageWindowItem::SetFont(const Ref<Font>& font) {
    nameText->view->label->SetFont(font);
    panel->label->SetFont(font);
}

void MessageWindowItem::SetLineIndex(std::int32_t offset, std::int32_t index) {
    state.lineOffset = offset;
    state.lineIndex = index;
}

// The mark.

void MessageWindowItem::SetWaitMarkVisible(bool visible) {
    if (!visible) markPending = false;
    // A refusal leaves `markPending` as it is, so Tick asks again until the voice has ended.
    if (visible && waitMarkWaitsForVoice && Story::sound && Story::sound->IsVoicePlaying(-1)) return;
    // Tick keeps asking while the mark is up. Passing on changes alone keeps ShowWaitMark from
    // starting its animation again each time.
    if (std::exchange(markShown, visible) != visible) ShowWaitMark(visible);
}

void MessageWindowItem::Tick(float) {
    ApplyPlayersOpacity();
    if (markPending && !panel->GetText().empty() && !panel->IsRevealing() && AdvanceApi::IsInputEnabled())
        SetWaitMarkVisible(true);
}

// Snapshots.

void MessageWindowItem::WriteState(ByteStreamWriter& writer) {
    state.name = nameText->Text();
    state.text = panel->shownText;
    writer.Value(state);
}

void MessageWindowItem::ReadState(ByteStreamReader& reader) {
    state = reader.Read<State>();
    // Holds until the function returns, so GiveName and GiveText below leave EntryStore alone.
    const ScopedValue nothingNew(restoring, true);
    ApplyPlayersOpacity();
    transform->SetLocalPosition(home);  // a later line may have moved it
    // Worked out before Show and Hide, as both set `slidIn` to true and the saved value would be
    // lost.
    const bool aside = state.shown && !state.slidIn && IsRestoredAside();
    // Both methods return early if the state already matches, so it is flipped first. A saved
    // `true` becomes false here, and Show(0) then runs in full and sets it back to true.
    if (std::exchange(state.shown, !state.shown))  // whatever it is now, it has to change
        Show(0);
    else
        Hide(0);
    if (aside) {
        // The same place and listening as after SlideOut, but without the movement.
        TransformExt::SetLocalPositionY(*transform, slidOutHeight);
        view->SetAlpha(0);
        Listen(false, true);
        state.slidIn = false;
    }

    // A negative id means the name was given as text and is taken from the snapshot; otherwise it
    // is looked up anew. The line below follows the same rule.
    if (state.nameTextId < 0)
        SetName(state.name, 0);
    else
        SetNameById(state.nameTextId, 0);
    // GiveText appends, so the line from before the restore has to go first.
    panel->Clear();
    if (state.textId < 0)
        SetText(state.text, 0);
    else
        SetTextById(state.textId, 0);

    // With -1 there is no line to look up: it counts as unread, and AdvanceApi is not told.
    const bool read = state.lineIndex >= 0 && GameVariables::IsFlagSet(state.lineIndex);
    SetReadTextColour(read);
    if (state.lineIndex >= 0) AdvanceApi::SetLineRead(read);
    // Shown without waiting for Tick. If a voice holds it back, the pending flag that GiveText set
    // lets Tick try again.
    SetWaitMarkVisible(true);
}

}  // namespace mirelane
