/*
 * Shows one choice as a label on a button. Once it has its text, Show lets it grow in height and
 * fade in, and Hide does the reverse, both through Animate. In between, Refresh is called each
 * frame and gives the label the colour for the button's state.
 */
#include "game/message/choices/script_window_option.h"

#include "game/core/game_api.h"
#include "game/core/system_api.h"
#include "game/resources/asset_bundle_manager.h"

namespace mirelane {

static const Registered<ScriptWindowOption> registeredScriptWindowOption;

void ScriptWindowOption::Describe(Description& d) {
    d.Field("label", &ScriptWindowOption::label);
    d.Field("textColours", &ScriptWindowOption::textColours);
    d.Field("duration", &ScriptWindowOption::duration);
}

void ScriptWindowOption::Awake() {
    labelView = RequireComponent<TextLabelView>(*Require(label, *this, "label"));
    button = RequireComponent<UiButtonItem>(*this);
    view = &gameObject->GetOrAddComponent<ViewComponent>();
    // Flat and invisible, which is where the animation of Show starts from.
    view->alphaFactor = 0;
    transform->SetLocalScale({1, 0, 1});
}

void ScriptWindowOption::Start() {
    if (const auto font = AssetBundleManager::GetCurrentFontAsset()) SetFont(font);
}

void ScriptWindowOption::Init(std::int32_t bank, std::int32_t bit, std::string newText,
                              const Parameters& values) {
    flagBank = bank;
    flagBit = bit;
    parameters = values;
    text = std::move(newText);
    textId = -1;
}

void ScriptWindowOption::InitById(std::int32_t bank, std::int32_t bit, std::int32_t id,
                                  const Parameters& values) {
    Init(bank, bit, SystemApi::GetText(id), values);
    // Has to follow Init, which sets the id to -1.
    textId = id;
}

void ScriptWindowOption::ReadState(ByteStreamReader& reader) {
    Serialise(reader);
    // A text with an id is looked up again, so it comes in the language of now; one without keeps
    // what the snapshot holds.
    if (textId >= 0) text = SystemApi::GetText(textId);
}

void ScriptWindowOption::Show(std::int32_t newPosition) {
    position = newPosition;
    const bool wasPicked = GameApi::IsFlagSetAt(flagBank, flagBit);
    labelView->SetText(text);
    SetLabelColour(wasPicked ? SystemApi::GetTintColourB() : SystemApi::GetTintColourA());
    Refresh();  // the face has the colour of the state, from the first frame on
    // Each choice starts when the one above is 70 % through. With a duration of 1/6 second,
    // position 0 starts at once, position 1 after about 0.12 seconds and position 2 after about
    // 0.23.
    Animate(1, static_cast<float>(position) * duration * 0.7f);
}

void ScriptWindowOption::Animate(float to, float delay) {
    // A choice can be closed while it is still growing; two tweens would then pull at the same
    // scale.
    if (sizing) sizing->Stop();
    sizing = TransformExt::TweenLocalScaleY(*transform, to, duration, 0, delay);
    // Not by a fade of the view: the button's own colours end those.
    constexpr int alphaFactorSlot = 4;
    // Starts from the present value, so turning round halfway makes no jump.
    auto fade = ValueAnimation::Create(EaseValue::firstId, EaseMode::InOut, view->alphaFactor, to);
    view->SetSlot(alphaFactorSlot, fade.Play(duration, delay));
}

void ScriptWindowOption::SetEffectColour(Color colour) { label->SetEffectLayerColour(colour); }

void ScriptWindowOption::SetEffectAmount(float amount) { label->SetEffectLayerAmount(amount); }

void ScriptWindowOption::Refresh() {
    // A button that loses the keys to another window goes on looking as if it had them.
    const bool isLit = button->highlighted || IsFocused();
    // The first match wins: pressed goes before lit, and lit before hovered.
    const Color colour = button->pressed   ? textColours.pressed
                         : isLit           ? textColours.selected
                         : button->hovered ? textColours.highlighted
                                           : textColours.normal;
    UiGraphicEffect& effect = *label->effect;
    // This runs every frame, so the effect is marked only when the colour has really changed.
    if (std::exchange(effect.faceColour, colour) != colour) effect.MarkDirty();
}

}  // namespace mirelane
