#pragma once

#include "game/core/system_core.h"

/// The way to the SystemCore for the whole game: scenes, texts and scripts, fades, and switches of the
/// running scene. Without a core nothing happens, and the answers are the plain defaults.
namespace mirelane::SystemApi {

/// The number that a script or a label has by its name; 0 without a name.
std::uint32_t NameToId(std::string_view name);

// Scenes. They are shown on the owner's page.

void RequestScene(const Ref<UiItemGroup>& owner, std::uint32_t recordId, std::uint32_t value);
void RequestSceneByName(const Ref<UiItemGroup>& owner, std::string_view record, std::string_view entry);
void StartScene(const Ref<UiItemGroup>& owner, const TableRecordSource& source, std::uint32_t recordId,
                std::uint32_t value);
void StartSceneByName(const Ref<UiItemGroup>& owner, const TableRecordSource& source, std::string_view record,
                      std::string_view entry);
/// Goes on from a saved state.
void RequestRestoreWithOwner(const Ref<UiItemGroup>& owner, Bytes savedData, RestoreKind kind,
                             bool dropTable);
void RequestRestore(Bytes savedData, RestoreKind kind, bool dropTable);
void ReleaseScene(bool dropOwner, bool dropTable);
/// A scene runs, or is on its way.
bool HasScene();
/// The last one that was asked for can't be had.
bool HasSceneFailed();
/// A scene or a language's texts are still being loaded.
bool IsScenePending();

// Texts.

/// Empty for a text that isn't there.
std::string GetText(std::int32_t id);
std::string GetTextByKey(std::string_view key);
void RequestTableLoad(int language);
void RequestCurrentTableLoad();
bool IsTableLoading();

// The scripts of the running scene; a slot is a thread.

bool ApplyRecord(int slot, std::uint32_t recordId, std::uint32_t value);
bool ApplyRecordByName(int slot, std::string_view record, std::string_view entry);
bool ApplyRecordToSlot(int slot, std::uint32_t recordId, std::uint32_t value);
bool ApplyRecordToSlotByName(int slot, std::string_view record, std::string_view entry);
void ReloadSlots();
std::vector<std::string> GetSlotNames();
void StopThread(int thread);

// What the player has seen, by archive.

void SetAssetMark(std::string_view archive, std::string_view asset, bool on);
bool IsAssetMarked(std::string_view archive, std::string_view asset);

// The core's part of a snapshot.

void WriteState(ByteStreamWriter& writer);
void ReadState(ByteStreamReader& reader);
void SkipState(ByteStreamReader& reader);
/// Also loads the scripts that have changed.
void ReadStateAndRelaunch(ByteStreamReader& reader);

/// A new story begins with plain variables, fades and advance options.
void ResetState();
void ResetFade(bool withVariables);
/// Fades the colour of one of the three layers above the scene, 0 to 2.
void StartOverlayFade(int index, Color from, Color to, float duration);

/// Opens the system screen, which is told the two texts; an error when it doesn't come.
Ref<UiPage> OpenWindowAsync(std::string first, std::string second, std::function<void(GameObject&)> closed);
Ref<IUiMenuHook> GetScreenComponent();
void RegisterScreenComponent(const Ref<IUiMenuHook>& component);

// Switches and settings.

void SetTimeScale(float scale);
float GetScaledDeltaTime();
float GetWaitExponent();
float GetSpeedFactor();
VariableTable* GetVariableTable();
std::string GetSceneLabel();
void SetSceneLabel(std::string label);
std::string GetDefaultSceneFile();
void SetDefaultSceneFile(std::string name);
Color GetTintColourA();
Color GetTintColourB();
/// The story runs through unseen.
bool IsFastForward();
void SetFastForward(bool on);
/// The player wants to go back to the previous line, or is on the way there.
bool IsReturnRequested();
void SetReturnRequest(bool on);
/// The history lies over the scene.
bool IsOverlayOpen();
void SetOverlayOpen(bool on);
bool GetViewFlag();
void SetViewFlag(bool on);
/// Whether the next scene appears by itself.
void SetFadeInOnStart(bool on);
/// Whether that scene appears out of the colour that the screen had when it was saved.
bool IsCustomFadeColor();
void SetCustomFadeColor(bool on);

/// The easing of that number, or -1.
int GetPropertyKind(int id);

}  // namespace mirelane::SystemApi
