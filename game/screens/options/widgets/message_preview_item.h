#pragma once

#include <array>
#include <string_view>

#include "game/message/window/message_panel.h"

namespace mirelane {

class OptionsMenuScreen;

/// Shows sample lines in turn and without end, as the story would with the settings that are being changed.
class MessagePreviewItem final : public Component {
public:
    static constexpr std::array<std::string_view, 3> sampleTextIds{"options.sample-1", "options.sample-2",
                                                                   "options.sample-3"};

    /// The window behind the sample.
    Ref<ViewComponent> listItem;
    Ref<MessagePanel> panel;
    /// What it was last told: the sample is a line that was read before, and such lines have their own
    /// colour.
    bool textColourFlag = false, secondFlag = false;

    /// Once a frame, from its page.
    void Step();
    void Restart() { phase = Phase::Rebuild; }
    /// It stays empty until it is restarted.
    void Stop();

    void ReadAutoWait();
    void SetAlpha(float alpha) { listItem->SetAlpha(alpha); }
    // These restart it.
    void SetTextColourFlag(bool on);
    void SetSecondFlag(bool on);
    /// Whether readings are shown.
    void SetKeepMarkup(bool on);

    void Awake() override;
    static void Describe(Description& d);

private:
    enum class Phase { Rebuild, Revealing, CountingDown, Idle };

    void Rebuild();
    /// False after the last one.
    bool ShowNextLine();

    Ref<OptionsMenuScreen> owner;  // the nearest one above
    Phase phase = Phase::Rebuild;
    std::size_t nextSample = 0;
    float timer = 0;     // seconds until the line was read, and then until the next one
    float interval = 1;  // between the two
};

}  // namespace mirelane
