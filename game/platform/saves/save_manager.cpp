/*
 * Saves the story to a file or to memory, reads it back, and lists the slots that are taken. A
 * save first waits for a picture, which the update step takes, then frames story and picture and
 * hands them to the platform. A load goes the other way and leaves its parts in the loaded fields,
 * where the story and the screens find them. File operations run across frames: callers start
 * them, then watch IsBusy and the status. The functions of SaveApi pass calls on to the manager
 * and have a fallback for when there is none.
 */
#include "game/platform/saves/save_manager.h"

#include <filesystem>

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/tasks/waits.h"
#include "game/core/game_main.h"
#include "game/core/story/story.h"
#include "game/core/story/thread_state_api.h"
#include "game/effects/render_camera.h"
#include "game/foundation/utilities/indexed_object_array.h"
#include "game/foundation/utilities/path_util.h"
#include "game/foundation/utilities/scoped_value.h"
#include "game/message/history/entry_store.h"
#include "game/platform/saves/platform_save_data.h"
#include "game/platform/system_manager.h"

namespace mirelane {
namespace {

const Registered<SaveManager> registeredSaveManager;

constexpr int thumbnailQuality = 75;
constexpr std::ptrdiff_t thumbnailCamera = 4;

// A window of 1280 by 720 gives a thumbnail of 256 by 144.
Vector2 ThumbnailSize() {
    constexpr float timesSmaller = 5;
    return SystemManager::GetWindowSize() / timesSmaller;
}

/// Where a thumbnail can be taken from, as long as the game has been drawing.
Ref<RenderCamera> ThumbnailCamera() {
    const auto camera = IndexedObjectArray::GetAt(SystemManager::GetCameraSet(), thumbnailCamera);
    return camera ? camera->GetComponent<RenderCamera>() : nullptr;
}

}  // namespace

void SaveManager::Describe(Description& d) { d.Field("fileName", &SaveManager::fileName); }

void SaveManager::Awake() {
    if (CheckInstance()) Story::saves = this;
    if (fileName.empty()) throw StateError(ToText() + " has no name for its files");
}

void SaveManager::Start() { UpdateDispatcher::AddUpdateHandler(0, this); }

void SaveManager::OnDestroy() {
    SingletonBehaviour::OnDestroy();
    UpdateDispatcher::RemoveUpdateHandler(0, this);
}

// With "slot.sav", slot 7 becomes "slot7.sav"; a folder in front of the name is kept.
// CollectListing uses this to recognise files, so the two must agree.
std::string SaveManager::GetSlotFileName(std::int32_t slot) const {
    const std::filesystem::path name = fileName;
    return PathUtil::Combine(name.parent_path().string(),
                             name.stem().string() + std::to_string(slot) + name.extension().string());
}

Task<> SaveManager::StartListing() {
    // Counts for as long as the coroutine lives, its waits included, and goes down again on any
    // way out. IsBusy rests on this.
    const ScopedCount listing(operations);
    fileList.clear();
    const std::filesystem::path pattern = fileName;
    const std::string extension = pattern.extension();
    const std::string path =
        PathUtil::Combine(PlatformSaveData::GetBaseDirectory(), pattern.parent_path().string());
    auto found = co_await NativeFileSystem::ListDirectoryAsync(path, extension);
    CollectListing(std::move(found));
}

void SaveManager::CollectListing(std::vector<DirectoryEntry> found) {
    const std::string baseName = std::filesystem::path(fileName).stem();
    fileList.clear();  // of two listings at once, the last one counts
    for (DirectoryEntry& entry : found) {
        const std::string name = std::filesystem::path(entry.name).stem().string();
        if (!name.starts_with(baseName)) continue;
        // "slot12.sav" has the stem "slot12", which leaves "12" and so slot 12. That number is
        // turned back into a name, and the entry counts only if its path ends with "/slot12.sav".
        const auto slot = ParseInt<std::int32_t>(name.substr(baseName.size()));
        // Only what the slot's own save would be called: not "slot007" or "slot7.SAV".
        if (!slot || *slot < 0 || !entry.name.ends_with('/' + GetSlotFileName(*slot))) continue;
        entry.slotNumber = *slot;
        fileList.push_back(std::move(entry));
    }
}

Task<> SaveManager::SaveAsync(std::string name) {
    const ScopedCount saving(operations);
    status = Running;
    // A request is open first as wantedCapture and then, for a camera, as capturing. Both must be
    // clear, or the save would go on while the camera's picture is still to come.
    const auto isCaptured = [this] { return wantedCapture == Source::None && capturing == 0; };
    // The picture of a line was taken as it began, and whoever came with it was still appearing.
    const bool hasLine =
        Story::AreChoicesOpen() || ThreadStateApi::GetWaitFlag(-1, ThreadStateApi::WaitFlag::InputWait);
    // A request that is already under way is left alone, so a view asked for here doesn't replace
    // a camera that somebody else chose.
    if ((!capture || hasLine) && isCaptured()) RequestThumbnailCapture(false);
    // The update handler does the capturing, so this wait ends only if updates go on.
    co_await Until(isCaptured);
    // A capture can end without a picture, so this is asked again after the wait; the thumbnail is
    // then empty.
    const Bytes thumbnail = capture ? capture->EncodeJpg(thumbnailQuality) : Bytes();

    // Collected after the wait and framed without another one, so the body is the story as it
    // stands at this moment.
    const Bytes body = EntryStore::WriteAll();
    if (body.empty()) {
        Log::Warning("there is no story to be saved", this);
        status = NoManager;
        co_return;
    }
    const SaveDataResult result =
        co_await PlatformSaveData::WriteAsync(name, SaveFileHeader().Write(body, thumbnail));
    status = result.code;
}

Task<> SaveManager::LoadFile(std::string name) {
    const ScopedCount loading(operations);
    status = Running;
    // Cleared before the read, so PendingLoadData gives null while the file is on its way and an
    // old story can't be taken for the new one.
    loadedThumbnail.clear();
    loadedBody.clear();
    const SaveDataResult result = co_await PlatformSaveData::ReadAsync(name);
    FinishRead(result);
}

// The platform's codes go into the status unchanged; for a file that could be opened, the header's
// verdict takes their place.
void SaveManager::FinishRead(const SaveDataResult& result) {
    if (result.code == 0)
        TakeOver(result.data);
    else
        status = result.code;
}

// Files and memory saves both end here, so both pass the same checks. If the header refuses the
// file, its Read has already emptied thumbnail and body.
void SaveManager::TakeOver(std::span<const std::uint8_t> file) {
    SaveFileHeader header;
    if (header.Read(file, loadedThumbnail, loadedBody)) {
        loadedDate = header.date;
        // The file is whole, but may come from a game that kept other things.
        const auto readTexts = [this] {
            const EntryLine line = EntryStore::GetEntry(loadedBody);
            loadedTexts = {line.label, line.name, line.text};
        };
        // A body with a good checksum can still have a form that GetEntry can't read. It is
        // dropped here, since a body left in place would be offered as pending data.
        if (!Guard(this, readTexts)) {
            header.status = SaveFileHeader::Damaged;
            loadedThumbnail.clear();
            loadedBody.clear();
        }
    }
    status = header.status;
}

Bytes SaveManager::WriteWithoutPicture() { return SaveFileHeader().Write(EntryStore::WriteAll(), {}); }

// Only notes the wish, and a later call before the next update replaces an earlier one.
void SaveManager::RequestThumbnailCapture(bool fromCamera) {
    wantedCapture = fromCamera ? Source::Camera : Source::View;
}

// Operations under way aren't stopped, and they set the status again when they end. The memory
// saves stay, as do the texts and the date read last.
void SaveManager::ResetPending() {
    status = Idle;
    loadedThumbnail.clear();
    loadedBody.clear();
    capture.reset();
}

void SaveManager::CaptureStep() {
    // The request is taken away before it is carried out, so one request gives one capture and a
    // new one can be made meanwhile.
    const Source source = std::exchange(wantedCapture, Source::None);
    if (source == Source::View) CaptureFromView();
    if (source == Source::Camera) CaptureFromCameraAsync();
}

void SaveManager::CaptureFromView() {
    // The old picture goes first, so a failed capture leaves none instead of one from an earlier
    // line.
    capture.reset();
    const auto view = With<GameMain>(Ref<RawImage>(), [](GameMain& main) {
        return main.layerGraphics.empty() ? Ref<RawImage>() : main.layerGraphics.front();
    });
    if (!view || !view->texture) return;  // then the save has no picture
    capture.emplace(ThumbnailSize());
    capture->CaptureFrom(view->texture, view->GetMaterial());
}

Task<> SaveManager::CaptureFromCameraAsync() {
    const ScopedCount now(capturing);
    capture.reset();
    const auto camera = ThumbnailCamera();
    if (!camera) co_return;
    camera->RequestCapture();
    constexpr int patience = 10;  // frames; a camera that draws nothing gives no picture
    // Waits at most ten frames and stops as soon as the picture is there. The camera can be
    // destroyed during a wait, so it is tested in each round and once more after the loop.
    for (int frame = 0; frame < patience && camera && !camera->captured; ++frame) co_await NextFrame();
    if (!camera || !camera->captured) co_return;
    capture.emplace(ThumbnailSize());
    capture->CaptureFrom(camera->captureTexture.GetTexture());
}

bool SaveApi::IsBusy() { return With<SaveManager>(false, &SaveManager::IsBusy); }
std::int32_t SaveApi::GetStatus() {
    return With<SaveManager>(std::int32_t{SaveManager::NoManager}, &SaveManager::status);
}
std::int32_t SaveApi::GetSelectedSlot() { return With<SaveManager>(-1, &SaveManager::selectedSlot); }

// Points into the manager, so it must not outlive it, and the next listing changes what it shows.
const std::vector<DirectoryEntry>* SaveApi::GetResultList() {
    return SaveManager::Reach() ? &SaveManager::Instance()->fileList : nullptr;
}

// A view of the manager's own bytes: the next load or ResetPending clears them, so whoever needs
// them longer must copy them.
std::span<const std::uint8_t> SaveApi::GetLoadedThumbnailBytes() {
    return With<SaveManager>(std::span<const std::uint8_t>(), &SaveManager::loadedThumbnail);
}
std::span<const std::uint8_t> SaveApi::GetLoadedBody() {
    return With<SaveManager>(std::span<const std::uint8_t>(), &SaveManager::loadedBody);
}
const DateTimeValue* SaveApi::GetLoadedDateTime() {
    return SaveManager::Reach() ? &SaveManager::Instance()->loadedDate : nullptr;
}
SaveTexts SaveApi::GetLoadedTexts() { return With<SaveManager>(SaveTexts(), &SaveManager::loadedTexts); }
// Only the body goes; thumbnail, texts and date stay for the screen that shows them.
void SaveApi::ForgetLoadedBody() {
    With<SaveManager>([](SaveManager& manager) { manager.loadedBody.clear(); });
}

void SaveApi::SetSelectedSlot(std::int32_t slot) {
    With<SaveManager>([slot](SaveManager& manager) { manager.selectedSlot = slot; });
}

SaveManager::ScreenMode SaveApi::GetScreenMode() {
    return With<SaveManager>(SaveManager::ScreenMode::Save, &SaveManager::screenMode);
}
void SaveApi::SetScreenMode(SaveManager::ScreenMode mode) {
    With<SaveManager>([mode](SaveManager& manager) { manager.screenMode = mode; });
}

void SaveApi::StartListing() { With<SaveManager>(&SaveManager::StartListing); }
// Asks the platform and not the list, so no listing has to run first.
bool SaveApi::IsSlotTaken(std::int32_t slot) {
    return With<SaveManager>(false, [slot](SaveManager& manager) {
        return PlatformSaveData::Exists(manager.GetSlotFileName(slot));
    });
}
void SaveApi::SaveFile(std::string name) { With<SaveManager>(&SaveManager::SaveAsync, std::move(name)); }
void SaveApi::LoadFile(std::string name) { With<SaveManager>(&SaveManager::LoadFile, std::move(name)); }
// The save is started and not awaited, so the caller learns the outcome from IsBusy and GetStatus.
void SaveApi::SaveSlot(std::int32_t slot) {
    With<SaveManager>([slot](SaveManager& manager) { manager.SaveAsync(manager.GetSlotFileName(slot)); });
}
void SaveApi::LoadSlot(std::int32_t slot) {
    With<SaveManager>([slot](SaveManager& manager) { manager.LoadFile(manager.GetSlotFileName(slot)); });
}
// Unlike the file operations, the four memory calls are done when they return. Loading sets the
// status; saving leaves it as it was.
void SaveApi::SaveToMemoryA() { With<SaveManager>(&SaveManager::SaveToMemoryA); }
void SaveApi::SaveToMemoryB() { With<SaveManager>(&SaveManager::SaveToMemoryB); }
void SaveApi::LoadFromMemoryA() { With<SaveManager>(&SaveManager::LoadFromMemoryA); }
void SaveApi::LoadFromMemoryB() { With<SaveManager>(&SaveManager::LoadFromMemoryB); }
void SaveApi::RequestThumbnailCapture(bool fromCamera) {
    With<SaveManager>(&SaveManager::RequestThumbnailCapture, fromCamera);
}
void SaveApi::ResetPending() { With<SaveManager>(&SaveManager::ResetPending); }

}  // namespace mirelane
