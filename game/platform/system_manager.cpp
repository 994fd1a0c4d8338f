/*
 * Holds the window, language and quit state of the game and drives the per-frame work of the
 * dispatcher and the native system. Most static methods go through With or Reach, so they can be
 * called without a manager and then give a default or do nothing. Changes of size or mode end in
 * ApplyResolution, which writes them to the application's window. Settings that are loaded come in
 * through Apply, which drops unusable values. A quit can be held back until SaveAndQuit has let
 * running saves finish, written the system data and asked the application to quit once more.
 */
#include "game/platform/system_manager.h"

#include "engine/app/application.h"
#include "engine/app/screen.h"
#include "engine/app/window.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/prefab/prefab.h"
#include "engine/tasks/waits.h"
#include "game/core/game_state_controller.h"
#include "game/debug/debug_options.h"
#include "game/foundation/utilities/indexed_object_array.h"
#include "game/foundation/utilities/is_in_range.h"
#include "game/input/input_manager.h"
#include "game/message/notice/notice_request.h"
#include "game/platform/quit_confirm_panel.h"
#include "game/platform/resolution_preset.h"
#include "game/platform/saves/platform_save_data.h"
#include "game/platform/saves/save_manager.h"
#include "game/platform/saves/system_data_saver.h"
#include "game/platform/steam/steam_launch_bootstrap.h"
#include "game/platform/vemo_native.h"
#include "game/ui/ui_page_manager.h"
#include "game/ui/windows/window_registry.h"

namespace mirelane {
namespace {

const Registered<SystemManager> registeredSystemManager;

constexpr int languageNotTold = 43;
constexpr int quitSortOrder = 11;
constexpr float smallestSize = 100, largestSize = 16384;  // of a window's side

struct LanguageEntry {
    int systemNumber;
    std::string_view code;
};
// The position in this table is the language index that is kept in the settings, and it must match
// the order of GameLanguage, as the code casts between the two. A new order would give saved
// indices another meaning.
constexpr std::array<LanguageEntry, gameLanguageCount> languages{{{22, "ja"},
                                                                  {10, "en"},
                                                                  {14, "fr"},
                                                                  {15, "de"},
                                                                  {34, "es"},
                                                                  {21, "it"},
                                                                  {30, "ru"},
                                                                  {40, "zh-cn"},
                                                                  {41, "zh-tw"},
                                                                  {23, "ko"}}};

// Either changes the number of full screen, from 0 to 1.
constexpr std::array<std::string_view, 2> borderlessSwitches{"-borderless", "-popupwindow"};

/// False for not-a-number, too.
bool IsSize(Vector2 size) {
    // Both sides must fit: 1280 by 720 passes, while 1920 by 50 fails, as 50 is below 100.
    return IsInRange(size.x, smallestSize, largestSize) && IsInRange(size.y, smallestSize, largestSize);
}

bool IsLanguage(std::int32_t index) { return index >= 0 && index < gameLanguageCount; }

}  // namespace

void SystemManager::Describe(Description& d) {
    d.Field("startupPrefab", &SystemManager::startupPrefab);
    d.Field("systemPrefab", &SystemManager::systemPrefab);
    d.Field("pageManager", &SystemManager::pageManager);
    d.Field("windowTitles", &SystemManager::windowTitles);
    d.Field("cameraSet", &SystemManager::cameraSet);
    d.Field("fullscreenButtons", &SystemManager::fullscreenButtons);
    d.Field("quitMessage", &SystemManager::quitMessage);
    d.Field("plainQuitMessage", &SystemManager::plainQuitMessage);
    d.Field("quitWindow", &SystemManager::quitWindow);
    d.Field("quitConfirmation", &SystemManager::quitConfirmation);
    d.Field("overlayMode", &SystemManager::overlayMode);
    d.Field("infoText", &SystemManager::infoText);
    d.Field("windowSize", &SystemManager::windowSize);
    d.Field("renderSize", &SystemManager::renderSize);
    d.Field("variables", &SystemManager::variables);
}

void SystemManager::Awake() {
    CheckInstance();
    Require(pageManager, *this, "pageManager");
    // Update, LateUpdate and FixedUpdate use the dispatcher without a check, so it has to exist
    // from here on.
    dispatcher = &gameObject->GetOrAddComponent<UpdateDispatcher>();
    gameObject->GetOrAddComponent<GameTime>();
    gameObject->AddComponent<DebugOptions>();
    DebugOptions::SetSetting(overlayMode);

    systemLanguage = application.systemLanguage;
    // The system's language applies first. The store's language, if there is one, replaces it
    // later, as the task on the next line may have to wait for the client.
    languageIndex = ResolveLanguage(systemLanguage);
    TakeLanguageFromStore();
    variables.EnsureInitialized();

    progress = Instantiate(Require(systemPrefab, *this, "systemPrefab")).GetComponent<IAsyncProgress>();
    if (!progress) throw NullReference(systemPrefab->ToText() + " knows no texts");

    for (const std::string& argument : application.arguments)
        if (std::ranges::count(borderlessSwitches, Lower(argument))) ProcessFlags::borderless = true;
}

void SystemManager::Start() {
    if (Instance() != Ref(this)) return;  // a second manager, on its way out
    if (startupPrefab) startupInstance = &Instantiate(startupPrefab, transform);
    UiPageManager::FadeOut(0);
    application.frameRate = 60;
    Log::Info("frames a second: " + std::to_string(application.frameRate));
    application.loadingPriority = 1;
    application.cacheCompression = false;
    VemoNative::SystemCreate();
    // Tells OnDestroy that there is a native system to end. A second manager leaves Start before
    // this and must not end the first one's.
    createdSystem = true;
}

void SystemManager::Update() {
    ++frameCount;
    const Vector2 screen = Screen::Size();
    // A windowSize of 1920 by 1080 on a screen of 960 by 540 gives a scale of 2 by 2.
    scale = {windowSize.x / screen.x, windowSize.y / screen.y};
    // Must come before the switch of mode below: going to full screen overwrites the window's
    // width and height, and the size the player has drawn would be lost.
    TakeDrawnSize();
    if (InputManager::IsAnyPressed(fullscreenButtons)) SetFullscreen(!fullscreen);
    dispatcher->RunUpdate();
    VemoNative::SystemUpdate(GameTime::FrameDeltaTime());
}

void SystemManager::LateUpdate() {
    dispatcher->RunLateUpdate();
    VemoNative::SystemLateUpdate();
}

void SystemManager::FixedUpdate() { dispatcher->RunFixedUpdate(); }

void SystemManager::OnDestroy() {
    SingletonBehaviour::OnDestroy();
    if (createdSystem) VemoNative::SystemDestroy();
    Destroy(startupInstance);
}

bool SystemManager::SetFullscreen(bool on) {
    // Without a change the answer is the present mode. After a change it says whether a save is
    // under way, and false when none could be started.
    if (on == fullscreen) return fullscreen;
    fullscreen = on;
    ApplyResolution();
    // Before the start-up has read the player's settings, a save would replace them.
    if (!started || SystemDataSaver::IsBusy()) return false;
    SaveOrTell();
    return SystemDataSaver::IsBusy();
}

void SystemManager::ApplyResolution() {
    // Full screen uses the size of a preset, but renderSize itself stays as it was, so going back
    // to a window restores the player's own size.
    const Vector2 size = fullscreen ? SizeOf(PresetOf(renderSize)) : renderSize;
    application.window.width = ToInt(size.x);
    application.window.height = ToInt(size.y);
    application.window.mode = static_cast<WindowMode>(GetScreenMode(!fullscreen));
}

/// The player may have drawn the window to another size.
void SystemManager::TakeDrawnSize() {
    const WindowSettings& window = application.window;
    const Vector2 size{static_cast<float>(window.width), static_cast<float>(window.height)};
    // In full screen the window's numbers come from the preset and must not replace the player's
    // size. A size outside the limits, such as 0 by 0, is passed over.
    if (!fullscreen && IsSize(size)) renderSize = size;
}

int SystemManager::ResolveLanguage(int value) const {
    // The number 43 stands in for the system's own language. If that is 43 too, the search finds
    // nothing and the result is English.
    if (value == languageNotTold) value = systemLanguage;
    // The result is a position in the table and not the number searched for: 34 gives 4, the place
    // of "es".
    const auto found = std::ranges::find(languages, value, &LanguageEntry::systemNumber);
    return found == languages.end() ? static_cast<int>(GameLanguage::English)
                                    : static_cast<int>(found - languages.begin());
}

// The first argument of With in these getters is the answer when there is no manager.
std::int32_t SystemManager::GetFrameCount() { return With<SystemManager>(0, &SystemManager::frameCount); }
Vector2 SystemManager::GetWindowSize() { return With<SystemManager>(usualSize, &SystemManager::windowSize); }
Vector2 SystemManager::GetScale() { return With<SystemManager>(Vector2{1, 1}, &SystemManager::scale); }
Vector2 SystemManager::GetRenderSize() { return With<SystemManager>(usualSize, &SystemManager::renderSize); }
bool SystemManager::IsFullscreen() { return With<SystemManager>(false, &SystemManager::fullscreen); }
bool SystemManager::ChangeFullscreen(bool on) {
    return With<SystemManager>(false, &SystemManager::SetFullscreen, on);
}
std::int32_t SystemManager::GetLanguageIndex() {
    return With<SystemManager>(0, &SystemManager::languageIndex);
}
std::int32_t SystemManager::GetMarkedEntry() { return With<SystemManager>(-1, &SystemManager::markedEntry); }

std::int32_t SystemManager::GetSystemLanguage() {
    return With<SystemManager>(languages.front().systemNumber, &SystemManager::systemLanguage);
}
int SystemManager::MapSystemLanguage(int value) {
    return With<SystemManager>(static_cast<int>(GameLanguage::English), &SystemManager::ResolveLanguage,
                               value);
}
std::string SystemManager::GetInfoText() {
    return With<SystemManager>(std::string("no system"), &SystemManager::infoText);
}
std::span<const Ref<GameObject>> SystemManager::GetCameraSet() {
    return With<SystemManager>(std::span<const Ref<GameObject>>(), &SystemManager::cameraSet);
}
Ref<IAsyncProgress> SystemManager::GetProgressComponent() {
    return With<SystemManager>(Ref<IAsyncProgress>(), &SystemManager::progress);
}

void SystemManager::SetWindowSize(Vector2 size) {
    if (IsSize(size)) With<SystemManager>([size](SystemManager& manager) { manager.windowSize = size; });
}

void SystemManager::SetRenderSize(Vector2 size) {
    With<SystemManager>([size](SystemManager& manager) {
        // An unusable size is dropped, but the resolution is applied all the same, with the size
        // known before.
        if (IsSize(size)) manager.renderSize = size;
        manager.ApplyResolution();
    });
}

void SystemManager::SetLanguageIndex(std::int32_t index) {
    With<SystemManager>([index](SystemManager& manager) {
        if (IsLanguage(index)) manager.languageIndex = index;
    });
}

void SystemManager::SetMarkedEntry(std::int32_t entry) {
    With<SystemManager>([entry](SystemManager& manager) { manager.markedEntry = entry; });
}

std::string SystemManager::GetLanguageCode() {
    return Reach() ? GetLanguageCodeAt(Instance()->languageIndex) : std::string();
}

std::string SystemManager::GetLanguageCodeAt(std::int32_t index) {
    // An index past the end gives an empty code.
    return index < gameLanguageCount ? std::string(At(languages, index).code) : std::string();
}

std::string SystemManager::GetWindowTitle() {
    return With<SystemManager>(std::string(), [](SystemManager& manager) {
        return IndexedObjectArray::GetAt(manager.windowTitles, manager.languageIndex);
    });
}

void SystemManager::SetWindowTitle(std::string title) {
    if (Reach()) application.window.title = std::move(title);
}

std::span<const std::uint8_t> SystemManager::GetLastSavedSystemData() {
    // This is a view into the manager's own bytes. SetLastSavedSystemData replaces them, so don't
    // hold the view across a save or a load.
    return With<SystemManager>(std::span<const std::uint8_t>(), &SystemManager::lastSavedSystemData);
}

void SystemManager::SetLastSavedSystemData(Bytes payload) {
    With<SystemManager>([&](SystemManager& manager) { manager.lastSavedSystemData = std::move(payload); });
}

// Points into the manager and is good only as long as the manager lives.
VariableTable* SystemManager::GetVariableTable() { return Reach() ? &Instance()->variables : nullptr; }

void SystemManager::WriteConfig(ByteStreamWriter& writer) {
    With<SystemManager>([&](SystemManager& manager) { writer.Value(manager); });
}

void SystemManager::ReadConfig(ByteStreamReader& reader) {
    With<SystemManager>([&](SystemManager& manager) { reader.Value(manager); });
}

void SystemManager::Apply(const Settings& read) {
    // Each size is checked by itself, so one bad value in the data costs only that value; the
    // present one stays in its place.
    if (IsSize(read.windowSize)) windowSize = read.windowSize;
    if (IsSize(read.renderSize)) renderSize = read.renderSize;
    // Set directly and not through SetFullscreen, which could start a save in the middle of
    // reading. ApplyResolution below then brings size and mode to the window together.
    fullscreen = read.fullscreen;
    markedEntry = read.markedEntry;
    ApplyResolution();
    if (IsLanguage(read.languageIndex)) languageIndex = read.languageIndex;
}

void SystemManager::StartSteamLanguage() { With<SystemManager>(&SystemManager::TakeLanguageFromStore); }

Task<> SystemManager::TakeLanguageFromStore() {
    if (!SteamLaunchBootstrap::IsSteamEnabled()) co_return;
    // The client may come up later than this manager. Until then the language found in Awake stays
    // in force.
    co_await Until([] { return SteamPlatformManager::Initialized(); });
    const std::string name = application.store->GameLanguage();
    // Three names are told apart below; every other name leaves English.
    GameLanguage language = GameLanguage::English;
    if (name == "japanese") language = GameLanguage::Japanese;
    if (name == "schinese") language = GameLanguage::ChineseSimplified;
    if (name == "tchinese") language = GameLanguage::ChineseTraditional;
    languageIndex = static_cast<std::int32_t>(language);
    // Keeps the system's number in step with the chosen language, so that ResolveLanguage later
    // answers 43 with the store's language.
    systemLanguage = At(languages, languageIndex).systemNumber;
}

bool SystemManager::OnApplicationQuit() {
    // True lets the application end, false holds it back. The quit that SaveAndQuit asks for at
    // its end comes through here with quitting allowed. Before the start-up is done there is
    // nothing to ask about.
    if (ProcessFlags::quitAllowed || !started) {
        ProcessFlags::quitting = true;
        return true;
    }
    // The window can always be closed.
    if (!Window::CanAsk() || (quitConfirmation && !OpenQuitConfirmation())) SaveAndQuit();
    return false;
}

void SystemManager::SetQuitConfirmation(bool on) {
    With<SystemManager>([on](SystemManager& manager) { manager.quitConfirmation = on; });
}

Ref<UiPage> SystemManager::ShowQuitConfirmation(std::function<void(GameObject&)> closed) {
    return With<SystemManager>(Ref<UiPage>(), &SystemManager::OpenQuitConfirmation, std::move(closed));
}

Ref<UiPage> SystemManager::OpenQuitConfirmation(std::function<void(GameObject&)> closed) {
    // A call without a callback leaves that of a window already open in place; a call with one
    // replaces it.
    if (closed || !openQuitWindow) quitWindowClosed = std::move(closed);
    // At most one such window is open at a time. Without a prefab the result is empty, which tells
    // the caller that nobody was asked.
    if (openQuitWindow || !quitWindow) return openQuitWindow;
    QuitConfirmPanel::SetText(GameStateController::HasInstance() ? quitMessage : plainQuitMessage);
    UiPageOptions question;
    question.prefab = quitWindow;
    const auto forget = [this](GameObject& window) {
        // The reference and the callback are both cleared before the callback runs, so it is
        // called only once and may itself open the question again.
        openQuitWindow = {};
        if (const auto tell = std::exchange(quitWindowClosed, {})) tell(window);
    };
    return openQuitWindow = WindowRegistry::OpenWindow(question, quitSortOrder, {}, Bind(this, forget));
}

Task<> SystemManager::SaveOrTell() {
    const bool saved = co_await SystemDataSaver::SaveAsync();
    // On a failure the task ends only after the player has answered the notice, so SaveAndQuit
    // doesn't close the game over it.
    if (!saved) co_await AskPlayer(*this, NoticeKind::Confirm, "error.save");
}

Task<> SystemManager::SaveAndQuit() {
    const auto isSaving = [] {
        // A save that fails is told in its own window, if there is anybody to tell.
        const bool isTold = Window::CanAsk() && WindowRegistry::FindOpen("UiScreenG");
        return SaveApi::IsBusy() || PlatformSaveData::IsBusy() || isTold;
    };
    // When the display goes away, a save that was confirmed a moment ago may not have begun yet.
    const int framesOfRest = Window::CanAsk() ? 1 : 30;
    // Counts quiet frames in a row; any sign of saving sets the count back to 0. With 30 to reach,
    // a save that begins after 20 quiet frames makes it start over. With 1, a single quiet frame
    // is enough, but at least one frame is always waited for.
    for (int frames = 0; frames < framesOfRest; frames = isSaving() ? 0 : frames + 1) co_await NextFrame();
    if (Window::CanAsk()) co_await SaveOrTell();
    // Costs little when the save above went well, since SaveAsync then finds no change and answers
    // at once.
    co_await SystemDataSaver::SaveAsync();  // there may be room by now
    // Must come before Quit, so that OnApplicationQuit lets this one pass and doesn't begin the
    // whole round again.
    SetQuitAllowed(true);
    application.Quit();
}

}  // namespace mirelane
