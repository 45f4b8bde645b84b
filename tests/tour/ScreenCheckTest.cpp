#include "engine/draw/Camera.h"
#include "engine/platform/Window.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Collider.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/UiCamera.h"
#include "engine/widgets/UiRoot.h"
#include "game/screens/GameComponent.h"
#include "game/ui/GenericMenuViewController.h"
#include "tests/game/screens/GameFixture.h"
#include "tests/support/SceneFixture.h"
#include "tests/tour/ScreenCheck.h"

namespace {

// Creates each kind of fault once and expects it to be reported, because a check that finds nothing would pass
// silently.
class ScreenCheckTest : public SceneFixture {
protected:
    void SetUp() override {
        SceneFixture::SetUp();
        ASSERT_TRUE(Window::Open({.i_width = 720, .i_height = 1280}));
        Window::SetSize(720, 1280);
        SceneObject& camera = SceneObject::Make("Camera");
        camera.Add<Camera>();
        camera.Add<UiCamera>();
        SceneObject& root = SceneObject::Make("Root");
        root.Add<UiRoot>().SetHeight(1280);
        m_screens = &SceneObject::Make("Screens", &root);
        m_screens->Add<Panel>();
        m_screens->Add<GenericMenuViewController>();
    }
    Label& Write(const char* name, const char* text, Vec2 place) {
        SceneObject& object = SceneObject::Make(name, m_screens);
        object.SetLocalPosition(place);
        auto& label = object.Add<Label>();
        label.SetSize(300, 60);
        label.SetOrder(5);
        label.SetText(text);
        return label;
    }
    SpriteWidget& AddPlate(const char* name, Vec2 place, int side, bool isButton) {
        SceneObject& object = SceneObject::Make(name, m_screens);
        object.SetLocalPosition(place);
        auto& plate = object.Add<SpriteWidget>();
        plate.SetSpriteName("panel");
        plate.SetStyle(SpriteStyle::Sliced);
        plate.SetSize(side, side);
        object.Add<Collider>();
        if (isButton) object.Add<Button>();
        return plate;
    }
    static std::string Faults() {
        Frames(2);
        std::string all;
        for (const ScreenCheck::Fault& fault : ScreenCheck::FindFaults())
            all += fault.s_place + " " + fault.s_what + "\n";
        return all;
    }
    SceneObject* m_screens = nullptr;
};

TEST_F(ScreenCheckTest, GoodScreensHaveNoFaults) {
    AddPlate("Button", {0, 0}, 200, true);
    Write("Name", "Play", {0, 0});
    EXPECT_EQ(Faults(), "");
}

TEST_F(ScreenCheckTest, ReportsUnreadableTexts) {
    Write("First", "Settings", {0, 0});
    Write("Second", "Settings", {20, 10});
    EXPECT_EQ(Faults(), "First lies over Second\n");
    m_screens->Find("Second")->SetLocalPosition(Vec2{340, 200});
    EXPECT_EQ(Faults(), "Second leaves the window\n");
    m_screens->Find("Second")->SetActive(false);
    AddPlate("Plate", {0, 0}, 60, false);
    EXPECT_EQ(Faults(), "First crosses the edge of Plate\n");
    m_screens->Find("Plate")->SetActive(false);
    m_screens->Find("First")->Get<Label>()->SetSize(40, 20);
    EXPECT_NE(Faults().find("First is cut"), std::string::npos);
}

TEST_F(ScreenCheckTest, ReportsSmallTexts) {
    struct Case {
        float f_size;
        TextOverflow m_overflow;
        bool b_isTooSmall;
    };
    Label& label = Write("Name", "Maximilian", {0, 0});
    for (const Case& one : {Case{13, TextOverflow::Shrink, true}, Case{13, TextOverflow::EllipsisInside, false},
                            Case{10, TextOverflow::EllipsisInside, true}}) {
        label.SetFontSize(one.f_size);
        label.SetOverflow(one.m_overflow);
        label.SetSize(static_cast<int>(5.7f * one.f_size), 60);  // as wide as the text
        EXPECT_EQ(Faults(), one.b_isTooSmall ? "Name is too small to read: Maximilian\n" : "") << one.f_size;
    }
}

TEST_F(ScreenCheckTest, ReportsUnreachableButtons) {
    AddPlate("Small", {0, 0}, 60, true);
    EXPECT_EQ(Faults(), "Small is smaller than a finger: 60\n");
    m_screens->Find("Small")->Get<Collider>()->f_margin = 20;
    EXPECT_EQ(Faults(), "");
    AddPlate("Large", {40, 0}, 200, true);
    EXPECT_EQ(Faults(), "Small can't be pressed for Large\nSmall lies over Large\n");
    m_screens->Find("Small")->SetActive(false);
    SceneObject& list = SceneObject::Make("EmptyList", m_screens);
    list.Add<Panel>().SetDepth(1);
    list.Add<Widget>().SetSize(300, 300);
    list.Add<ScrollView>();
    list.Add<Collider>();
    EXPECT_EQ(Faults(), "Large can't be pressed for EmptyList\n");
}

TEST_F(ScreenCheckTest, ReportsEnlargedPictures) {
    SpriteWidget& sun = AddPlate("Sun", {0, 0}, 100, false);
    sun.SetStyle(SpriteStyle::Simple);
    sun.SetSpriteName("disc");
    EXPECT_EQ(Faults(), "");
    sun.SetSize(640, 640);
    EXPECT_EQ(Faults(), "Sun shows disc 4.2 times as large as it was drawn\n");
}

TEST_F(ScreenCheckTest, ReportsListsWithAnEmptyHalf) {
    SceneObject& list = SceneObject::Make("List", m_screens);
    auto& panel = list.Add<Panel>();
    panel.SetClips(true);
    panel.SetClipRegion({}, {600, 400});
    list.Add<ScrollView>();
    const auto add = [&list](float x, int height) {
        SceneObject& card = SceneObject::Make("Card", &list);
        card.SetLocalPosition(Vec2{x, 200 - static_cast<float>(height) / 2});
        card.Add<Widget>().SetSize(280, height);
    };
    add(150, 1200);
    add(-150, 1000);
    EXPECT_EQ(Faults(), "");
    list.Children().back()->Destroy();
    add(-150, 300);
    EXPECT_EQ(Faults(), "List has an empty left half when scrolled: 900 of 400\n");
    add(-150, 1000);
    panel.SetClipRegion({0, -460}, {600, 400});
    EXPECT_EQ(Faults(), "List ends 20 below the window\n");
}

class BoardCheckTest : public GameFixture {
protected:
    static bool IsReported(const std::string& what) {
        return std::ranges::any_of(ScreenCheck::FindFaults(),
                                   [&what](const ScreenCheck::Fault& fault) { return fault.s_what.starts_with(what); });
    }
};

TEST_F(BoardCheckTest, ReportsWhatCoversTheBoard) {
    StartGame();
    EXPECT_FALSE(IsReported("covers a cell"));
    SceneObject* levels = GameComponent::Instance->Object().Find("Root/Foot/Corners/Levels");
    ASSERT_TRUE(levels);
    levels->SetPosition(Screens().tileView->trans_tile(0, 0)->Position());
    EXPECT_TRUE(IsReported("covers a cell"));
    Screens().AddViewOnTop(UIView::Popup);  // a dialog with a veil: the board isn't in use
    Settle();
    EXPECT_FALSE(IsReported("covers a cell"));
}

TEST_F(BoardCheckTest, ReportsTextsInAnotherLanguage) {
    StartGame();
    EXPECT_FALSE(IsReported("is in another language"));
    SceneObject* score = GameComponent::Instance->Object().Find("Root/Head/Numbers/Score/Number");
    ASSERT_TRUE(score);
    for (const char* text : {"Neues Spiel", "Stufe 7"}) {
        score->Get<Label>()->SetText(text);
        EXPECT_TRUE(IsReported(std::string("is in another language: ") + text));
    }
}

TEST_F(BoardCheckTest, ReportsASmallBoard) {
    StartGame();
    EXPECT_FALSE(IsReported("is small"));
    Screens().tileView->go_parent->SetLocalScale(0.5f);
    EXPECT_TRUE(IsReported("is small"));
}

}  // namespace
