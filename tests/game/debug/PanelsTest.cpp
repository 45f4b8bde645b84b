#include "engine/draw/Screen.h"
#include "engine/platform/DebugGui.h"
#include "game/debug/panels/DebugPages.h"
#include "tests/game/ui/screens/GameFixture.h"

#include <imgui.h>
#include <imgui_internal.h>

namespace {

// A developer's hand on the panels, which are the same with and without a window.
class PanelsTest : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        DebugGui::SetOpen(true);
        Frames(3);
    }
    void TearDown() override {
        for (const DebugPages::Entry& page : DebugPages::All()) {
            if (page.m_isOpen()) page.m_setOpen(false);
        }
        DebugGui::SetOpen(false);
        GameFixture::TearDown();
    }
    static Vec2 ToPixels(ImVec2 place) {
        return Vec2{place.x, ImGui::GetIO().DisplaySize.y - place.y} * DebugGui::Scale();
    }
    static void Tap(ImVec2 place) {
        Input::MoveMouse(ToPixels(place));
        Frames(1);
        Input::Press(MouseButton::Primary, true);
        Input::Press(MouseButton::Primary, false);
        Frames(3);
    }
    // Whatever answers to a hand there: a point on each.
    static std::map<ImGuiID, ImVec2> Items(const char* window) {
        constexpr float ACROSS = 24, DOWN = 14;
        std::map<ImGuiID, ImVec2> items;
        const ImGuiWindow* panel = ImGui::FindWindowByName(window);
        if (!panel) return items;
        const ImRect area = panel->InnerRect;
        for (float y = area.Min.y + 4; y < area.Max.y; y += DOWN) {
            for (float x = area.Min.x + 16; x < area.Max.x; x += ACROSS) {
                Input::MoveMouse(ToPixels({x, y}));
                Frames(1);
                if (const ImGuiID found = ImGui::GetCurrentContext()->HoveredId) items.try_emplace(found, x, y);
            }
        }
        return items;
    }
    static int PressAll(const char* window) {
        const auto items = Items(window);
        for (const auto& [id, place] : items) Tap(place);
        return static_cast<int>(items.size());
    }
};

TEST_F(PanelsTest, EveryButtonOfEveryPanelCanBePressed) {
    StartGame();
    const int errors = Log::Count(Log::Level::Error);
    for (const auto& [panel, least] : {std::pair{"Match session", 1}, std::pair{"Stress test and match log", 6},
                                       std::pair{"Objects", 10}, std::pair{"Changes", 0}}) {
        const DebugPages::Entry* page = DebugPages::Find(panel);
        ASSERT_TRUE(page) << panel;
        page->m_setOpen(true);
        Frames(3);
        EXPECT_GE(PressAll(panel), least) << panel;
        page->m_setOpen(false);
        EXPECT_EQ(Log::Count(Log::Level::Error), errors) << panel << ": " << Log::LastText();
    }
    EXPECT_GE(PressAll("Cheats"), 8);
    EXPECT_EQ(Log::Count(Log::Level::Error), errors) << Log::LastText();
}

}  // namespace
