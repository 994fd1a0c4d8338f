#include "game/ui/groups/screen_fade_group.h"

#include "engine/app/screen.h"
#include "engine/pictures/graphics.h"
#include "game/animation/view_component.h"
#include "game/foundation/game_time.h"

namespace mirelane {
namespace {

const Registered<ScreenFadeGroup> registeredScreenFadeGroup;

constexpr int lateUpdateGroup = 0;  // before views colour their pictures
constexpr std::array channelsOfColor = {&Color::r, &Color::g, &Color::b, &Color::a};

}  // namespace

ScreenFadeGroup::ScreenFadeGroup() {
    // It lies over everything and is in nobody's way.
    showsPagesBelow = letsInputThrough = buildsDuringFade = opensDuringFade = true;
    fadeInWhenBuilt = false;
}

void ScreenFadeGroup::Initialise() {
    UiItemGroup::Initialise();
    image = RequireComponent<RawImage>(*this);
    image->SetEnabled(false);
    image->Rectangle().Fill();
}

void ScreenFadeGroup::BindCanvas() {
    UiItemGroup::BindCanvas();
    UpdateDispatcher::AddLateUpdateHandler(lateUpdateGroup, this);
}

void ScreenFadeGroup::Release() {
    UiItemGroup::Release();
    UpdateDispatcher::RemoveLateUpdateHandler(lateUpdateGroup, this);
}

bool ScreenFadeGroup::IsAnimating() const {
    return std::ranges::any_of(channels, [](const auto& channel) { return channel.has_value(); });
}

void ScreenFadeGroup::Cover(Color color, float duration) {
    Fade(nullptr, color.WithAlpha(0), color.WithAlpha(1), duration);
}
void ScreenFadeGroup::Uncover(Color color, float duration) {
    Fade(nullptr, color.WithAlpha(1), color.WithAlpha(0), duration);
}
void ScreenFadeGroup::FadeColour(Color from, Color to, float duration) { Fade(nullptr, from, to, duration); }

void ScreenFadeGroup::CaptureCover(const Ref<Texture>& picture, float duration) {
    Fade(Capture(picture), Color::White().WithAlpha(0), Color::White(), duration);
}
void ScreenFadeGroup::CaptureUncover(const Ref<Texture>& picture, float duration) {
    Fade(Capture(picture), Color::White(), Color::White().WithAlpha(0), duration);
}

Ref<Texture> ScreenFadeGroup::Capture(const Ref<Texture>& picture) {
    const Vector2 size = Screen::Size();
    if (!capture) capture = MakeOwned<RenderTexture>(static_cast<int>(size.x), static_cast<int>(size.y));
    Graphics::Blit(picture, capture);
    return capture.Get();
}

void ScreenFadeGroup::Fade(const Ref<Texture>& texture, Color from, Color to, float duration) {
    Stop();
    image->texture = texture;
    image->SetEnabled(true);
    view->colour = duration > 0 ? from : to;
    if (!(duration > 0)) return;
    constexpr int straight = EaseValue::firstId;
    for (std::size_t i = 0; i < channels.size(); ++i) {
        const auto channel = channelsOfColor[i];
        channels[i] = ValueAnimation::Create(straight, EaseMode::InOut, from.*channel, to.*channel);
        channels[i]->id = straight;  // so that a fade under way is saved
        channels[i]->Play(duration);
    }
}

void ScreenFadeGroup::OnLateUpdate(int) {
    for (std::size_t i = 0; i < channels.size(); ++i) {
        if (!channels[i]) continue;
        view->colour.*channelsOfColor[i] = channels[i]->Update(GameTime::DeltaTime());
        if (!channels[i]->IsPlaying()) channels[i].reset();
    }
}

void ScreenFadeGroup::ReadState(ByteStreamReader& reader) {
    Serialise(reader);
    if (IsAnimating()) image->SetEnabled(true);
}

}  // namespace mirelane
