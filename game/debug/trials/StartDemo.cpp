#include "game/debug/trials/StartDemo.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/platform/DebugGui.h"
#include "game/services/VantorController.h"

#include <imgui.h>
#include <algorithm>

REGISTER_COMPONENT(StartDemo);

void StartDemo::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(commonStr);
}

void StartDemo::OnEnable() { DebugGui::OnPanels.Add(this, &StartDemo::OnGUI); }
void StartDemo::OnDisable() { DebugGui::OnPanels.Remove(this); }

// Laid out for a picture of 1080 x 1750, from the top left; a smaller one has all of it smaller.
void StartDemo::OnGUI() {
    constexpr float WIDTH = 1080, HEIGHT = 1750, LETTERS = 40, BUTTON_LETTERS = 28;
    const ImVec2 screen = ImGui::GetIO().DisplaySize;
    const float scale = std::min({screen.x / WIDTH, screen.y / HEIGHT, 1.0f});
    const auto lettersOf = [scale](float size) {
        ImGui::SetWindowFontScale(1);
        ImGui::SetWindowFontScale(size * scale / ImGui::GetFontSize());
    };
    const auto button = [scale](float y, const char* caption) {
        ImGui::SetCursorPos({0, y * scale});
        ImGui::PushID(static_cast<int>(y));
        const bool isPressed = ImGui::Button(caption, {400 * scale, 200 * scale});
        ImGui::PopID();
        return isPressed;
    };

    ImGui::SetNextWindowPos({0, 0});
    ImGui::SetNextWindowSize({WIDTH * scale, HEIGHT * scale});
    ImGui::PushStyleVar(ImGuiStyleVar_WindowPadding, {0, 0});
    ImGui::Begin("StartDemo", nullptr,
                 ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoBackground | ImGuiWindowFlags_NoMove |
                     ImGuiWindowFlags_NoBringToFrontOnFocus);
    lettersOf(LETTERS);
    ImGui::SetCursorPos({50 * scale, 100 * scale});
    ImGui::TextUnformatted(commonStr.c_str());
    lettersOf(BUTTON_LETTERS);
    if (button(300, "Report")) {
        Log::Info("Report!");
        VantorController::ReportActive();
    }
    if (button(600, "Network state")) commonStr = VantorController::GetNetworkState();
    if (button(900, "Device ID")) {
        commonStr = VantorController::GetDeviceID();
        Log::Info("Device ID:{}", commonStr);
    }
    if (button(1200, "Time stamp")) commonStr = VantorController::GetCurrentTime();
    if (button(1500, "Report service")) VantorController::ReportServiceActive();
    ImGui::End();
    ImGui::PopStyleVar();
}
