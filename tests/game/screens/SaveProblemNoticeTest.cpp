#include "engine/data/Texts.h"
#include "engine/widgets/Label.h"
#include "game/screens/GameComponent.h"
#include "game/screens/PopupComponent.h"
#include "tests/game/screens/GameFixture.h"

namespace {

class KeptNotices : public GameFixture {
protected:
    static std::string TakeNotice() {
        Settle();
        if (View() != "Popup") return "";
        const std::string text = PopupComponent::Instance->lbl_msg->Text();
        PressEnter();
        Settle();
        return text;
    }
};

TEST_F(KeptNotices, FailedWritesAreReportedOnce) {
    const std::filesystem::path inTheWay = m_folder / "preferences.json.new" / "something";
    for (int i = 0; i < 2; ++i) {
        std::filesystem::create_directories(inTheWay);
        for (int j = 0; j < 3; ++j) {
            PlayerData::SaveAndWrite();
            Preferences::Flush();
            EXPECT_EQ(TakeNotice(), j == 0 ? Texts::Get("kept_read_only") : "");
        }
        std::filesystem::remove_all(inTheWay.parent_path());
        EXPECT_TRUE(Preferences::Flush());
        EXPECT_EQ(TakeNotice(), "");
    }
}

TEST_F(KeptNotices, WaitUntilAQuestionIsAnswered) {
    const std::filesystem::path inTheWay = m_folder / "preferences.json.new" / "something";
    const auto expectAfterEscape = [&] {
        Preferences::Flush();
        std::filesystem::create_directories(inTheWay);
        PlayerData::SaveAndWrite();
        Preferences::Flush();
        EXPECT_EQ(TakeNotice(), "");
        Press(Key::Escape);
        EXPECT_EQ(TakeNotice(), Texts::Get("kept_read_only"));
        std::filesystem::remove_all(inTheWay.parent_path());
        EXPECT_TRUE(Preferences::Flush());
        Settle();
    };
    StartGame();
    PlayerData::Instance().AddPropItem(UFOReward::Remove, 1);
    Press(Key::Digit2);
    ASSERT_TRUE(GameComponent::Instance->IsConfirmingTool());
    expectAfterEscape();

    Screens().Game_SaveAndHome();
    Settle();
    Click(Title().btn_sp);
    ASSERT_TRUE(Title().b_showingCont);
    expectAfterEscape();
}

TEST_F(KeptNotices, DamageIsReportedWithItsConsequences) {
    Preferences::Flush();
    std::filesystem::remove(m_folder / "preferences.json");
    Relaunch();
    EXPECT_EQ(TakeNotice(), Texts::Get("kept_mended"));
    Relaunch();
    EXPECT_EQ(TakeNotice(), "") << "repaired permanently";

    Preferences::SetText("data", "rubbish");
    Preferences::Flush();
    Relaunch();
    EXPECT_EQ(TakeNotice(), Texts::Get("kept_unreadable"));
}

}  // namespace
