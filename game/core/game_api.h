#pragma once

#include "game/core/game_state_controller.h"

/// The way to the running story for the whole game. Without one nothing happens, and the answers are the
/// plain defaults.
namespace mirelane::GameApi {

/// The story's script threads; null while there is no story.
ScriptRuntime* GetRuntime();

// The story's life.

void NewGame(std::span<const int> stackSizes, Bytes script, std::uint32_t entryKey);
void NewGameAtLabel(std::span<const int> stackSizes, Bytes script, std::string_view label);
void ReleaseScript();
/// Gives its scripts all that the game's can call.
void RegisterBuiltins();
/// There is a story.
bool GetLayerFlag();
/// It can be seen.
bool IsStarted();
void SetStarted();
/// It is not over yet.
bool IsStoryActive();
bool IsRestoring();

// Scripts.

/// So that a saved place in it can be read back.
void LoadScript(int thread, Bytes script);
/// The thread begins it when its run ends.
void SetPendingCode(int thread, Bytes script, std::uint32_t entryKey);
void SetPendingCodeAtLabel(int thread, Bytes script, std::string_view label);
int GetThreadCount();

// Lines. An offset counts from the first line of the main script.

/// The story waits at its line: it goes into the history, and what sounds next belongs to the next one.
void EnterClickWait(bool asLine);
void MarkLineRead(std::int32_t offset);
void MarkCurrentLineRead();
bool IsLineRead(std::int32_t offset);
/// -1 without a message window.
std::int32_t GetItemLineId();
// These tell of the line that went into the history last.
std::int32_t GetRecordedLineValue();
std::int32_t GetRecordedLineId();

// Flags that scripts keep for the installation. One that isn't there is off, and stays so.

void SetFlagAt(std::int32_t bank, std::int32_t bit);
bool IsFlagSetAt(std::int32_t bank, std::int32_t bit);

// Switches of the running story.

bool IsMenuLocked();
void SetMenuLock(bool on);
void SetSkipBlocked(bool on);
/// Lets the look ahead rest.
void SetShadowPaused(bool on);
// Beware: true switches these off.
void SetLineMarkA(bool off);
void SetLineMarkB(bool off);
void SetLineRecording(bool off);
bool IsLineMarkA();
bool IsLineMarkB();
bool IsLineRecording();

bool OpenMenuWindow1();
bool OpenMenuWindow2();

// The look of the whole screen; null without a story's controller.

DisplayState* GetDisplayState();
ScreenEffectParams* GetScreenEffect();
TintSet* GetTint();
/// The display state lies over the screen.
bool GetCameraStateFlag();
void ApplyCameraState(bool on);
void ApplyCurve(bool on);
bool IsEffectActive(int kind);
bool IsEffectRunning(int kind);
std::optional<ValueCurve> GetSharedCurve();
void SetSharedCurve(std::optional<ValueCurve> curve);

// The running state, the last part of every snapshot.

void WriteState(ByteStreamWriter& writer);
Task<> RestoreAsync(SharedReader reader);

}  // namespace mirelane::GameApi
