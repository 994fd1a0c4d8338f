#pragma once

#include <array>
#include <string>
#include <string_view>

#include "engine/interface/image.h"
#include "engine/text/text_label.h"
#include "game/foundation/singleton.h"

namespace mirelane {

/// Tells a developer of frames, loads and input, over the game. It works by standing in the scene; without it
/// the static entries do nothing.
class DebugOverlay final : public SingletonBehaviour<DebugOverlay> {
public:
    static constexpr std::array<std::string_view, 5> SpinnerFrames{".", "o", "O", "o", " "};

    Ref<Image> statusAnchor, sparePanel, messagePanel;
    Ref<TextLabel> statusText, loadText, messageText;
    /// What was appended since the last frame's texts were made.
    std::string FrameLog;

    /// It stands until the next frame's texts are made; the panel behind it stays.
    static void SetMessage(const std::string& text);
    void ApplyMessage(const std::string& text);
    static void AppendLog(std::string_view line);
    void AddLogLine(std::string_view line) { FrameLog.append(line) += '\n'; }

    /// The sticks and buttons of whoever plays now.
    static std::string InputStateText();

    void Awake() override;
    void Start() override;
    void Update() override;
    static void Describe(Description& d);

private:
    std::string StatusLine() const;
    std::string LoadLine() const;

    std::size_t indicatorFrame = 0;
};

}  // namespace mirelane
