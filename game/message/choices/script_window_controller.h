#pragma once

#include <array>

#include "game/core/story/story.h"
#include "game/foundation/singleton.h"
#include "game/ui/ui_page.h"

namespace mirelane {

class ScriptWindowGroup;

/// Lets the player choose how the story goes on. A script opens the window, adds the choices once it is
/// ready, and shows them; when the window has closed, it asks for the selection.
class ScriptWindowController final : public SingletonBehaviour<ScriptWindowController>, public IStoryChoices {
public:
    // Set by the scene.

    Ref<ScriptWindowGroup> groupPrefab;
    /// Prefabs by name, of the resident assets: a choice, and what shows the time that is left, if anything.
    std::string choicePrefab, addonPrefab;
    float closeDelay = 0.5f;         // see ScriptWindowGroup
    float baseY = 0, spacing = 120;  // of the column

    /// The choice that was picked, by the order in which they were added; -1 for none.
    std::int32_t selection = -1;
    static std::int32_t GetSelection();
    /// The window's flag bank remembers it, too.
    static void SetSelection(std::int32_t index);

    /// Opens an empty window. Flag bank -1 remembers nothing; without a time limit, in seconds, the window
    /// waits for ever. It only keeps the parameters.
    Task<> ShowAsync(std::int32_t flagBank, float timeLimit, std::int32_t firstParameter,
                     std::int32_t secondParameter);
    /// Choices can be added.
    static bool IsReady();

    // An error while it isn't ready.

    using ChoiceParameters = std::array<std::int32_t, 4>;
    void AddChoiceText(std::string text, const ChoiceParameters& parameters);
    void AddChoiceTextId(std::int32_t textId, const ChoiceParameters& parameters);
    /// The story waits at its line for the player to choose.
    void Show(std::int32_t focusedPosition, bool shuffle);

    bool IsOpen() override { return isOpen; }
    void FinishGroup() override;
    /// At once.
    void Close();
    void Update(float deltaTime);
    /// Gives the window's page that state.
    void SendPageState(UiPageState state);

    void WriteState(ByteStreamWriter& writer) override;
    Task<> LoadAsync(SharedReader reader);

    // As a part of the story.
    void Step(float deltaTime) override { Update(deltaTime); }
    void Clear() override { Close(); }
    Task<> ReadStateAsync(SharedReader reader) override { return LoadAsync(std::move(reader)); }

    void Awake() override;
    void OnDestroy() override;
    static void Describe(Description& d);

private:
    ScriptWindowGroup& OpenGroup() const;
    void CloseWindow();

    Ref<UiPage> page;
    Ref<ScriptWindowGroup> group;
    bool isOpen = false;  // the choices are shown
};

}  // namespace mirelane
