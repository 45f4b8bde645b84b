#include "engine/input/Input.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/KeyboardMatrix.h"
#include "tests/support/SceneFixture.h"

namespace {

using Matrix = KeyboardMatrix;

class KeyboardMatrixTest : public SceneFixture {
protected:
    // Makes one button per character: "+" active, "-" inactive.
    Matrix::Buttons Make(const std::string& states) {
        Matrix::Buttons buttons;
        for (const char state : states) {
            SceneObject& object = SceneObject::Make("Button");
            buttons.push_back(&object.Add<GenericMenuViewBtn>());
            object.SetActive(state == '+');
        }
        return buttons;
    }
};

TEST_F(KeyboardMatrixTest, MovesFindActiveButtonsOrStay) {
    struct Case {
        const char* buttons;
        int from, move, to;
    };
    for (const Case& c : std::initializer_list<Case>{{"+++", 0, 1, 1},
                                                     {"+-+", 0, 1, 2},
                                                     {"++-", 1, 1, 1},
                                                     {"+-+", 2, -1, 0},
                                                     {"++", 0, -1, 0},
                                                     {"++++", 0, 3, 3},
                                                     {"+++-", 0, 3, 0},
                                                     {"+++", 0, 5, 0},
                                                     {"+++", 2, -2, 0},
                                                     {"+++", 1, 0, 1},
                                                     {"++", 7, 1, 7},
                                                     {"++", -1, 1, -1}}) {
        const Matrix::Buttons buttons = Make(c.buttons);
        const Matrix::Entries entries(buttons.size(), Matrix::Empty().SetRight(c.move));
        EXPECT_EQ(Matrix::Right(c.from, buttons, entries), c.to) << c.buttons << ' ' << c.from << ' ' << c.move;
    }
    // There may be fewer entries than buttons.
    EXPECT_EQ(Matrix::Down(1, Make("+++"), {Matrix::Vertical()}), 1);
}

TEST_F(KeyboardMatrixTest, TheFirstSelectionHasTheGreatestPriority) {
    const auto entries = [](std::vector<int> priorities) {
        Matrix::Entries made;
        for (const int priority : priorities) made.push_back(Matrix::Both().SetPriority(priority));
        return made;
    };
    EXPECT_EQ(Matrix::Any(Make("+++"), entries({0, 1, 1})), 1);
    EXPECT_EQ(Matrix::Any(Make("+-+"), entries({0, 1, 1})), 2);
    EXPECT_EQ(Matrix::Any(Make("++"), entries({-1, -2})), -1);
    EXPECT_EQ(Matrix::Validate(1, Make("+-"), {}), -1);
    EXPECT_EQ(Matrix::Validate(5, Make("+-"), {}), 5);
}

TEST_F(KeyboardMatrixTest, ArrowsLeadToTheNearestButtonOtherwiseAlongTheList) {
    const Matrix::Buttons buttons = Make("++++");  // two rows
    for (size_t i = 0; i < buttons.size(); ++i)
        buttons[i]->Object().SetLocalPosition(Vec2{i % 2 ? 5.0f : 0.0f, i / 2 ? -1.0f : 0.0f});
    KeyboardMenu menu;
    menu.Refill(buttons, Matrix::Horizontal().SetRight(0), 0);
    const auto press = [&menu](Key key) {
        for (const bool isDown : {true, false}) {
            Input::Press(key, isDown);
            Input::BeginFrame();
            menu.Update();
        }
        return menu.i_selected;
    };
    EXPECT_EQ(press(Key::Down), 2);
    EXPECT_EQ(press(Key::Right), 3);
    EXPECT_EQ(press(Key::Up), 1);
    EXPECT_EQ(press(Key::Up), 1);
    EXPECT_EQ(press(Key::Right), 1);
    EXPECT_EQ(press(Key::Left), 0);
    EXPECT_EQ(press(Key::Down), 2);
    EXPECT_EQ(press(Key::Left), 1);  // the previous in the list
    menu.Clear();
}

}  // namespace
