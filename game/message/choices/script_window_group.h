#pragma once

#include "game/message/choices/i_script_choice.h"
#include "game/ui/ui_item_group.h"

namespace mirelane {

/// What the page of the choices shows: a column of them, from which the player picks one. It is over once
/// they have gone.
class ScriptWindowGroup final : public UiItemGroup, public IMenuItemHandler {
public:
    std::vector<Ref<IScriptChoice>> choices;  // from the top

    // Snapshots keep these.
    std::int32_t flagBank = -1;         // remembers what was picked; -1 for none
    std::int32_t focusedPosition = -1;  // of the choice that has the keys
    std::int32_t chosenPosition = -1;   // of the one that was picked
    std::int32_t firstParameter = -1, secondParameter = 0;
    float timeLimit = 0, timeLeft = 0;  // seconds; without a limit it waits for ever
    float closeDelay = 0.5f;            // how long the picked one outlasts the others

    /// Present when there is a time limit to show.
    Ref<IScriptWindowAddon> addon;

    // The choice is one of its children.
    void AddChoiceText(const Ref<IScriptChoice>& choice, std::string text,
                       const IScriptChoice::Parameters& parameters);
    void AddChoiceTextId(const Ref<IScriptChoice>& choice, std::int32_t textId,
                         const IScriptChoice::Parameters& parameters);
    /// Their objects go too.
    void ClearChoices();
    /// The keys no longer lead into the column.
    void RefreshMenuItem();
    /// Null when the object is no choice's button.
    Ref<IScriptChoice> FindChoiceByObject(const Ref<GameObject>& object) const;

    void Build(std::int32_t focused, bool shuffle, float baseY, float spacing);
    /// The player has picked the choice of that button.
    void Decide(const Ref<GameObject>& button);
    /// Nobody has picked one in time.
    void Timeout();
    /// They go without a pick, and the selection stays what it was.
    void Finish() { Close(nullptr); }
    /// Once a frame.
    void Update(float deltaTime);
    bool IsActive() const { return step != Step::Finished; }
    bool IsOpen() const override { return IsActive(); }
    /// What can still be seen goes at once.
    void RequestClose() override { gameObject->SetActive(false); }

    void WriteState(ByteStreamWriter& writer);
    /// Into a new window: its controller makes the choices and shows them.
    void ReadState(ByteStreamReader& reader);

    bool HandleEvent(const UiItemEventRecord& event) override;
    bool OnItemEvent(const UiItemEventRecord& event) override;
    void Initialise() override;
    void Release() override;

private:
    enum class Step { Unbuilt, Appearing, Waiting, Closing, Finished };

    void AddChoice(const Ref<IScriptChoice>& choice);
    void LinkChoices();
    void Close(const Ref<IScriptChoice>& picked);
    void CountDown();

    static void OnChoicePointerDown(IScriptChoice& choice);
    void OnChoiceClick(IScriptChoice& choice);
    void OnChoiceSelect(IScriptChoice& choice);
    static void OnChoiceDeselect(IScriptChoice& choice);
    /// False for one that doesn't have the keys.
    bool OnChoiceSubmit(IScriptChoice& choice);
    void Pick(const IScriptChoice& choice);

    template <class Stream>
    void SerialiseHead(Stream& s) {
        s.Value(flagBank, focusedPosition, chosenPosition, firstParameter, secondParameter, timeLimit,
                timeLeft, closeDelay);
    }

    Step step = Step::Unbuilt;
};

}  // namespace mirelane
