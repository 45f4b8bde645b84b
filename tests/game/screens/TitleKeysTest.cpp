#include "tests/game/screens/GameFixture.h"

namespace {

class TitleKeys : public GameFixture {
protected:
    struct Case {
        const char* s_from;
        Key m_key;
        const char* s_to;
    };
    void Check(std::initializer_list<Case> cases) {
        for (const auto& [width, height] : {std::pair{720, 1280}, {1280, 720}}) {
            Window::SetSize(width, height);
            Screen::SetSizeWithoutWindow(width, height);
            Settle();
            for (const Case& one : cases) {
                Select(one.s_from);
                ASSERT_EQ(Selected(), one.s_from);
                Press(one.m_key);
                EXPECT_EQ(Selected(), one.s_to) << "from " << one.s_from << " in " << width << "x" << height;
            }
        }
    }
    static std::string Selected() {
        const GenericMenuViewBtn* button = Title().m_keys.Selected();
        return button ? button->Object().Name() : "";
    }

private:
    static void Select(const std::string& name) {
        KeyboardMenu& keys = Title().m_keys;
        for (keys.i_selected = 0; keys.Selected() && Selected() != name;) ++keys.i_selected;
    }
};

TEST_F(TitleKeys, LeadToTheButtonInTheirDirection) {
    SkipTutorials();
    Check({{"Play", Key::Down, "Multiplayer"},
           {"Multiplayer", Key::Left, "Stages"},
           {"Multiplayer", Key::Down, "Leaderboard"},
           {"Leaderboard", Key::Left, "Lesson"},
           {"Lesson", Key::Up, "Stages"},
           {"Stages", Key::Up, "Play"}});
    Session().Play(false);
    Settle();
    Screens().Game_Home();
    Settle();
    Title().ShowCont(true);
    Frames(120);
    Check({{"Continue", Key::Down, "New"},
           {"New", Key::Up, "Continue"},
           {"New", Key::Down, "Leaderboard"},
           {"Continue", Key::Left, "Back"},
           {"Leaderboard", Key::Up, "New"}});
}

}  // namespace
