#pragma once

#include <string>

#include "engine/scene/game_object.h"
#include "engine/text/font.h"
#include "game/core/story/story.h"

namespace mirelane {

class MessagePanel;

/// A message window as scripts see it. There are several, by index; one of them is the current one. Durations
/// are in seconds.
struct IIndexedItem : IStoryLine {
    // The window. A shown one may be put aside: it is still shown then, but slid out.

    virtual void Show(float duration) = 0;
    virtual void Hide(float duration) = 0;
    virtual bool IsShown() = 0;
    /// It comes or goes just now.
    virtual bool IsFading() = 0;
    virtual void SetOpacity(float value) = 0;

    // The name of who speaks. An empty one hides its plate.

    virtual void SetName(const std::string& name, float fadeDuration) = 0;
    virtual void SetNameById(std::int32_t textId, float fadeDuration) = 0;
    /// A number that scripts keep for the speaker; -1 for none.
    virtual std::int32_t GetSpeakerId() = 0;
    virtual void SetSpeakerId(std::int32_t id) = 0;

    // The text.

    /// Shows the text letter by letter, each taking that long. While another text stands there, it waits for
    /// `Clear`.
    virtual void SetText(const std::string& text, float revealDuration) = 0;
    virtual void SetTextById(std::int32_t textId, float revealDuration) = 0;
    /// At once, or else when the next text comes.
    virtual void Clear(bool now, bool withName) = 0;
    /// Shows what a script has written into the panel meanwhile. 0 or less shows it at once.
    virtual void StartReveal(float duration) = 0;
    /// Lines that were read before may have a colour of their own.
    virtual void SetReadTextColour(bool read) = 0;
    virtual void SetFont(const Ref<Font>& font) = 0;
    virtual Ref<MessagePanel> GetMessagePanel() = 0;

    /// The mark that tells the player to go on.
    virtual void SetWaitMarkVisible(bool visible) = 0;
    void ShowWaitMark() { SetWaitMarkVisible(true); }
    void HideWaitMark() { SetWaitMarkVisible(false); }

    /// The window's own object, and the one below it that hears the pointers.
    virtual Ref<GameObject> GetGameObject() = 0;
    virtual Ref<GameObject> GetContentObject() = 0;

    virtual void Tick(float deltaTime) = 0;
    virtual void WriteState(ByteStreamWriter& writer) = 0;
    virtual void ReadState(ByteStreamReader& reader) = 0;
};

/// A mark on the page of the message windows. One tells that the story goes on by itself, another that it is
/// being skipped.
struct IIndexedItemOwner {
    virtual ~IIndexedItemOwner() = default;
    virtual void Show(float duration) = 0;
    virtual void Hide(float duration) = 0;
    /// How fast the story is being skipped.
    virtual void SetRate(float rate) = 0;
    virtual Ref<GameObject> GetGameObject() = 0;
    virtual void Tick(float deltaTime) = 0;
};

}  // namespace mirelane
