#include "game/ui/groups/screen_fade_group.h"

#include <cmath>

#include "engine/app/screen.h"
#include "engine/pictures/graphics.h"
#include "game/animation/looks/view_component.h"
#include "game/foundation/game_time.h"

namespace mirelane {
namespace {

const Registered<ScreenFadeGroup> registeredScreenFadeGroup;

constexpr int lateUpdateGroup = 0;  // before views colour their pictures
constexpr std::array channelsOfColor = {&Color::r, &Color::g, &Color::b, &Color::a};
constexpr std::size_t alphaChannel = 3;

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

void ScreenFadeGroup::SetLevel(float level) { view->alphaFactor = level; }

void ScreenFadeGroup::Cover(Color color, float duration) { FadeAlpha(nullptr, color, 0, 1, duration); }
void ScreenFadeGroup::Uncover(Color color, float duration) { FadeAlpha(nullptr, color, 1, 0, duration); }

void ScreenFadeGroup::CaptureCover(const Ref<Texture>& picture, float duration) {
    FadeAlpha(Capture(picture), Color::White(), 0, 1, duration);
}
void ScreenFadeGroup::CaptureUncover(const Ref<Texture>& picture, float duration) {
    FadeAlpha(Capture(picture), Color::White(), 1, 0, duration);
}

void ScreenFadeGroup::FadeColour(Color from, Color to, float duration) {
    if (duration == 0) return Show(nullptr, to);
    Show(nullptr, from);
    for (std::size_t i = 0; i < channels.size(); ++i)
        Animate(i, from.*channelsOfColor[i], to.*channelsOfColor[i], duration);
}

void ScreenFadeGroup::FadeAlpha(const Ref<Texture>& texture, Color color, float from, float to,
                                float duration) {
    if (duration == 0) return Show(texture, color.WithAlpha(to));
    Show(texture, color.WithAlpha(from));
    Animate(alphaChannel, from, to, duration);
}

Ref<Texture> ScreenFadeGroup::Capture(const Ref<Texture>& picture) {
    const Vector2 size = Screen::Size();
    if (!capture) capture = MakeOwned<RenderTexture>(static_cast<int>(size.x), static_cast<int>(size.y));
    Graphics::Blit(picture, capture);
    return capture.Get();
}

void ScreenFadeGroup::Show(const Ref<Texture>& texture, Color color) {
    Stop();  // or the fade before would paint over it
    image->texture = texture;
    image->SetEnabled(true);
    view->colour = color.WithAlpha(Clamp01(color.a));
}

void ScreenFadeGroup::Animate(std::size_t channel, float from, float to, float duration) {
    constexpr int straight = EaseValue::firstId;
    auto& animation = channels[channel];
    animation = ValueAnimation::Create(straight, EaseMode::InOut, from, to);
    animation->id = straight;                              // so that a fade under way is saved
    animation->Play(std::isnan(duration) ? 0 : duration);  // or it would never end
}

void ScreenFadeGroup::OnLateUpdate(int) {
    for (std::size_t i = 0; i < channels.size(); ++i) {
        if (!channels[i]) continue;
        view->colour.*channelsOfColor[i] = channels[i]->Update(GameTime::DeltaTime());
        if (!channels[i]->IsPlaying()) channels[i].reset();
    }
    view->SetAlpha(view->colour.a);
}

void ScreenFadeGroup::ReadState(ByteStreamReader& reader) {
    Serialise(reader);
    if (IsAnimating()) image->SetEnabled(true);
}

}  // namespace mirelane
