#pragma once

#include "engine/pictures/material.h"
#include "game/animation/value_animation.h"

namespace mirelane {

/// Leads from the picture that was to the one that is: a fade of the material that covers the screen
/// meanwhile.
struct IScreenTransition {
    virtual ~IScreenTransition() = default;

    virtual bool IsFading() const = 0;
    // Both take effect at once without a duration.
    virtual void FadeIn(float duration) = 0;
    virtual void FadeOut(float duration) = 0;
    /// It stays as far as it is.
    virtual void StopFade() = 0;
    /// Once a frame; the material gets what it draws with.
    virtual void Update(float deltaTime) = 0;
};

/// What both kinds have in common: a material, and the time of a fade.
class TransitionMaterial : public IScreenTransition {
public:
    Color colour;

    const Ref<Material>& GetMaterial() const { return material; }

    bool IsFading() const override { return fade.index() != 0; }
    void StopFade() override { fade = {}; }
    void Update(float deltaTime) override;

    /// Lets the material go before its own end does, and destroys it if it is its own. No update may follow.
    void Release();
    /// Raises a StateError that names the material while it still has one of its own.
    void CheckReleased() const;

protected:
    /// Makes a material of its own. An unknown shader raises an ArgumentError that names it.
    explicit TransitionMaterial(std::string_view shader);
    /// Uses somebody else's material, which must be there.
    explicit TransitionMaterial(const Ref<Material>& material);

    /// False without a duration.
    bool Begin(float from, float to, float duration);
    /// Takes over how far the fade is.
    virtual void SetLevel(float level) = 0;

    IEasing fade;
    float elapsed = 0, duration = 0;

private:
    Owned<Material> own;
    Ref<Material> material;
};

/// The picture that was appears or disappears as a whole.
class ColourFadeMaterial final : public TransitionMaterial {
public:
    /// The shader `fade` when no other is named.
    explicit ColourFadeMaterial(std::string_view shader = {});
    explicit ColourFadeMaterial(const Ref<Material>& material) : TransitionMaterial(material) {}

    /// Fades the picture from one alpha to another.
    void StartFade(float from, float to, float duration);
    void FadeIn(float duration) override { StartFade(0, 1, duration); }
    void FadeOut(float duration) override { StartFade(1, 0, duration); }

    template <class Stream>
    void Serialise(Stream& s) {
        s.Value(colour, elapsed, duration);
        SerialiseEasingAs<EaseValue>(s, fade);
    }

private:
    void SetLevel(float level) override { colour.a = level; }
};

/// The picture that was goes where a mask is dark first, and where it is white last.
class ScreenFadeMaterial final : public TransitionMaterial {
public:
    explicit ScreenFadeMaterial(std::string_view shader = "wipe") : TransitionMaterial(shader) {}
    explicit ScreenFadeMaterial(const Ref<Material>& material) : TransitionMaterial(material) {}

    /// The mask; without one all goes at the same time.
    void SetTexture(const Ref<Texture>& mask);
    /// From 0 to 1 and the softness on top, so that a soft edge passes all of the mask.
    float Progress() const { return progress; }
    void SetProgress(float newProgress) { progress = Clamp(newProgress, 0.0f, softness + 1); }
    /// How wide the edge is, from 0 to 1.
    float Softness() const { return softness; }
    void SetSoftness(float newSoftness) { softness = Clamp01(newSoftness); }

    /// Fades between two parts of the whole way, which goes from 0 to 1.
    void StartFade(float from, float to, float duration);
    void FadeIn(float duration) override { StartFade(1, 0, duration); }
    void FadeOut(float duration) override { StartFade(0, 1, duration); }
    void Update(float deltaTime) override;

private:
    void SetLevel(float level) override { SetProgress((softness + 1) * level); }

    Vector2 maskSize;
    float progress = 0, softness = 0;
};

}  // namespace mirelane
