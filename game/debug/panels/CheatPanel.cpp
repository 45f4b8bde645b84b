// The column of large buttons on the left, followed by all commands of the session.

#include "engine/data/Format.h"
#include "engine/platform/DebugGui.h"
#include "engine/scene/Scenes.h"
#include "game/debug/overlay/DebugTestUIController.h"
#include "game/model/player/PlayerData.h"
#include "game/model/player/Purse.h"
#include "game/screens/root/UIController.h"
#include "game/screens/stages/KeshStageGameComponent.h"
#include "game/screens/world/map/BuildingDetailDialog.h"
#include "game/session/GameController.h"

#include <imgui.h>

#include <cstring>

namespace {

constexpr float TOP_MARGIN = 200, BUTTON_SIZE = 100;
constexpr int MAX_TYPED_LETTERS = 15, MAX_LEVEL = 999;  // higher than any stage: unlocks as many as there are

// Set by UnlockLevel and cleared by the next edit in DrawLevelField, which draws the red border
// while it is true.
bool b_isLevelInvalid = false;  // the text field doesn't contain a valid level

bool Button(const char* caption) {
    // Two words are written on two lines.
    std::string text = caption;
    // Each space becomes a line break, so "UnLock Level By TextField" takes four lines.
    std::ranges::replace(text, ' ', '\n');
    std::erase(text, '\b');  // a character without a glyph
    // ImGui hides what follows "###" and derives the identifier from it, so changing the visible
    // text doesn't change the button's identity. "\bCheatTime" is shown as CheatTime but keeps the
    // \b in its identifier.
    return ImGui::Button((text + "###" + caption).c_str(), {BUTTON_SIZE, BUTTON_SIZE});
}

void UnlockLevel(const std::string& typed) {
    const std::optional<int> level = Parse::Int(typed);
    // The order matters: level is dereferenced only after it is known to hold a number. 0 and 999
    // are accepted, while -1, 1000 and text that doesn't parse are marked invalid.
    b_isLevelInvalid = !level || *level < 0 || *level > MAX_LEVEL;
    if (!b_isLevelInvalid && GameController::Instance) GameController::Instance->debug_unlock_Any(*level);
}

void DrawLevelField(std::string& typed) {
    char text[MAX_TYPED_LETTERS + 1] = {};
    // strncpy adds no terminator when the source is too long. Copying at most 15 characters into
    // the 16 zeroed ones leaves the last as the end of the string.
    std::strncpy(text, typed.c_str(), MAX_TYPED_LETTERS);
    if (b_isLevelInvalid) {
        ImGui::PushStyleColor(ImGuiCol_Border, {1, 0.25f, 0.25f, 1});
        ImGui::PushStyleVar(ImGuiStyleVar_FrameBorderSize, 2);
    }
    const bool hasFrame = b_isLevelInvalid;  // typing clears b_isLevelInvalid before the frame's style is popped
    ImGui::SetNextItemWidth(BUTTON_SIZE);
    // Returns true only in a frame in which the text was edited, so a longer stored text is shown
    // cut but isn't overwritten until someone types.
    if (ImGui::InputText("##level", text, sizeof text)) {
        typed = text;
        b_isLevelInvalid = false;
    }
    if (!hasFrame) return;
    // Each push above needs exactly one pop, or the border would leak into the widgets drawn after
    // the field.
    ImGui::PopStyleVar();
    ImGui::PopStyleColor();
}

void DrawCommands() {
    GameController* session = GameController::Instance;
    if (!session || !ImGui::CollapsingHeader("all##commands")) return;
    // Static because the panel is redrawn each frame and the entered number has to survive between
    // frames.
    static int number = 9;
    ImGui::SetNextItemWidth(BUTTON_SIZE);
    // A step of 0 leaves out the plus and minus buttons.
    ImGui::InputInt("##number", &number, 0);
    using Command = void (GameController::*)();
    // Holds the commands without parameters; the two that need a number have their own buttons
    // below. The name is both caption and ImGui identifier, so it has to be unique in this window.
    static constexpr std::pair<const char*, Command> COMMANDS[] = {
        {"UnlockAllChars", &GameController::UnlockAllChars},
        {"d_clear", &GameController::d_clear},
        {"UnLockAllLevels", &GameController::UnLockAllLevels},
        {"UnLock9Levels", &GameController::UnLock9Levels},
        {"UnLock1_4Levels", &GameController::UnLock1_4Levels},
        {"UnLock1_9Levels", &GameController::UnLock1_9Levels},
        {"debug_unlock1_29", &GameController::debug_unlock1_29},
        {"debug_unlock1_39", &GameController::debug_unlock1_39},
        {"debug_unlock1_49", &GameController::debug_unlock1_49},
        {"debug_unlock1_59", &GameController::debug_unlock1_59},
        {"debug_unlock1_69", &GameController::debug_unlock1_69},
        {"debug_unlock1_79", &GameController::debug_unlock1_79},
        {"debug_unlock1_89", &GameController::debug_unlock1_89},
        {"debug_unlock1_99", &GameController::debug_unlock1_99},
        {"debug_unlock1_119", &GameController::debug_unlock1_119},
        {"debug_unlock1_209", &GameController::debug_unlock1_209},
        {"debug_unlock1_360", &GameController::debug_unlock1_360},
        {"CheatTime", &GameController::CheatTime},
        {"d_shuffle", &GameController::d_shuffle},
        {"d_rewind", &GameController::d_rewind},
        {"d_gameover", &GameController::d_gameover},
        {"d_12", &GameController::d_12},
        {"d_15", &GameController::d_15},
        {"d_16", &GameController::d_16},
        {"d_50", &GameController::d_50},
        {"d_5_5_trail", &GameController::d_5_5_trail},
        {"d_gh", &GameController::d_gh},
        {"d_FinishAll", &GameController::d_FinishAll},
        {"d_FinishAI", &GameController::d_FinishAI}};
    if (ImGui::Button("debug_unlock1tox")) session->debug_unlock1tox(number);
    if (ImGui::Button("debug_unlock_Any")) session->debug_unlock_Any(number);
    for (const auto& [name, command] : COMMANDS) {
        if (ImGui::Button(name)) (session->*command)();
    }
}

void DrawButtons(UIController& screens) {
    if (Button("tickets 500")) Purse::Give({.i_tickets = 500}, Purse::Saving::Now);
    if (Button("merge max")) {
        // The dialog is searched for at the moment of the press; if there is none, nothing
        // happens.
        if (auto* dialog = Scenes::FindFirst<BuildingDetailDialog>()) dialog->Test_AddMerge();
    }
    if (Button("add gem")) Purse::Give({.i_gems = 400000}, Purse::Saving::Now);
    GameController* session = GameController::Instance;
    // Button comes first in the condition, so it is drawn even without a session and then does
    // nothing.
    if (Button("\bCheatTime") && session) session->CheatTime();
    // Here the session is tested first, so the button appears only in level mode. The stage is
    // tested last and doesn't affect whether the button is drawn.
    if (session && session->IsLevelMode() && Button("Level Suc") && KeshStageGameComponent::Instance)
        KeshStageGameComponent::Instance->Succeed();
    // The field is drawn before the button that reads it, so a press uses this frame's text. A
    // rejected level gets its red border from the next frame on.
    DrawLevelField(screens.usrLevel);
    if (Button("UnLock Level By TextField")) UnlockLevel(screens.usrLevel);
    if (Button("open reorder")) screens.ShowReorderBuildingView();
}

void DrawCheats() {
    UIController* screens = UIController::Instance;
    const DebugTestUIController* overlay = DebugTestUIController::Instance;
    if (!screens || (overlay && overlay->b_debugOpened)) return;  // the page of switches uses the same position
    ImGui::SetNextWindowPos({0, TOP_MARGIN});
    ImGui::PushStyleVar(ImGuiStyleVar_WindowPadding, {0, 0});
    // The window grows with its content up to 260 wide and, on a display 1280 high, 1080 high;
    // beyond that it scrolls.
    ImGui::SetNextWindowSizeConstraints({0, 0}, {2 * BUTTON_SIZE + 60, ImGui::GetIO().DisplaySize.y - TOP_MARGIN});
    constexpr int WINDOW_FLAGS = ImGuiWindowFlags_NoTitleBar | ImGuiWindowFlags_NoMove |
                                 ImGuiWindowFlags_AlwaysAutoResize | ImGuiWindowFlags_NoBackground;
    const bool isSeen = ImGui::Begin("Cheats", nullptr, WINDOW_FLAGS);
    // Begin has already taken over the padding, so it is popped here to keep it from affecting
    // other windows.
    ImGui::PopStyleVar();
    if (isSeen) {
        DrawButtons(*screens);
        DrawCommands();
    }
    // ImGui requires End after Begin even when Begin returned false.
    ImGui::End();
}

// The comma expression subscribes DrawCheats while globals are initialised; the constant exists
// just to run it.
const bool b_areCheatsListening = (DebugGui::OnPanels.Add(&DrawCheats), true);

}  // namespace
