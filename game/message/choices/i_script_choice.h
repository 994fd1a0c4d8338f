#pragma once

#include <array>

#include "engine/text/font.h"
#include "game/core/story/story.h"
#include "game/ui/ui_button_item.h"

namespace mirelane {

/// One of the choices, as their window sees it.
struct IScriptChoice {
    using Parameters = std::array<std::int32_t, 4>;  // only kept
    /// How many bytes `WriteState` writes at least.
    static constexpr std::size_t smallestState = 8 * sizeof(std::int32_t) + 1;

    virtual ~IScriptChoice() = default;

    /// `index` counts the choices as the script gave them; that flag of the bank remembers a pick.
    virtual void SetupText(std::int32_t flagBank, std::int32_t index, std::string text,
                           const Parameters&) = 0;
    virtual void SetupTextId(std::int32_t flagBank, std::int32_t index, std::int32_t textId,
                             const Parameters&) = 0;
    virtual std::int32_t GetIndex() const = 0;

    /// It appears at that place of the column, counted from the top.
    virtual void Present(std::int32_t position) = 0;
    virtual std::int32_t GetPosition() const = 0;
    virtual void Close(float delay) = 0;
    /// It comes or goes just now.
    virtual bool IsAnimating() const = 0;

    // What the player does to it, as the window has heard.
    virtual bool IsFocused() const = 0;
    virtual void SetFocused(bool on) = 0;
    virtual void SetPressed(bool on) = 0;
    virtual void SetActivated(bool on) = 0;

    /// Its object is the sender of the choice's events.
    virtual Ref<UiButtonItem> GetButton() const = 0;
    virtual Ref<GameObject> GetGameObject() const = 0;
    virtual void SetFont(const Ref<Font>& font) = 0;

    virtual void Tick(float deltaTime) = 0;
    virtual void WriteState(ByteStreamWriter& writer) = 0;
    virtual void ReadState(ByteStreamReader& reader) = 0;
};

/// Stands above choices that have a time limit.
struct IScriptWindowAddon {
    virtual ~IScriptWindowAddon() = default;

    /// How much of the time is left, from 1 to 0.
    virtual void SetValue(float value) = 0;
    virtual Ref<GameObject> GetGameObject() const = 0;
    virtual void WriteState(ByteStreamWriter& writer) = 0;
    virtual void ReadState(ByteStreamReader& reader) = 0;
};

}  // namespace mirelane
