#pragma once

#include "engine/interface/image.h"
#include "game/animation/looks/view_component.h"
#include "game/animation/transform_ext.h"
#include "game/message/window/i_indexed_item.h"
#include "game/message/window/message_panel_text.h"

namespace mirelane {

/// The window in which the story is told: a plate with the name of who speaks, the text, and a mark when the
/// player may go on. It needs a view beside it, which it fades by. What it shows it also tells the story's
/// history.
///
/// Another look of the window is a subclass: it shows the name, the mark and the opacity in its own way.
class MessageWindowItem : public Component, public IIndexedItem {
public:
    // Set by the prefab.

    Ref<ViewComponent> namePlate;
    Ref<Image> content;  // hears the pointers; the view beside it is as solid as the player wants it
    Ref<GameObject> waitMark;
    Ref<MessagePanelText> nameText;
    Ref<MessagePanel> panel;
    bool waitMarkWaitsForVoice = false;

    void Show(float duration) override;
    void Hide(float duration) override;
    void SlideIn(float duration) override;
    void SlideOut(float duration) override;
    bool IsShown() override { return state.shown; }
    bool IsSlidIn() override { return state.slidIn; }
    bool IsFading() override { return view->animating; }
    void SetOpacity(float value) override;

    void SetName(const std::string& name, float fadeDuration) override { GiveName(name, -1, fadeDuration); }
    void SetNameById(std::int32_t textId, float fadeDuration) override;
    std::int32_t GetSpeakerId() override { return state.speakerId; }
    void SetSpeakerId(std::int32_t id) override { state.speakerId = id; }

    void SetText(const std::string& text, float revealDuration) override {
        GiveText(text, -1, revealDuration);
    }
    void SetTextById(std::int32_t textId, float revealDuration) override;
    void Clear(bool now, bool withName) override;
    void StartReveal(float duration) override;
    void CompleteReveal() override;
    bool IsRevealing() override;
    float ReadingTime(float pause) override;
    void SetReadTextColour(bool read) override;
    void SetFont(const Ref<Font>& font) override;
    Ref<MessagePanel> GetMessagePanel() override { return panel; }

    // -1 for what was given as text.
    std::int32_t GetNameTextId() const { return state.nameTextId; }
    std::int32_t GetLineTextId() const { return state.textId; }

    std::int32_t GetLineIndex() override { return state.lineIndex; }
    std::int32_t GetLineOffset() override { return state.lineOffset; }
    void SetLineIndex(std::int32_t offset, std::int32_t index) override;

    void SetWaitMarkVisible(bool visible) override;

    Ref<GameObject> GetGameObject() override { return gameObject; }
    Ref<GameObject> GetContentObject() override { return content->gameObject; }

    void Tick(float deltaTime) override;
    void WriteState(ByteStreamWriter& writer) override;
    void ReadState(ByteStreamReader& reader) override;

    void Awake() override;
    void Start() override;
    static void Describe(Description& d);

protected:
    virtual void ShowName(const std::string& name, float fadeDuration);
    virtual void ShowWaitMark(bool visible) { waitMark->SetActive(visible); }
    /// Whether a window that was saved while put aside comes back like that; else the player sees its line.
    virtual bool IsRestoredAside() const { return false; }
    /// Another image hears the player from now on, as far as the present one does.
    void SetContent(const Ref<Image>& image);

private:
    struct State {
        bool shown = false, slidIn = true;
        std::int32_t speakerId = -1;
        std::int32_t nameTextId = -1, textId = -1;     // -1 for what was given as text
        std::int32_t lineOffset = -1, lineIndex = -1;  // in the script, and in the whole game
        std::string name, text;

        template <class Stream>
        void Serialise(Stream& s) {
            s.Value(shown, slidIn, speakerId, nameTextId, textId, lineOffset, lineIndex, name, text);
        }
    };

    void Listen(bool toPointers, bool toKeys);
    void StopMoving();
    void FadeTo(float factor, float duration);
    void Slide(bool in, float duration);
    void GiveName(const std::string& name, std::int32_t textId, float fadeDuration);
    void GiveText(const std::string& text, std::int32_t textId, float revealDuration);
    void ApplyPlayersOpacity();

    State state;             // the two texts only on their way to a snapshot
    bool restoring = false;  // the history knows the texts already

    Ref<ViewComponent> view;
    Vector3 home;
    TransformExt::Driver slide;

    bool clearAtNextText = false, clearNameAtNextText = false;
    bool hearsPointers = false, hearsKeys = false;
    bool markShown = false, markPending = false;
};

}  // namespace mirelane
