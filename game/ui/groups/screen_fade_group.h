#pragma once

#include "engine/interface/image.h"
#include "game/animation/value_animation.h"
#include "game/foundation/update_dispatcher.h"
#include "game/ui/ui_item_group.h"
#include "game/ui/ui_modal_handler.h"

namespace mirelane {

/// Covers the whole screen with a colour, or with a picture, and fades it. Its object needs a raw image.
class ScreenFadeGroup final : public UiItemGroup, public IUiModalHandler, public ILateUpdateHandler {
public:
    ScreenFadeGroup();

    void SetActive(bool on) override { gameObject->SetActive(on); }
    bool IsActive() override { return gameObject->IsActiveSelf(); }
    bool IsBusy() override { return IsAnimating(); }
    void SetLevel(float level) override;

    void Cover(Color color, float duration) override;
    void Uncover(Color color, float duration) override;
    void FadeColour(Color from, Color to, float duration) override;
    void CaptureCover(const Ref<Texture>& picture, float duration) override;
    void CaptureUncover(const Ref<Texture>& picture, float duration) override;
    /// The colour stays as it is just now.
    void Stop() override { channels = {}; }

    void WriteState(ByteStreamWriter& writer) override { Serialise(writer); }
    void ReadState(ByteStreamReader& reader) override;

    bool IsAnimating() const;
    /// Not that of other groups, which tells whether they are seen.
    bool IsIdle() const { return !IsAnimating(); }
    bool HasOpened() const override { return IsIdle(); }
    bool HasClosed() const override { return IsIdle(); }

    void Initialise() override;
    void BindCanvas() override;
    void Release() override;
    void OnLateUpdate(int group) override;

private:
    void Show(const Ref<Texture>& texture, Color color);
    void FadeAlpha(const Ref<Texture>& texture, Color color, float from, float to, float duration);
    void Animate(std::size_t channel, float from, float to, float duration);
    Ref<Texture> Capture(const Ref<Texture>& picture);

    template <class Stream>
    void Serialise(Stream& s) {
        for (auto& channel : channels) SerialiseAnimation(s, channel);
    }

    Ref<RawImage> image;
    Owned<RenderTexture> capture;
    std::array<std::optional<ValueAnimation>, 4> channels;  // red, green, blue, alpha
};

}  // namespace mirelane
