#pragma once

#include <array>
#include <memory>

#include "engine/tasks/task.h"
#include "game/foundation/byte_stream.h"
#include "game/foundation/prelude.h"
#include "game/platform/saves/i_story_saves.h"

// Who takes part in the running story beside its scripts. Each manager has one of these roles and takes it
// when it wakes up:
//
//     void SoundManager::Awake() {
//         if (CheckInstance()) Story::sound = this;
//     }
//
// From then on the frame, the snapshots, the way back to earlier lines and the end of the story reach it.
namespace mirelane {

/// A saved state that is read over several frames. It keeps its bytes.
using SharedReader = std::shared_ptr<ByteStreamReader>;
SharedReader ReaderOf(Bytes bytes);

/// What every role has in common.
struct IStoryPart {
    virtual ~IStoryPart() = default;

    // The story's frame. Its time runs faster while the player skips.
    virtual void Step(float /*deltaTime*/) {}
    virtual void LateStep() {}

    /// All that it shows or plays for the story goes at once.
    virtual void Clear() {}

    // Its piece of a snapshot.
    virtual void WriteState(ByteStreamWriter&) {}
    virtual void ReadState(ByteStreamReader&) {}
    /// For a part that must get ready first. Nobody else reads on before it has finished.
    virtual Task<> ReadStateAsync(SharedReader reader);
};

/// The actors and effects on the stage.
struct IStoryObjects : IStoryPart {
    /// False as long as an object is still getting ready.
    virtual bool AreReady() = 0;
    /// Everything that was prepared appears, and what it replaces disappears.
    virtual void RevealAll() = 0;
    /// Moves all actors a little, as when the ground shakes.
    virtual void SetSharedOffset(Vector3 offset) = 0;
};

/// A message window with its line.
struct IStoryLine {
    virtual ~IStoryLine() = default;

    /// The line's number in the whole game, under which it counts as read.
    virtual std::int32_t GetLineIndex() = 0;
    virtual std::int32_t GetLineOffset() = 0;  // in its script
    virtual void SetLineIndex(std::int32_t offset, std::int32_t index) = 0;

    virtual bool IsRevealing() = 0;
    virtual void CompleteReveal() = 0;
    /// How long people look at the line who want such a pause after it, in seconds.
    virtual float ReadingTime(float pause) = 0;

    /// Not put aside by the player.
    virtual bool IsSlidIn() = 0;
    virtual void SlideIn(float duration) = 0;
    virtual void SlideOut(float duration) = 0;
};

/// The page with the message windows. The story waits for it to open.
struct IStoryMessages : IStoryPart {
    virtual void OpenPage() = 0;
    virtual bool IsPageOpen() = 0;
    /// It won't open: a window is missing.
    virtual bool HasPageFailed() { return false; }
    /// The window that the script writes to now, or null.
    virtual IStoryLine* CurrentLine() = 0;
    virtual void SelectFirstLine() = 0;
    /// The player goes on: no window asks for it any more.
    virtual void HideWaitMarks() = 0;
    /// Marks on the page tell how the story goes on by itself.
    virtual void ShowAdvanceMode(bool autoRunning, bool skipping, float skipSpeed) = 0;
};

/// The choices that a script offers. Scripts rest while they are open.
struct IStoryChoices : IStoryPart {
    virtual bool IsOpen() = 0;
    /// They close by themselves, without a choice.
    virtual void FinishGroup() = 0;
};

/// What lies over the whole picture, and the changes from one picture to the next.
struct IStoryEffects : IStoryPart {
    /// The present picture lies over a stage that is built anew (1), or fades away over what comes (2).
    virtual void StartTransitionKind1(float duration) = 0;
    virtual void StartTransitionKind2(float duration) = 0;
    virtual bool IsTransitionActive() = 0;
    virtual void SkipTransition() = 0;
    /// The transition may go on as soon as the new picture stands.
    virtual void SetPendingReset() = 0;
};

struct IStorySound : IStoryPart {
    virtual bool IsAnyPlaying() = 0;
    /// An id below 0 asks for any voice.
    virtual bool IsVoicePlaying(std::int32_t id) = 0;
    virtual void StopVoices() = 0;
    /// All but the music falls silent at once.
    virtual void SilenceSeAndVoices() = 0;
    // These let the next line's sounds be told from this one's. Looping effects that play stay, unless `all`.
    virtual void ClearVoices() = 0;
    virtual void ClearSe(bool all) = 0;
    /// The names of the voices that were played since it was asked last.
    virtual std::vector<std::string> TakeVoiceHistory() { return {}; }
};

/// Remembers the lines that the story waited at, each with a snapshot.
struct IStoryHistory {
    virtual ~IStoryHistory() = default;

    /// Gets ready for a new story.
    virtual void Prepare() = 0;
    virtual void EmptyHistory() = 0;
    virtual int CountLines() = 0;
    /// There is something that a save could go back to.
    virtual bool HasCheckpoint() = 0;

    // The line that the story is at; -1 for none.
    virtual std::int32_t CurrentLineId() = 0;
    virtual void SetCurrentLineId(std::int32_t id) = 0;
    virtual void ResetLine() = 0;
    /// The text that names the present part of the story in the window's title.
    virtual std::int32_t LabelTextId() = 0;

    /// Takes a snapshot for saves; with `asLine` it also becomes the newest line.
    virtual void PushStateRecord(bool asLine) = 0;
    /// One line at most, whatever the count.
    virtual void DropNewest(int count) = 0;
    /// What the script marked since the last line stays for good.
    virtual void CommitAll() = 0;
    /// Renews the core's state as it was when the line began; every snapshot carries it.
    virtual void CaptureSystemState() = 0;

    // Going back. A saved state is taken first, and restored once its scene stands.
    virtual void LoadAsync(Bytes state) = 0;
    virtual Task<> LoadAsync(bool asLine) = 0;
    /// False when there is no earlier line.
    virtual bool RestorePrevious() = 0;
    virtual bool IsGoingBack() = 0;
};

/// What every scene takes its windows from. It is loaded before the first one.
struct IResidentAssets {
    virtual ~IResidentAssets() = default;
    virtual bool HasLoaded() = 0;
    /// The load is over, and has found nothing.
    virtual bool HasFailed() { return false; }
    virtual bool IsUnderWay() = 0;
    virtual void BeginLoad() = 0;
};

/// Any of them may be missing; then the core does without.
struct Story {
    static inline Ref<IStoryPart> names;  // entries that scripts start by name
    static inline Ref<IStoryObjects> objects;
    static inline Ref<IStoryPart> camera;
    static inline Ref<IStoryPart> drawOrder;  // of the objects
    static inline Ref<IStoryMessages> messages;
    static inline Ref<IStoryChoices> choices;
    static inline Ref<IStoryEffects> effects;
    static inline Ref<IStorySound> sound;
    static inline Ref<IStoryPart> movies;
    static inline Ref<IStoryPart> picking;  // of objects, with the pointer
    static inline Ref<IStoryHistory> history;
    static inline Ref<IStorySaves> saves;
    static inline Ref<IResidentAssets> residentAssets;

    /// What a frame moves, in order.
    static std::array<Ref<IStoryPart>, 7> FrameParts() {
        return {names, objects, camera, drawOrder, messages, choices, effects};
    }
    /// Whose states a snapshot holds. Any more makes old saves unreadable: raise `SaveFileHeader::version`.
    static std::array<Ref<IStoryPart>, 6> SavedParts() {
        return {names, objects, camera, sound, messages, choices};  // who is missing leaves nothing behind
    }

    static IStoryLine* CurrentLine() { return messages ? messages->CurrentLine() : nullptr; }
    static bool AreChoicesOpen() { return choices && choices->IsOpen(); }
    static bool AreObjectsReady() { return !objects || objects->AreReady(); }
};

}  // namespace mirelane
