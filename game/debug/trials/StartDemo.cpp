/*
 * While enabled, draws a text and a column of five buttons whenever the debug panels are drawn.
 * The buttons either send a report or put an answer into commonStr, which is the text on display.
 * OnGUI draws the text before it handles the buttons, so a new answer appears one frame later.
 */
#include "game/debug/trials/StartDemo.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/platform/DebugGui.h"
#include "game/model/services/VantorController.h"

#include <imgui.h>
#include <algorithm>

REGISTER_COMPONENT(StartDemo);

void StartDemo::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(commonStr);
}

void StartDemo::OnEnable() { DebugGui::OnPanels.Add(this, &StartDemo::OnGUI); }
// Has to undo OnEnable, or the event would go on calling a disabled or destroyed object.
void StartDemo::OnDisable() { DebugGui::OnPanels.Remove(this); }

// A dark background, because the game may be as bright as the text.
void StartDemo::DrawText(float scale) const {
    constexpr float LETTER_SIZE = 40, MARGIN = 16;
    const ImVec2 place{50 * scale, 100 * scale};
    const float width = 1000 * scale, letters = LETTER_SIZE * scale, margin = MARGIN * scale;
    ImFont* font = ImGui::GetFont();
    // Measured with the same letter size and wrap width as in AddText below; otherwise the
    // background wouldn't fit the wrapped lines.
    const ImVec2 size = font->CalcTextSizeA(letters, width, width, commonStr.c_str());
    // The foreground list is drawn over all ImGui windows. Within it, later shapes cover earlier
    // ones, so the rectangle comes before the text.
    ImDrawList& picture = *ImGui::GetForegroundDrawList();
    picture.AddRectFilled({place.x - margin, place.y - margin}, {place.x + size.x + margin, place.y + size.y + margin},
                          IM_COL32(20, 28, 52, 230), margin);
    picture.AddText(font, letters, place, IM_COL32_WHITE, commonStr.c_str(), nullptr, width);
}

// Designed for 1080 x 1750 pixels, from the top left; scaled down for smaller pictures.
void StartDemo::OnGUI() {
    constexpr float DESIGN_WIDTH = 1080, DESIGN_HEIGHT = 1750, TOP_MARGIN = 300, BUTTON_WIDTH = 400,
                    BUTTON_HEIGHT = 200;
    const ImVec2 screen = ImGui::GetIO().DisplaySize;
    // The tighter side decides, and 1 is the limit: 540 x 1750 pixels give 0.5, while 2160 x 3500
    // stay at 1.
    const float scale = std::min({screen.x / DESIGN_WIDTH, screen.y / DESIGN_HEIGHT, 1.0f});
    DrawText(scale);
    const auto button = [scale](float y, const char* caption) {
        // The captions' y counts from the top of the picture, but the cursor counts from the top
        // of the window, which begins at TOP_MARGIN. So 300 becomes 0 and 1500 becomes 1200,
        // before scaling.
        ImGui::SetCursorPos({0, (y - TOP_MARGIN) * scale});
        // The position serves as ID, so buttons would stay distinct even with equal captions.
        ImGui::PushID(static_cast<int>(y));
        const bool isPressed = ImGui::Button(caption, {BUTTON_WIDTH * scale, BUTTON_HEIGHT * scale});
        ImGui::PopID();
        return isPressed;
    };

    ImGui::SetNextWindowPos({0, TOP_MARGIN * scale});
    ImGui::SetNextWindowSize({BUTTON_WIDTH * scale, (DESIGN_HEIGHT - TOP_MARGIN) * scale});
    // Set before Begin, which reads it, so that buttons as wide as the window fit. It is popped
    // after End to leave other windows unchanged.
    ImGui::PushStyleVar(ImGuiStyleVar_WindowPadding, {0, 0});
    ImGui::Begin("StartDemo", nullptr,
                 ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoBackground | ImGuiWindowFlags_NoMove);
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
