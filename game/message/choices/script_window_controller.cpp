/*
 * Runs the window of choices as a page of the UI. ShowAsync opens the page and waits for its
 * content, the add calls fill that content with prefab instances, Show lays it out, and Update
 * steps it until it reports that it is over and the page is closed. While ShowAsync waits there is
 * a page but no group yet, which IsReady reports as not ready. The selection lives here and not in
 * the window, so it can still be read once the window has gone.
 */
#include "game/message/choices/script_window_controller.h"

#include "game/core/advance_api.h"
#include "game/core/game_api.h"
#include "game/core/game_main.h"
#include "game/core/scene/movie_task.h"
#include "game/foundation/parameters.h"
#include "game/message/choices/script_window_group.h"
#include "game/ui/open_page.h"

namespace mirelane {
namespace {

const Registered<ScriptWindowController> registeredScriptWindowController;

constexpr int choiceLayer = 3;

}  // namespace

void ScriptWindowController::Describe(Description& d) {
    d.Field("groupPrefab", &ScriptWindowController::groupPrefab);
    d.Field("choicePrefab", &ScriptWindowController::choicePrefab);
    d.Field("addonPrefab", &ScriptWindowController::addonPrefab);
    d.Field("closeDelay", &ScriptWindowController::closeDelay);
    d.Field("baseY", &ScriptWindowController::baseY);
    d.Field("spacing", &ScriptWindowController::spacing);
}

void ScriptWindowController::Awake() {
    if (CheckInstance()) Story::choices = this;
    Require(groupPrefab, *this, "groupPrefab");
    if (choicePrefab.empty()) throw StateError(ToText() + " has no name for choicePrefab");
}

void ScriptWindowController::OnDestroy() {
    SingletonBehaviour::OnDestroy();
    Close();
}

// The selection.

std::int32_t ScriptWindowController::GetSelection() {
    return With<ScriptWindowController>(-1, &ScriptWindowController::selection);
}

void ScriptWindowController::SetSelection(std::int32_t index) {
    With<ScriptWindowController>([index](ScriptWindowController& controller) {
        controller.selection = index;
        // The flag bank belongs to the window, so without one only the selection changes.
        if (controller.group) GameApi::SetFlagAt(controller.group->flagBank, index);
    });
}

// The window.

Task<> ScriptWindowController::ShowAsync(std::int32_t flagBank, float timeLimit, std::int32_t firstParameter,
                                         std::int32_t secondParameter) {
    CloseWindow();
    if (Story::messages) Story::messages->HideWaitMarks();  // a click doesn't go on any more
    UiPageOptions options;
    options.prefab = groupPrefab->gameObject;
    // The local copy stays with this call, while the member may change during the wait below.
    const auto opened = page = UiPageManager::OpenPage(choiceLayer, options);
    if (!opened) throw StateError("choices are shown, but there is no page manager");
    const auto content = co_await OpenedContent<ScriptWindowGroup>(opened);
    // CloseWindow empties the member and another ShowAsync replaces it. A call that comes back
    // late sees the difference and keeps its content out of group.
    if (!content || page != opened) co_return;  // it was closed meanwhile
    content->flagBank = flagBank;
    content->timeLimit = content->timeLeft = timeLimit;
    content->firstParameter = firstParameter;
    content->secondParameter = secondParameter;
    content->closeDelay = closeDelay;
    // Comes last because IsReady goes by group: whoever waits for it finds the parameters above
    // already set.
    group = content;
}

bool ScriptWindowController::IsReady() {
    return With<ScriptWindowController>(
        false, [](ScriptWindowController& controller) { return static_cast<bool>(controller.group); });
}

ScriptWindowGroup& ScriptWindowController::OpenGroup() const {
    if (!group) throw StateError(ToText() + " has no open window for choices");
    return *group;
}

void ScriptWindowController::AddChoiceText(std::string text, const ChoiceParameters& parameters) {
    // Asked for first, so that without a window the error comes before a choice is made that
    // nobody would own.
    ScriptWindowGroup& window = OpenGroup();
    const auto choice = AssetLookup::InstantiateNamed<IScriptChoice>(choicePrefab, *window.transform);
    window.AddChoiceText(choice, std::move(text), parameters);
}

void ScriptWindowController::AddChoiceTextId(std::int32_t textId, const ChoiceParameters& parameters) {
    ScriptWindowGroup& window = OpenGroup();
    const auto choice = AssetLookup::InstantiateNamed<IScriptChoice>(choicePrefab, *window.transform);
    window.AddChoiceTextId(choice, textId, parameters);
}

void ScriptWindowController::Show(std::int32_t focusedPosition, bool shuffle) {
    ScriptWindowGroup& window = OpenGroup();
    // The addon has to exist before Build, which places it above the column.
    if (window.timeLimit > 0 && !addonPrefab.empty())
        window.addon = AssetLookup::InstantiateNamed<IScriptWindowAddon>(addonPrefab, *window.transform);
    window.Build(focusedPosition, shuffle, baseY, spacing);
    if (!GameApi::IsRestoring()) GameApi::EnterClickWait(true);  // else the history knows the line
    const SettingKeys* keys = GameMain::GetConfigStore();
    if (keys && Parameters::GetInt(keys->messageChoiceKeyB) != 0) AdvanceApi::StopModes(false);
    isOpen = true;
}

void ScriptWindowController::FinishGroup() {
    if (group) group->Finish();
}

void ScriptWindowController::Update(float deltaTime) {
    if (!group) return;
    group->Update(deltaTime);
    // Checked right after the step, so the page closes in the same frame in which the group
    // finishes.
    if (!group->IsActive()) Close();
}

void ScriptWindowController::Close() {
    if (!page) return;
    CloseWindow();
    AdvanceApi::SetMenuWindow2Enabled(true);
}

void ScriptWindowController::SendPageState(UiPageState state) {
    // A group implies a page: CloseWindow resets both together, so page needs no check of its own.
    if (group) page->SetState(state);
}

void ScriptWindowController::CloseWindow() {
    if (!page) return;
    if (group) group->RequestClose();
    ClosePage(page);
    UiPageManager::SetMenuInputEnabled(true);  // the window may have held it back
    page = {};
    group = {};
    isOpen = false;
}

// Snapshots.

void ScriptWindowController::WriteState(ByteStreamWriter& writer) {
    // LoadAsync reads in this order: the selection, whether a window was there, and then that
    // window's own state.
    writer.Value(selection, static_cast<bool>(group));
    if (group) group->WriteState(writer);
}

Task<> ScriptWindowController::LoadAsync(SharedReader reader) {
    CloseWindow();
    reader->Value(selection);
    if (!reader->Read<bool>()) co_return;
    // These values only fill the gap: ReadState overwrites the bank, the limit and both parameters
    // with those of the snapshot.
    co_await ShowAsync(-1, 0, -1, -1);
    if (!group && !GameApi::IsRestoring()) co_return;  // the player has left the story that was to go on
    OpenGroup().ReadState(*reader);
}

}  // namespace mirelane
