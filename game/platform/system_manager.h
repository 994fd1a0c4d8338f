#pragma once

#include <functional>
#include <span>
#include <string>
#include <vector>

#include "engine/tasks/task.h"
#include "game/foundation/byte_stream.h"
#include "game/foundation/game_time.h"
#include "game/foundation/process_flags.h"
#include "game/foundation/variables/variable_table.h"
#include "game/input/input_button.h"
#include "game/platform/game_language.h"
#include "game/platform/i_async_progress.h"

namespace mirelane {

class UiPage;
class UiPageManager;

/// The first of all managers. It boots the game, sends the frame through the dispatcher's groups and ticks
/// the plug-in; it keeps the settings of window and language, and guards the way out.
class SystemManager final : public SingletonBehaviour<SystemManager> {
public:
    static constexpr Vector2 usualSize{1280, 720};

    // Set by the scene
    Ref<GameObject> startupPrefab;           // optional; stands below this object from the start on
    Ref<GameObject> systemPrefab;            // must have an IAsyncProgress
    Ref<UiPageManager> pageManager;          // must be there
    std::vector<std::string> windowTitles;   // by language
    std::vector<Ref<GameObject>> cameraSet;  // the fifth one takes thumbnails
    std::vector<InputButton> fullscreenButtons{InputButton::FullScreen};
    std::string quitMessage;        // the key of the question's text
    std::string plainQuitMessage;   // the same while no story is open, where nothing can be lost
    Ref<GameObject> quitWindow;     // the prefab that asks it
    bool quitConfirmation = false;  // a refused quit asks
    int overlayMode = 0;
    std::string infoText = "Mirelane";  // for the status display

    // Settings; kept with the system data
    Vector2 windowSize = usualSize;  // the size that layouts are made for
    Vector2 renderSize = usualSize;  // the size of the real picture; in full screen see `ResolutionPreset`
    bool fullscreen = true;
    std::int32_t languageIndex = 0;
    std::int32_t markedEntry = -1;  // the entry that the collection's list marks
    VariableTable variables;

    bool started = false;  // the start-up is through; until then the game may be quit without a question
    Vector2 scale{1, 1};   // from the screen's pixels to the layout's units
    std::int32_t systemLanguage = 22;
    std::int32_t frameCount = 0;
    Ref<IAsyncProgress> progress;

    // For everybody. Without a manager they answer the plain defaults, and setting does nothing.
    static std::int32_t GetFrameCount();
    static Vector2 GetWindowSize();
    static void SetWindowSize(Vector2 size);
    static Vector2 GetScale();
    static Vector2 GetRenderSize();
    static void SetRenderSize(Vector2 size);
    static bool IsFullscreen();
    /// Saves the settings when they change, and answers whether a save began. Without a change it answers
    /// `on`.
    static bool ChangeFullscreen(bool on);
    static std::int32_t GetLanguageIndex();
    static void SetLanguageIndex(std::int32_t index);
    /// The language of the player's system, by the system's own numbers.
    static std::int32_t GetSystemLanguage();
    static int MapSystemLanguage(int value);
    /// Such as "en"; what files of that language carry in their names.
    static std::string GetLanguageCode();
    static std::string GetLanguageCodeAt(std::int32_t index);
    static std::string GetLanguageEntry(std::int32_t index) {
        return Reach() ? GetLanguageCodeAt(index) : "";
    }
    /// Takes over the language of the store's client, as soon as that runs.
    static void StartSteamLanguage();
    /// The game's name in the player's language.
    static std::string GetWindowTitle();
    static void SetWindowTitle(std::string title);
    static std::int32_t GetMarkedEntry();
    static void SetMarkedEntry(std::int32_t entry);
    static VariableTable* GetVariableTable();
    static std::string GetInfoText();
    static std::span<const Ref<GameObject>> GetCameraSet();
    static Ref<IAsyncProgress> GetProgressComponent();
    static void WriteConfig(ByteStreamWriter& writer);
    static void ReadConfig(ByteStreamReader& reader);
    /// The system data as they lie on disk; empty before they were read or written.
    static std::span<const std::uint8_t> GetLastSavedSystemData();
    static void SetLastSavedSystemData(Bytes payload);

    // These need no manager.
    /// A quit was let through.
    static bool IsQuitting() { return ProcessFlags::quitting; }
    /// The next request to quit passes without a question.
    static void SetQuitAllowed(bool allowed) { ProcessFlags::quitAllowed = allowed; }
    static bool IsBorderless() { return ProcessFlags::borderless; }
    /// 0 or 1 full screen, which are the same; 3 window.
    static int GetScreenMode(bool windowed) { return windowed ? 3 : IsBorderless() ? 1 : 0; }

    /// Brings the window to the render size and mode.
    void ApplyResolution();
    /// The index of a language by the system's number; English for one that the game doesn't speak.
    int ResolveLanguage(int value) const;

    /// Opens the question whether to quit, unless it is open, and answers its page; null when there is no
    /// window for it. `closed` hears when that goes, which it does only if the player stays.
    Ref<UiPage> OpenQuitConfirmation(std::function<void(GameObject&)> closed = {});
    static Ref<UiPage> ShowQuitConfirmation(std::function<void(GameObject&)> closed = {});
    static void SetQuitConfirmation(bool on);
    /// Saves the system data if they have changed. The player hears of it when that fails.
    Task<> SaveOrTell();
    /// Ends the game without a question, once everything is on disk.
    Task<> SaveAndQuit();

    /// Everything above that is called a setting. What makes no sense is not taken over.
    template <class Stream>
    void Serialise(Stream& s) {
        Settings read{windowSize, renderSize, fullscreen, languageIndex, markedEntry};
        s.Value(read.windowSize, read.renderSize, read.fullscreen, read.languageIndex, read.markedEntry,
                variables);
        if constexpr (Stream::reading) Apply(read);
    }

    void Awake() override;
    void Start() override;
    void FixedUpdate() override;
    void Update() override;
    void LateUpdate() override;
    bool OnApplicationQuit() override;
    void OnDestroy() override;
    static void Describe(Description& d);

private:
    struct Settings {
        Vector2 windowSize, renderSize;
        bool fullscreen;
        std::int32_t languageIndex, markedEntry;
    };
    void Apply(const Settings& read);
    bool SetFullscreen(bool on);
    void TakeDrawnSize();
    Task<> TakeLanguageFromStore();

    Ref<UpdateDispatcher> dispatcher;
    Ref<GameObject> startupInstance;
    Ref<UiPage> openQuitWindow;
    std::function<void(GameObject&)> quitWindowClosed;
    Bytes lastSavedSystemData;
    bool createdSystem = false;
};

}  // namespace mirelane
