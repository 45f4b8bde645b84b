#include "engine/data/Settings.h"
#include "engine/data/Texts.h"
#include "engine/platform/DebugGui.h"
#include "engine/widgets/Collider.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/Slider.h"
#include "game/model/sound/AudioController.h"
#include "game/screens/KeshAboutComponent.h"
#include "game/screens/PopupComponent.h"
#include "game/screens/SettingsComponent.h"
#include "game/screens/SettingsLanguageComponent.h"
#include "tests/game/screens/GameFixture.h"

namespace {

class SettingsScreens : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        Open(UIView::Settings);
    }
    static void Open(UIView view) {
        Screens().AddViewOnTop(view, view == UIView::Settings_Language);
        Settle();
    }
    template <class T>
    static T& Screen(const char* view) {
        return *dynamic_cast<T*>(Screens().viewController->FindComponent(view));
    }
    static SettingsComponent& Page() { return Screen<SettingsComponent>("Settings"); }
    static PlayerData& Player() { return PlayerData::Instance(); }
};

TEST_F(SettingsScreens, SwitchesTakeEffectAndLast) {
    const bool hadMusic = AudioController::IsMusicOn, hadSound = AudioController::IsSoundOn,
               hadNotes = Player().b_notif;
    for (const auto& button : {Page().btn_bgm, Page().btn_sfx, Page().btn_notif}) Click(button);
    EXPECT_NE(AudioController::IsMusicOn, hadMusic);
    EXPECT_NE(AudioController::IsSoundOn, hadSound);
    EXPECT_NE(Player().b_notif, hadNotes);
    for (const auto& [sprite, isOn] :
         {std::pair{Page().spr_bgm, !hadMusic}, {Page().spr_sfx, !hadSound}, {Page().spr_notif, !hadNotes}}) {
        EXPECT_EQ(sprite->SpriteName(), isOn ? "toggle_on" : "toggle_off");
    }
    for (const auto& button : {Page().btn_bgm, Page().btn_sfx}) Click(button);  // restores them for other tests
    Relaunch();
    EXPECT_NE(Player().b_notif, hadNotes);
}

TEST_F(SettingsScreens, TheSliderSetsTheSwipeDistance) {
    for (const auto& [value, centimetres] : {std::pair{0.0f, 0.5f}, {0.5f, 0.3f}, {1.0f, 0.1f}}) {
        Page().sld_sen->SetValue(value);
        EXPECT_FLOAT_EQ(Player().f_sen, centimetres);
    }
    // Updating the slider from the record doesn't count as a change by the player.
    const std::string record = Stored();
    Player().f_sen = 0.3f;
    Page().UpdateState();
    EXPECT_FLOAT_EQ(Page().sld_sen->Value(), 0.5f);
    EXPECT_EQ(Player().f_sen, 0.3f);
    EXPECT_EQ(Stored(), record);
}

TEST_F(SettingsScreens, QualityChangesOncePerFrame) {
    const bool wasHigh = Player().b_quality();
    Page().btn_quality->clicked();
    Page().btn_quality->clicked();
    EXPECT_NE(Player().b_quality(), wasHigh);
    EXPECT_EQ(Page().lbl_quality->Text(), Texts::Get(wasHigh ? "normal" : "high"));
    Frames(1);
    Page().btn_quality->clicked();
    EXPECT_EQ(Player().b_quality(), wasHigh);
}

TEST_F(SettingsScreens, ArrowKeysReachTheCloseButton) {
    Press(Key::Left);  // the first arrow key selects the first entry
    const auto isSelected = [] { return Page().btn_close->Object().Find("Focus") != nullptr; };
    EXPECT_FALSE(isSelected());
    for (int i = 0; i < 30 && !isSelected(); ++i) Press(Key::Down);
    ASSERT_TRUE(isSelected());
    PressEnter();
    Settle();
    EXPECT_EQ(View(), "Start");
}

TEST_F(SettingsScreens, DevelopersCanDeleteTheSavedGame) {
    Preferences::SetText("Save", "something");
    EXPECT_FALSE(Page().btn_reset->Object().IsActiveSelf()) << "only available to developers";
    DebugGui::SetOpen(true);
    Frames(2);
    Click(Page().btn_reset);
    ASSERT_EQ(View(), "Popup");
    Click(PopupComponent::Instance->btn_no);
    EXPECT_TRUE(Preferences::Has("Save"));
    Click(Page().btn_reset);
    Click(PopupComponent::Instance->btn_yes);
    EXPECT_FALSE(Preferences::Has("Save"));
    EXPECT_EQ(View(), "Start");
    DebugGui::SetOpen(false);
}

// --- Languages

TEST_F(SettingsScreens, ANewLanguageUpdatesOpenScreens) {
    Click(Page().btn_lang);
    ASSERT_EQ(View(), "Settings_Language");
    auto& page = Screen<SettingsLanguageComponent>("Settings_Language");
    SceneObject& list = page.grid->Object();
    ASSERT_EQ(list.ChildCount(), static_cast<int>(Texts::Languages().size()));

    const auto button = [&](std::string_view language) {
        for (SettingsLanguageBtn* one : list.GetAllInChildren<SettingsLanguageBtn>(true)) {
            if (one->lang == language) return one;
        }
        return static_cast<SettingsLanguageBtn*>(nullptr);
    };
    EXPECT_EQ(button("german")->lbl->Text(), "Deutsch");
    EXPECT_FALSE(button("english")->btn->Object().Get<Collider>()->IsEnabled());
    Click(button("german")->btn);
    EXPECT_EQ(View(), "Settings");
    EXPECT_EQ(Page().lbl_lang->Text(), "Deutsch");
    EXPECT_EQ(Page().btn_close->Object().GetInChildren<LocalizedLabel>()->Text(), "Schließen");
    EXPECT_EQ(Player().s_lang, "german");

    Click(Page().btn_lang);  // and back, using keys
    Press(Key::Down);
    PressEnter();
    Settle();
    EXPECT_EQ(Texts::Language(), "english");
}

// --- About

TEST_F(SettingsScreens, OneEscapeLeadsFromAboutToTheSettings) {
    Settings::Set("publisher.address", "https://publisher.invalid");
    Screens().Back();
    Settle();
    Open(UIView::Settings);
    Click(Page().btn_about);
    ASSERT_EQ(View(), "Kesh_About");
    auto& about = Screen<KeshAboutComponent>("Kesh_About");
    EXPECT_FALSE(about.go_DeleteData->IsActiveSelf() || about.go_StopCollecting->IsActiveSelf());
    Press(Key::Escape);
    Settle();
    EXPECT_EQ(View(), "Settings");
    Press(Key::Escape);
    Settle();
    EXPECT_EQ(View(), "Start");
    Settings::Set("publisher.address", "");
}

}  // namespace
