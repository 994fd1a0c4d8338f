#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/foundation/update_dispatcher.h"
#include "game/platform/native_file_system.h"
#include "game/platform/saves/i_story_saves.h"
#include "game/platform/saves/save_file_header.h"
#include "game/platform/saves/texture_capture.h"

namespace mirelane {

struct SaveDataResult;

/// What a save tells of the line at which it was made.
struct SaveTexts {
    std::string label;  // names the part of the story
    std::string name, text;
};

/// Turns the running game into save files and back, with a picture of what was seen.
class SaveManager final : public SingletonBehaviour<SaveManager>, public IUpdateHandler, public IStorySaves {
public:
    /// What a file can be read as, or why not: 0 is good, 3 damaged, 99 of another kind; others are the
    /// bridge's.
    enum Status : std::int32_t { Running = -1, Idle = 0, NoManager = 5 };

    /// Below the folder of all saves. A slot's number goes before the extension, so it has no digits there.
    std::string fileName = "slot.sav";

    std::int32_t status = Idle;
    std::int32_t selectedSlot = -1;                                      // kept for the screens
    enum class ScreenMode { Save, Load } screenMode = ScreenMode::Save;  // what their next window is for
    std::vector<DirectoryEntry> fileList;  // the slots that the last listing found

    // What the file read last held
    Bytes loadedThumbnail, loadedBody;
    SaveTexts loadedTexts;
    DateTimeValue loadedDate;

    std::string GetSlotFileName(std::int32_t slot) const;
    /// A listing, a read or a save is under way.
    bool IsBusy() const { return operations > 0; }

    Task<> StartListing();
    /// Saves the game as it was at the present line. A save without a picture is a save all the same.
    Task<> SaveAsync(std::string name);
    Task<> LoadFile(std::string name);

    /// Two saves that are kept in memory only, without a picture.
    void SaveToMemoryA() { memoryBufferA = WriteWithoutPicture(); }
    void SaveToMemoryB() { memoryBufferB = WriteWithoutPicture(); }
    void LoadFromMemoryA() { TakeOver(memoryBufferA); }
    void LoadFromMemoryB() { TakeOver(memoryBufferB); }

    /// Takes the picture in the next frame, from the thumbnail camera's view or the screen's first layer.
    void RequestThumbnailCapture(bool fromCamera) override;
    /// Forgets the picture and what was read.
    void ResetPending() override;
    const Bytes* PendingLoadData() override { return loadedBody.empty() ? nullptr : &loadedBody; }

    void Awake() override;
    void Start() override;
    void OnDestroy() override;
    void OnUpdate(int) override { CaptureStep(); }
    static void Describe(Description& d);

private:
    enum class Source { None, Camera, View };

    static Bytes WriteWithoutPicture();
    void CollectListing(std::vector<DirectoryEntry> found);
    void FinishRead(const SaveDataResult& result);
    void TakeOver(std::span<const std::uint8_t> file);
    void CaptureStep();
    void CaptureFromView();
    Task<> CaptureFromCameraAsync();

    int operations = 0;
    Source wantedCapture = Source::None;
    int capturing = 0;
    std::optional<TextureCapture> capture;
    Bytes memoryBufferA, memoryBufferB;
};

/// The saves, for the screens. Without a manager nothing happens, and the status is 5.
namespace SaveApi {

bool IsBusy();
std::int32_t GetStatus();
const std::vector<DirectoryEntry>* GetResultList();
// What the file read last held; empty or null without a manager.
std::span<const std::uint8_t> GetLoadedThumbnailBytes();
std::span<const std::uint8_t> GetLoadedBody();
const DateTimeValue* GetLoadedDateTime();
SaveTexts GetLoadedTexts();
/// For a file that was only looked at: left there, the next story would go on from it.
void ForgetLoadedBody();

std::int32_t GetSelectedSlot();
void SetSelectedSlot(std::int32_t slot);
SaveManager::ScreenMode GetScreenMode();
/// To be called before the window of the slots is opened.
void SetScreenMode(SaveManager::ScreenMode mode);

void StartListing();
/// A save lies there, even if the listing has missed it.
bool IsSlotTaken(std::int32_t slot);
void SaveSlot(std::int32_t slot);
void SaveFile(std::string name);
void LoadSlot(std::int32_t slot);
void LoadFile(std::string name);
void SaveToMemoryA();
void SaveToMemoryB();
void LoadFromMemoryA();
void LoadFromMemoryB();
void RequestThumbnailCapture(bool fromCamera);
void ResetPending();

}  // namespace SaveApi

}  // namespace mirelane
