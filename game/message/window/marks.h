#pragma once

#include "engine/motion/tween.h"
#include "game/animation/looks/view_component.h"
#include "game/message/window/i_indexed_item.h"

namespace mirelane {

/// A small lantern that sways as long as it is switched on: the player may go on.
class WaitMark final : public Component {
public:
    void OnEnable() override;
    void OnDisable() override { swaying.Kill(); }

private:
    Tween swaying;
};

/// Tells in a corner of the screen how the story goes on. Its symbol breathes, the faster the story runs.
class AdvanceMark final : public Component, public IIndexedItemOwner {
public:
    Ref<ViewComponent> symbol;

    void Show(float duration) override { Fade(true, duration); }
    void Hide(float duration) override { Fade(false, duration); }
    void SetRate(float newRate) override { rate = newRate; }
    Ref<GameObject> GetGameObject() override { return gameObject; }
    void Tick(float deltaTime) override;

    void Awake() override;
    static void Describe(auto& v) { v.Field("symbol", &AdvanceMark::symbol); }

private:
    void Fade(bool on, float duration);

    Ref<ViewComponent> view;
    bool shown = false;
    float rate = 1, breath = 0;
};

}  // namespace mirelane
