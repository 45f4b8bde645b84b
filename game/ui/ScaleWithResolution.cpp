#include "game/ui/ScaleWithResolution.h"

#include "engine/data/Binder.h"
#include "engine/draw/Screen.h"
#include "engine/widgets/Layout.h"

REGISTER_COMPONENT(ScaleWithResolution);

namespace {

Vec2 ScreenSize() { return {static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())}; }

}  // namespace

void ScaleWithResolution::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("orgResolution", v2_orgResolution);
}

void ScaleWithResolution::OnCreate() {
    Scenes::OnLoaded.Add(this, &ScaleWithResolution::onSceneLoaded);
    calScreenRatio();
}

void ScaleWithResolution::onSceneLoaded(std::string, LoadMode) { calScreenRatio(); }

void ScaleWithResolution::calScreenRatio() {
    const Vec2 screen = ScreenSize();
    v2_screen = screen;
    const bool isUsable = screen.x > 0 && screen.y > 0 && v2_orgResolution.x > 0 && v2_orgResolution.y > 0;
    if (!isUsable) return;  // the window is minimised: keep the last scale
    Object().SetLocalScale(Maths::Clamp01((screen.x / screen.y) / (v2_orgResolution.x / v2_orgResolution.y)));
}

float ScaleWithResolution::reverseScale() const { return 1 / Object().LocalScale().x; }

void ScaleWithResolution::OnFrame() {
    if (b_resized) {
        b_resized = false;
        Layout::OnScreenResized();
    }
    if (ScreenSize() == v2_screen) return;
    calScreenRatio();
    b_resized = true;
}
