#include "game/debug/panels/GUIDebugTools.h"

#include "engine/data/Binder.h"
#include "engine/platform/DebugGui.h"
#include "game/screens/economy/UfoController.h"

#include <imgui.h>

REGISTER_COMPONENT(GUIDebugTools);

void GUIDebugTools::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(DebugMode);
}

void GUIDebugTools::OnEnable() { DebugGui::OnPanels.Add(this, &GUIDebugTools::Draw); }
void GUIDebugTools::OnDisable() { DebugGui::OnPanels.Remove(this); }

void GUIDebugTools::Draw() {
    if (!DebugMode) return;
    constexpr Vec2 SIZE{200, 200};
    if (ImGui::Begin("Tools", &DebugMode, ImGuiWindowFlags_AlwaysAutoResize)) {
        AchivementDebug(SIZE);
        UfODebug(SIZE);
    }
    ImGui::End();
}

void GUIDebugTools::UfODebug(Vec2 size) const {
    if (UfoController* saucer = UfoController::Instance) saucer->ShowUfoDebug(size);
}

void GUIDebugTools::SingleUfoRewardDebug(Vec2 size) const {
    if (UfoController* saucer = UfoController::Instance) saucer->SingleUfoRewardDebug(size);
}
