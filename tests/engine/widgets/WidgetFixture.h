#pragma once

#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "engine/platform/Window.h"
#include "engine/widgets/Collider.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/UiCamera.h"
#include "tests/support/SceneFixture.h"

// A window of 400x800 pixels with simulated touches. One unit is one pixel, with (0, 0) at the centre.
class WidgetFixture : public SceneFixture {
protected:
    void SetUp() override {
        SceneFixture::SetUp();
        ASSERT_TRUE(Window::Open({.i_width = 400, .i_height = 800}));
        Window::SetSize(400, 800);
        Input::Reset();
        m_pollBefore = std::exchange(Frame::GetSteps().m_pollInput, Input::BeginFrame);
        m_drawBefore = std::exchange(Frame::GetSteps().m_draw, nullptr);
        SceneObject& camera = SceneObject::Make("Camera");
        camera.Add<Camera>().f_halfHeight = 400;
        camera.Add<UiCamera>();
    }
    void TearDown() override {
        SceneFixture::TearDown();
        Input::Reset();
        Frame::GetSteps().m_pollInput = m_pollBefore;
        Frame::GetSteps().m_draw = m_drawBefore;
    }

    template <class T = Widget>
    static T& Add(const char* name, int width, int height, SceneObject* parent = nullptr, Vec2 place = {}) {
        SceneObject& object = SceneObject::Make(name, parent);
        object.SetLocalPosition(place);
        T& widget = object.Add<T>();
        widget.SetSize(width, height);
        return widget;
    }

    // Positions are relative to the centre. Runs frames until the input has been processed.
    static void Finger(TouchPhase phase, Vec2 place, int finger = 0) {
        Input::HandleTouch(finger, phase, place + Vec2{200, 400});
        do Frames(1);
        while (Input::HasPending());
    }
    static void Tap(Vec2 place) {
        Finger(TouchPhase::Began, place);
        Finger(TouchPhase::Ended, place);
    }

private:
    void (*m_pollBefore)() = nullptr;
    void (*m_drawBefore)() = nullptr;
};

inline testing::AssertionResult IsNear(Vec2 found, Vec2 expected, float within = 0.01f) {
    if ((found - expected).Length() <= within) return testing::AssertionSuccess();
    return testing::AssertionFailure() << fmt::format("({}, {}), not ({}, {})", found.x, found.y, expected.x,
                                                      expected.y);
}
