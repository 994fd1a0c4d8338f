#pragma once

#include <array>

#include "game/core/scene/screen_fade_overlay.h"
#include "game/core/story/story.h"
#include "game/foundation/singleton.h"
#include "game/foundation/variables/variable_table.h"
#include "game/script/tables/string_table.h"

namespace mirelane {

class GameStateController;
class TableRecordSource;
struct IUiMenuHook;

/// The camera whose picture the scene is seen in.
struct IScreenCamera {
    virtual ~IScreenCamera() = default;
    virtual void SetMode(bool toTexture) = 0;
};

/// A saved state that a scene goes on from.
enum class RestoreKind {
    AfterMovie,   // the history stays as it is
    Emptied,      // the history begins anew
    HistoryJump,  // the restored line is the newest of the history
    Load,         // both
};

/// Owns the life of a story's scene: loads its scripts, sets the scene up, starts and runs it, leads it back
/// to earlier lines and takes it down. `SystemApi` is the way in for everybody else.
class SystemCore final : public SingletonBehaviour<SystemCore> {
public:
    // Set by the scene.

    /// The stack of each script thread, in bytes. There are as many threads, and slots, as entries.
    std::vector<int> threadIds;
    Ref<GameObject> scenePrefab;   // must have a GameStateController
    Ref<GameObject> overlayOwner;  // the prefab of the pages that the three colour fades are shown on
    Ref<GameObject> windowPrefab;
    Ref<IScreenCamera> screenCamera;
    std::string defaultSceneFile;
    std::array<std::string, 10> textTableFiles;  // by language
    std::string nameFilter;                      // left out of the names of scripts
    float waitExponent = 1.0f / 3;               // from the player's sliders to times
    float speedFactor = 2;
    Color tintColourA, tintColourB;  // of texts: new ones, and those that were read before

    // What the running scene and its screens switch.

    VariableTable variables;
    std::string sceneLabel;
    Ref<IUiMenuHook> screenComponent;
    bool fastForward = false;  // the story runs unseen, a hundred times as fast
    // Renewed in each frame by the AdvanceController.
    float timeScale = 1;
    bool returnRequest = false;
    bool overlayOpen = false;  // the history lies over the scene
    bool viewFlag = false;
    bool fadeInOnStart = true;
    bool useCustomFadeColour = false;
    Color customFadeColour = Color::Black();
    bool resetAdvanceOptions = false;  // by the next scene that is not restored

    // Scenes. A request lets go of the running scene at once; the new one comes some frames later, on the
    // owner's page. When it can't be had, the log says so and HasScene is false again.

    /// The number of a script, and of a label in it, is the SystemApi::NameToId of its name.
    void RequestScene(Ref<UiItemGroup> owner, const std::string& fileName, std::uint32_t recordId,
                      std::uint32_t value, bool dropTable);
    void RequestSceneRestore(Ref<UiItemGroup> owner, Bytes savedData, RestoreKind kind, bool dropTable);
    void RequestDefaultScene(Ref<UiItemGroup> owner, std::uint32_t recordId, std::uint32_t value,
                             bool dropTable) {
        RequestScene(owner, defaultSceneFile, recordId, value, dropTable);
    }
    /// Goes on from a saved state, on the page of the present scene.
    void RequestRestoreHere(Bytes savedData, RestoreKind kind, bool dropTable) {
        RequestSceneRestore(sceneOwner, std::move(savedData), kind, dropTable);
    }
    /// Starts a scene from a file that is loaded. Number 0 is the file's first script.
    bool StartSceneFromSource(Ref<UiItemGroup> owner, const TableRecordSource& source, std::uint32_t recordId,
                              std::uint32_t value);
    void ReleaseScene(bool dropOwner, bool dropTable);

    /// A scene runs, or is on its way.
    bool HasScene() const { return state != State::Idle && state != State::Failed; }
    /// It is being led back to an earlier line.
    bool IsReturning() const { return state == State::Returning; }
    /// The last one that was asked for can't be had.
    bool HasSceneFailed() const { return state == State::Failed; }
    /// A request waits for its file.
    bool IsBusy() const { return state == State::Loading || textLoads > 0; }
    bool IsTableLoading() const;

    /// Once a frame. Answers the story's time, which the other managers take as theirs.
    float Tick();
    float ScaledDeltaTime() const { return scaledDeltaTime; }

    // Texts.

    /// Loads the texts of a language; whatever scene runs goes on.
    void RequestTableLoad(int language) { RequestTableLoadByName(At(textTableFiles, language)); }
    void RequestTableLoadByName(const std::string& fileName);
    /// Another number whenever other texts have come.
    int TextsChange() const { return textsTaken; }
    std::string GetText(std::int32_t id) const { return textTable.Get(id); }

    // Scripts. Slot i tells what thread i runs.

    struct Slot {
        std::uint32_t recordId = 0;  // 0 for none
        std::uint32_t value = 0;     // the number of the label where it began
        std::string name;
    };
    const std::vector<Slot>& Slots() const { return slots; }
    /// Without any `nameFilter` in it.
    std::string FilterName(std::string_view name) const;

    /// The thread begins the script when its run ends.
    bool ApplyRecord(int slot, std::uint32_t recordId, std::uint32_t value);
    /// The thread begins the script now, unless it runs already.
    bool ApplyRecordToSlot(int slot, std::uint32_t recordId, std::uint32_t value);
    /// Loads every slot's script, so that a saved place in it can be read back.
    void ReloadSlots();

    // Colour fades above the scene, from the lowest, 0, to the highest, 2.
    void StartOverlayFade(int index, Color from, Color to, float duration);

    // What a snapshot begins with.

    void WriteState(ByteStreamWriter& writer) const;
    /// Without `apply` the reader only passes over it; with `relaunch`, scripts that have changed are loaded.
    void ReadState(ByteStreamReader& reader, bool apply, bool relaunch);

    SystemCore();
    ~SystemCore() override;
    void Awake() override;
    void Start() override;
    void OnDestroy() override;
    static void Describe(Description& d);

private:
    enum class State { Idle, Failed, Loading, Starting, Changing, Running, Returning };
    struct SavedState;

    void BeginSceneChange(Ref<UiItemGroup> owner, Bytes script);
    Task<> ChangeSceneAsync(Ref<UiItemGroup> owner, Bytes script, int request);

    void StepLoading();
    void StepStarting();
    void StepRunning();
    void StepReturning();
    void Enter(State next);
    bool CanReturn() const;
    /// The cover over the screen goes, unless it is the script's own.
    void UncoverScreen() const;

    Task<> LoadTexts(std::string path);
    void LoadTextTable(StringTable texts);
    /// The script of that number and its name.
    std::optional<Bytes> FindScript(std::uint32_t recordId, std::string& name) const;
    void LoadSlot(int index);
    void Take(SavedState saved);

    State state = State::Idle;
    int subStep = 0;
    int sceneRequest = 0;  // a task of an earlier one stops at its next step
    float scaledDeltaTime = 0;
    float returnPauseLeft = 0;

    Ref<UiItemGroup> sceneOwner;
    Ref<GameStateController> gameState;
    Owned<TableRecordSource> tableSource;
    std::vector<Slot> slots;
    std::optional<RestoreKind> restorePending;

    StringTable textTable;
    int textsTaken = 0;
    int textRequest = 0, textLoads = 0;
    std::array<Owned<ScreenFadeOverlay>, 3> fadeOverlays;
};

}  // namespace mirelane
