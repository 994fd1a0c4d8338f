#pragma once

#include <string>
#include <vector>

#include "engine/text/font.h"
#include "game/ui/ui_button_item.h"

namespace mirelane {

/// A row of the history, as its screen sees it. It shows one line after the other as the list scrolls.
struct IHistoryRowView {
    virtual ~IHistoryRowView() = default;

    virtual void Clear() = 0;
    virtual void SetName(const std::string& name) = 0;
    virtual void SetText(const std::string& text) = 0;
    virtual void SetVoices(std::vector<std::string> names) = 0;
    /// All voices of the line, in place of those that speak now.
    virtual void PlayVoices() = 0;
    virtual void SetFont(const Ref<Font>& font) = 0;

    virtual Ref<GameObject> GetGameObject() const = 0;
    virtual Ref<UiButtonItem> GetVoiceButton() const = 0;
    virtual Ref<UiButtonItem> GetButtonItem() const = 0;
    Ref<UiMenuItem> GetMenuItem() const { return GetButtonItem()->menuItem; }
};

}  // namespace mirelane
