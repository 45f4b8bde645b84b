#include "engine/data/Settings.h"
#include "game/model/services/QorvinGDPRUtils.h"
#include "game/screens/ConsentComponent.h"
#include "game/screens/KeshAboutComponent.h"
#include "tests/game/screens/GameFixture.h"

namespace {

class ConsentScreens : public GameFixture {
protected:
    void SetUp() override {
        Settings::Set("reports.address", "https://reports.invalid");
        Settings::Set("publisher.address", "https://publisher.invalid");
        GameFixture::SetUp();
    }
    void TearDown() override {
        GameFixture::TearDown();
        Settings::Set("reports.address", "");
        Settings::Set("publisher.address", "");
    }
    static ConsentComponent& Letter() {
        return *dynamic_cast<ConsentComponent*>(Screens().FindScreen(UIView::Consent));
    }
    static void SettleLater() {
        Frames(100);
        Settle();
    }
    static void CloseCalendar() {
        if (View() != "DailySignIn") return;
        Press(Key::Escape);
        SettleLater();
    }
};

TEST_F(ConsentScreens, QuestionIsAskedOnceAfterTheTutorial) {
    SettleLater();
    EXPECT_NE(View(), "Consent") << "not before the tutorial";
    SkipTutorials();
    Screens().AddViewOnTop(UIView::Settings);
    SettleLater();
    EXPECT_EQ(View(), "Settings");
    Press(Key::Escape);
    SettleLater();
    CloseCalendar();
    ASSERT_EQ(View(), "Consent");
    EXPECT_EQ(Letter().m_keys.i_selected, -1);
    PressEnter();  // no answer is selected
    EXPECT_FALSE(QorvinGDPRUtils::checkIfGDPRAgreedAdStayInformed());
    ASSERT_EQ(View(), "Consent");

    Relaunch();  // killed without an answer
    SettleLater();
    CloseCalendar();
    ASSERT_EQ(View(), "Consent");
    Press(Key::Escape);
    SettleLater();
    EXPECT_EQ(View(), "Start");
    Relaunch();
    SettleLater();
    CloseCalendar();
    EXPECT_EQ(View(), "Start");
    EXPECT_FALSE(QorvinGDPRUtils::checkIfGDPRAgreedAdStayInformed());
}

TEST_F(ConsentScreens, ConsentCanBeWithdrawnInAbout) {
    SkipTutorials();
    SettleLater();
    ASSERT_EQ(View(), "Consent");
    Click(Letter().btn_yes);
    EXPECT_TRUE(QorvinGDPRUtils::checkIfGDPRAgreedAdStayInformed());

    const auto openQuestion = [] {
        Screens().AddViewOnTop(UIView::Kesh_About);
        Settle();
        auto& about = *dynamic_cast<KeshAboutComponent*>(Screens().FindScreen(UIView::Kesh_About));
        EXPECT_TRUE(about.go_StopCollecting->IsActiveSelf() && about.go_DeleteData->IsActiveSelf());
        Click(about.btn_StopCollecting);
        ASSERT_EQ(View(), "Kesh_StopCollectingDialog");
    };
    SceneObject& dialog = Screens().FindScreen(UIView::Kesh_StopCollectingDialog)->Object();
    const auto press = [&](const char* path) { Click(dialog.Find(path)->Get<GenericMenuViewBtn>()); };
    for (const char* way : {"Root/Plate/GoOn", "Root/Around"}) {
        openQuestion();
        press(way);
        EXPECT_TRUE(QorvinGDPRUtils::checkIfGDPRAgreedAdStayInformed()) << way;
    }
    openQuestion();
    press("Root/Plate/Stop");
    EXPECT_FALSE(QorvinGDPRUtils::checkIfGDPRAgreedAdStayInformed());
    EXPECT_EQ(View(), "Start");
    Screens().AddViewOnTop(UIView::Kesh_About);
    Settle();
    auto& about = *dynamic_cast<KeshAboutComponent*>(Screens().FindScreen(UIView::Kesh_About));
    EXPECT_FALSE(about.go_StopCollecting->IsActiveSelf() || about.go_DeleteData->IsActiveSelf());
}

}  // namespace
