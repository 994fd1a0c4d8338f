#pragma once

#include "engine/input/input.h"
#include "engine/interface/canvas.h"
#include "engine/interface/event_system.h"
#include "engine/interface/image.h"
#include "engine/interface/raycaster.h"
#include "tests/support/engine_test.h"

/// A canvas with a flat camera, and boxes on it.
class InterfaceTest : public EngineTest {
protected:
    InterfaceTest() {
        auto& camera = engine::GameObject::New("interface camera").AddComponent<engine::Camera>();
        camera.flat = true;
        camera.transform->SetPosition({0, 0, -100});
        engine::GameObject& object =
            engine::GameObject::New("canvas", nullptr, engine::GameObject::Kind::Rect);
        canvas = &object.AddComponent<engine::Canvas>();
        canvas->mode = engine::Canvas::Mode::Camera;
        canvas->camera = &camera;
        object.AddComponent<engine::Raycaster>();
    }

    /// An image; `place` counts from the middle of its parent, which is the canvas unless told.
    engine::Image& Box(std::string name, engine::Rect place, engine::Component* parent = nullptr) {
        engine::Transform* above = parent ? parent->transform : canvas->transform;
        auto& object = engine::GameObject::New(std::move(name), above, engine::GameObject::Kind::Rect);
        auto& image = object.AddComponent<engine::Image>();
        image.Rectangle().SetAnchoredPosition(place.Centre());
        image.Rectangle().SetSizeDelta(place.Size());
        return image;
    }

    /// One frame with the mouse at a point of the canvas, and with the left button held or not, or another.
    void Mouse(engine::Vector2 position, bool held = false,
               engine::MouseButton button = engine::MouseButton::Left) {
        engine::Input::Post(engine::Input::MouseMove{engine::CanvasToScreen(position)});
        if (held)
            engine::Input::Post(engine::Input::Press{button});
        else
            engine::Input::Post(engine::Input::Release{button});
        Step();
    }

    engine::Ref<engine::Canvas> canvas;
};
