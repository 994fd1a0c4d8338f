/*
 * Sets up the least that a label needs in a test: an update dispatcher with its driver, and a
 * canvas as the root of the interface. Label then makes text objects below that canvas or below a
 * given parent.
 */
#pragma once

#include "engine/interface/canvas.h"
#include "game/foundation/game_time.h"
#include "game/foundation/parameters.h"
#include "game/message/text/text_label_view.h"
#include "tests/engine/text_fixture.h"
#include "tests/ui/ui_fixture.h"

namespace mirelane {

/// Texts in a font whose ideographs are as wide as the text is large.
class MessageTextTest : public TextTest {
protected:
    MessageTextTest() {
        GameObject::New("dispatcher").AddComponent<UpdateDispatcher>();
        GameObject::New("driver").AddComponent<DispatcherDriver>();
        auto& object = GameObject::New("canvas", nullptr, GameObject::Kind::Rect);
        object.AddComponent<Canvas>();
        canvas = &object.GetTransform();
    }

    // Without a parent the label goes below the canvas. At size 100 a row of 1000 holds ten
    // ideographs, so short texts stay on one line and positions can be reckoned in hundreds.
    RichTextLabel& Label(Transform* parent = nullptr) {
        GameObject& object = GameObject::New("label", parent ? parent : canvas.Get(), GameObject::Kind::Rect);
        object.AddComponent<UiGraphicEffect>();
        auto& label = object.AddComponent<RichTextLabel>();
        label.style.font = font;
        label.style.size = 100;
        label.Rectangle().SetSize({1000, 400});
        return label;
    }

    Ref<Transform> canvas;
};

}  // namespace mirelane
