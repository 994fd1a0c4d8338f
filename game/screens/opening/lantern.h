#pragma once

#include "engine/interface/event_handlers.h"
#include "engine/motion/tween.h"
#include "engine/prefab/event.h"
#include "engine/sound/audio_source.h"

namespace mirelane {

/// A lantern that sways in the wind and brightens under the pointer. A click rings its bell.
class Lantern final : public engine::Component,
                      public engine::IPointerOverHandler,
                      public engine::IPointerClickHandler {
public:
    engine::Ref<engine::AudioClip> bell;
    engine::Event<> rung;

    void Start() override;
    void OnPointerEnter(const engine::PointerEvent&) override;
    void OnPointerExit(const engine::PointerEvent&) override;
    void OnPointerClick(const engine::PointerEvent&) override;

    static void Describe(auto& v) {
        v.Field("bell", &Lantern::bell);
        v.Field("rung", &Lantern::rung);
    }

private:
    engine::Ref<engine::AudioSource> source;
    engine::Tween swelling;
};

}  // namespace mirelane
