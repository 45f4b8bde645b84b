#include "engine/base/Clock.h"
#include "engine/data/Settings.h"
#include "engine/data/Texts.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "game/model/ads/AdMediationController.h"
#include "game/model/services/ClientServerController.h"
#include "game/model/shell/TimeController.h"
#include "game/model/themes/ThemeController.h"
#include "game/screens/PopupComponent.h"
#include "game/screens/matches/LivingFigure.h"
#include "game/screens/matches/MPComponent_Char.h"
#include "game/screens/matches/MPComponent_Popup.h"
#include "game/screens/matches/MPComponent_Skin.h"
#include "game/screens/matches/UIController_MP.h"
#include "game/ui/UITweener.h"
#include "tests/game/screens/GameFixture.h"
#include "tests/support/Allocations.h"
#include "tests/support/LoopbackServer.h"
#include "tests/support/Pace.h"
#include "tests/support/WaitUntil.h"

#include <atomic>
#include <thread>

namespace {

// The screens for characters and their outfits. The account server is simulated and accepts everything.
class Characters : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        SkipTutorials();
        ThemeController::Instance->AddMPScene(0);
        Frames(60);
        Settle();
        ASSERT_TRUE(Menus()) << "the scene of matches isn't loaded";
        Server().b_dryRun = true;
        Preferences::SetInt("tut_mp_char_done", 1);
        Preferences::SetInt("tut_mp_skin_done", 1);
        for (int i = 1; i <= 8; ++i) Server().cache_gameProfile.d_charProfile[fmt::format("c{}", i)] = {};
        Player().i_mpCoins = 50000;
        Player().i_coins = 9000;
        UnlockCharacter("c1");
        Menus()->comp_char->FinishTweens(false);
    }
    static UIController_MP* Menus() { return UIController_MP::Instance; }
    static ClientServerController& Server() { return *ClientServerController::Instance; }
    static PlayerData& Player() { return PlayerData::Instance(); }
    static MPComponent_Char& Chooser() { return *MPComponent_Char::Instance; }
    static MPComponent_Skin& Wardrobe() { return *MPComponent_Skin::Instance; }
    static CharData& UnlockCharacter(const std::string& cID) {
        if (!Player().GetCharData(cID)) Player().UnlockChar(cID);
        return *Player().GetCharData(cID);
    }
    static void OpenCharacter(const std::string& cID) {
        Menus()->s_lastSelectedChar = cID;
        Chooser().Init(cID);
        Screens().AddViewOnTop(UIView::MP_Char, HIDE_PREVIOUS);
        Settle();
        ASSERT_EQ(View(), "MP_Char");
    }
    static void OpenOutfits(MPType type, const std::string& cID, const std::string& sID) {
        Menus()->s_lastSelectedChar = cID;
        Wardrobe().Init(type, cID, sID);
        Screens().AddViewOnTop(UIView::MP_Skin, HIDE_PREVIOUS);
        Settle();
        ASSERT_EQ(View(), "MP_Skin");
    }
    static MPComponent_Skin_Btn& Outfit(const std::string& sID) {
        const auto cards = Wardrobe().grid_char_btn->Object().GetAllInChildren<MPComponent_Skin_Btn>(true);
        return **std::ranges::find(cards, sID, &MPComponent_Skin_Btn::s_sID);
    }
};

TEST_F(Characters, ShowTheirExperience) {
    struct Case {
        int level;
        float experience, bar;
        bool canRise;
    };
    for (const Case& one : {Case{1, 0, 0, false}, {1, 1400, 0.7f, false}, {1, 2000, 1, true}, {3, 0, 1, false}}) {
        UnlockCharacter("c1").i_lvl = one.level;
        UnlockCharacter("c1").f_exp = one.experience;
        Chooser().Init("c1");
        EXPECT_FLOAT_EQ(Chooser().sld_char_exp->Value(), one.bar) << one.experience;
        EXPECT_EQ(Chooser().go_char_lvl_up->IsActiveSelf(), one.canRise) << one.experience;
    }
}

TEST_F(Characters, CanGoAsSoonAsEnergyIsBack) {
    AdMediationController::Instance->b_hasVideo = true;
    UnlockCharacter("c1").i_energyLeft = 0;
    OpenOutfits(MPType::Public, "c1", "s1_1");
    EXPECT_TRUE(Wardrobe().go_char_energy->IsActiveSelf());
    EXPECT_FALSE(Wardrobe().go_next->IsActiveSelf());
    UnlockCharacter("c1").i_energyLeft = 1;
    Frames(2);
    EXPECT_FALSE(Wardrobe().go_char_energy->IsActiveSelf());
    EXPECT_TRUE(Wardrobe().go_next->IsActiveSelf());
}

// c1 c2 c3 c4
// c5 c6 c7 c8
//     "Next"
TEST_F(Characters, AreReachedByArrows) {
    Server().b_dryRun = false;  // shows all eight characters
    OpenCharacter("c1");
    const auto chosen = [] {
        GenericMenuViewBtn* button = Chooser().m_keys.Selected();
        const auto* ring = button ? button->Object().Get<MPComponent_Char_Btn>() : nullptr;
        return ring ? ring->s_cID : button == Chooser().btn_next.Get() ? "next" : "?";
    };
    Press(Key::Down);
    EXPECT_EQ(chosen(), "next") << "the first arrow key only selects the initial button";
    std::string way;
    for (const Key key : {Key::Up, Key::Up, Key::Right, Key::Down, Key::Down}) {
        Press(key);
        way += chosen() + " ";
    }
    EXPECT_EQ(way, "c7 c3 c4 c8 next ");
}

TEST_F(Characters, BuyingAndUpgradingCostsCoins) {
    OpenCharacter("c4");
    Click(Chooser().btn_char_unlock);
    EXPECT_EQ(View(), "MP_Char");
    ASSERT_TRUE(Player().GetCharData("c4"));
    EXPECT_EQ(Player().i_mpCoins, 40000);
    EXPECT_EQ(Menus()->s_lastSelectedChar, "c4");
    EXPECT_FALSE(Chooser().go_char_unlock->IsActiveSelf());

    OpenOutfits(MPType::Host, "c3", "s3_2");
    EXPECT_FALSE(Outfit("s3_2").go_buy->IsActiveSelf()) << "nobody could wear it yet";
    Click(Wardrobe().btn_char_unlock);
    EXPECT_EQ(Player().s_cID + Player().s_csID, "c3s3_1") << "a bought character is selected, on either screen";
    Player().i_mpCoins = 40000;

    UnlockCharacter("c1").f_exp = 2000;
    Player().i_mpCoins = 2999;
    OpenCharacter("c1");
    Click(Chooser().btn_char_lvlUp);
    EXPECT_EQ(View(), "Popup") << "one coin short";
    EXPECT_EQ(UnlockCharacter("c1").i_lvl, 1);
    Player().i_mpCoins = 3000;
    Screens().Back();
    Settle();
    Click(Chooser().btn_char_lvlUp);
    EXPECT_EQ(UnlockCharacter("c1").i_lvl, 2);
    EXPECT_EQ(Player().i_mpCoins, 0);
}

TEST_F(Characters, OutfitsCanBeEarnedByFiveVideos) {
    AdMediationController::Instance->b_hasVideo = true;
    UnlockCharacter("c2");
    OpenOutfits(MPType::Public, "c2", "s2_2");
    MPComponent_Skin_Btn& card = Outfit("s2_2");
    std::string left;
    for (int i = 0; i < 5; ++i) {
        left += card.lbl_AD_remaining->Text();
        Menus()->Skin_AD("s2_2", false);
        Frames(120);
        Settle();
    }
    EXPECT_EQ(left, "54321");
    EXPECT_FALSE(Player().IsCharSkinLocked("c2", "s2_2"));
    EXPECT_EQ(Wardrobe().tex_char->GetTexture()->Name(), "characters/c2_2");
}

TEST_F(Characters, RegainEnergyOverTime) {
    Settings::Set("advertising.rewarded", "clips");
    CharData& tired = UnlockCharacter("c1");
    tired.i_energyLeft = 0;
    OpenCharacter("c1");
    tired.d_energyRefresh = TimeController::d_currentTime() + 3700.5;  // hours aren't shown
    Frames(1);
    EXPECT_EQ(Chooser().lbl_char_energy_empty_recharge->Text(), "01:40");
    struct Case {
        MPType type;
        bool mayGo;
        const char* word;
    };
    for (const Case& one :
         {Case{MPType::Public, false, "Go"}, {MPType::Join, true, "Go"}, {MPType::Host, true, "Host"}}) {
        Wardrobe().Init(one.type, "c1", "s1_1");
        EXPECT_EQ(Wardrobe().go_next->IsActiveSelf(), one.mayGo);
        EXPECT_EQ(Wardrobe().go_char_energy->IsActiveSelf(), !one.mayGo);
        EXPECT_EQ(Wardrobe().lbl_next->Text(), one.word);
    }
    Settings::Set("advertising.rewarded", "");
    Wardrobe().Init(MPType::Public, "c1", "s1_1");
    EXPECT_FALSE(Wardrobe().go_char_energy->IsActiveSelf()) << "no video is available to restore energy";
    Frames(1);
    EXPECT_FALSE(Chooser().go_char_energy_empty->IsActiveSelf());
    EXPECT_TRUE(Chooser().go_char_energy_used->IsActiveSelf());
}

// Only an owned character and outfit is remembered; others are just a preview.
TEST_F(Characters, SelectionIsRememberedWithItsOutfit) {
    UnlockCharacter("c5");
    Player().UnlockCharSkin("c5", "s5_2");
    Menus()->Char_SelectChar("c5");
    Menus()->Skin_SelectSkin("s5_2");
    Menus()->Char_SelectChar("c8");
    Timelines::KillAll();
    Relaunch();
    EXPECT_EQ(Player().s_cID + Player().s_csID, "c5s5_2");
}

TEST_F(Characters, CantPlayInOutfitsTheyDontOwn) {
    OpenOutfits(MPType::Host, "c1", "s1_2");
    Wardrobe().btn_next->clicked();
    Frames(3);
    EXPECT_EQ(View(), "MP_Skin");
    const auto cards = Wardrobe().grid_char_btn->Object().GetAllInChildren<MPComponent_Skin_Btn>(true);
    EXPECT_TRUE(cards.back()->twn_refused->IsEnabled()) << "the price shakes to show why";
}

TEST_F(Characters, OpenOneSkillAtATime) {
    OpenCharacter("c3");
    MPComponent_Char_Skill_List& skills = *Chooser().l_skill[2];
    Click(skills.l_items[1]->btn_details);
    EXPECT_FALSE(skills.l_items[0]->Object().IsActiveSelf());
    EXPECT_TRUE(skills.l_items[1]->btn_details_close->Object().IsActiveInHierarchy());
    Click(skills.l_items[1]->btn_details);
    EXPECT_TRUE(skills.l_items[0]->Object().IsActiveSelf());
    EXPECT_FALSE(skills.l_items[1]->btn_details_close->Object().IsActiveInHierarchy());
}

TEST_F(Characters, IdleFramesDontAllocate) {
    OpenCharacter("c1");
    while (Chooser().tex_char->IsChanging()) Frames(1);
    Frames(60);
    const long before = Allocations::Count();
    for (int i = 0; i < 60; ++i) {
        Chooser().OnFrame();
        Chooser().tex_char->OnFrame();
    }
    EXPECT_EQ(Allocations::Count() - before, 0);
}

TEST_F(Characters, TutorialIsShownOnce) {
    Preferences::Delete("tut_mp_char_done");
    OpenCharacter("c1");
    SceneObject& skills = Chooser().l_skill[0]->Object();
    EXPECT_EQ(skills.Parent()->Parent()->Name(), "Lifted");
    PressEnter();
    Settle();
    EXPECT_EQ(skills.Parent()->Parent()->Name(), "Side");
    EXPECT_EQ(View(), "MP_Char");
    Screens().Back();
    Settle();
    OpenCharacter("c1");
    EXPECT_EQ(skills.Parent()->Parent()->Name(), "Side");
}

TEST_F(Characters, AdviceOnClothesComesWhileTheyCanBeChosen) {
    Preferences::Delete("tut_mp_skin_done");
    Server().b_dryRun = false;  // shows all clothes
    OpenOutfits(MPType::Public, "c1", "s1_2");
    SceneObject& advice = Wardrobe().twn_tut->Object();
    Frames(60);
    EXPECT_TRUE(advice.IsActiveInHierarchy());
    const auto* first = Wardrobe().grid_char_btn->Object().GetInChildren<MPComponent_Skin_Btn>();
    ASSERT_FALSE(first->go_selected->IsActiveSelf());
    Tap(*first->btn_select);  // above the dark overlay
    Frames(60);
    EXPECT_TRUE(first->go_selected->IsActiveSelf());
    EXPECT_FALSE(advice.IsActiveInHierarchy());
    OpenOutfits(MPType::Public, "c1", "s1_2");
    Frames(60);
    EXPECT_FALSE(advice.IsActiveInHierarchy()) << "shown again";
}

// The tutorial highlights one control after another. All highlighted controls must react.
TEST_F(Characters, TutorialAcceptsAnyHighlightedControl) {
    const MPComponent_Char_Skill_Item& skill = *Chooser().l_skill[0]->l_items[0];
    const auto isOpen = [&skill] { return skill.btn_details_close->Object().IsActiveInHierarchy(); };
    const auto start = [] {
        Preferences::Delete("tut_mp_char_done");
        OpenCharacter("c1");
        Frames(60);
        EXPECT_FALSE(Preferences::Has("tut_mp_char_done"));
    };
    const auto end = [] {
        Settle();
        EXPECT_TRUE(Preferences::Has("tut_mp_char_done"));
        Screens().RemoveAllViews();
        Settle();
    };
    start();
    Tap(*Chooser().btn_tut);
    Frames(61);
    EXPECT_FALSE(Preferences::Has("tut_mp_char_done")) << "the tutorial has a second step, the video";
    Tap(*Chooser().btn_tut);
    EXPECT_FALSE(isOpen());
    end();
    start();
    Tap(*skill.btn_details);
    EXPECT_TRUE(isOpen());
    end();
    start();
    Tap(*skill.btn_demo);
    Settle();
    EXPECT_EQ(View(), "Webview");
    end();
}

// The remaining time is shown in days if there is at least one, then in hours, then in minutes.
TEST_F(Characters, SalesShowTheirRemainingTime) {
    Server().b_dryRun = false;
    Server().b_isLoggedIn = true;
    SkinProfile skin;
    skin.s_ID = "s1_2";
    skin.sale.saleType = SaleType::MPCoin;
    skin.sale.i_mpCoin = 9;
    const double now = TimeController::d_currentTime();
    for (const auto& [minutes, text] : {std::pair{25 * 60, "1d"}, {24 * 60 - 1, "23hr"}, {59, "59m"}}) {
        skin.sale.d_end = now + minutes * 60 + 2;
        Server().cache_gameProfile.l_skinProfile = {skin};
        Server().cache_gameProfile.d_skinProfile["s1_2"] = skin;
        Wardrobe().Init(MPType::Host, "c1", "s1_2");
        const auto cards = Wardrobe().grid_char_btn->Object().GetAllInChildren<MPComponent_Skin_Btn>(true);
        EXPECT_EQ(cards.back()->lbl_sale_time->Text(), text);
        EXPECT_TRUE(cards.back()->go_sale->IsActiveSelf());
    }
}

// The same screens with a server whose responses the test controls.
class CharactersOfAnAccount : public Characters {
protected:
    void SetUp() override {
        Settings::Set("server.address", m_web.Address(""));
        Characters::SetUp();
        Server().b_dryRun = false;
        AdMediationController::Instance->b_hasVideo = true;
    }
    void TearDown() override {
        b_answers = true;
        Http::Stop();
        Characters::TearDown();
        Settings::Set("server.address", "");
    }
    std::string Answer(const std::string& request) {
        const auto is = [&request](const char* command) { return request.find(command) != std::string::npos; };
        if (is("/getToken")) return LoopbackServer::Ok(R"({"result":{"uuid":"u1","token":"t1"}})");
        if (is("/login"))
            return LoopbackServer::Ok(R"({"result":{"User":{"c":50000,"chars":{"c1":{"lv":1},"c2":{"lv":1}}}}})");
        if (!is("/buyChar") && !is("/watchAdFor")) return LoopbackServer::Ok(R"({"result":{}})");
        ++i_requests;
        while (!b_answers) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        if (b_hangsUp) return "";
        return LoopbackServer::Ok(is("/buyChar") ? R"({"result":{"User":{"c":40000,"chars":{"c4":{"lv":1}}}}})"
                                                 : R"({"result":{"User":{"adItems":{"skins":{"s2_2":1}}}}})");
    }
    // Waits until no request is pending.
    static void WaitForAnswer() {
        EXPECT_TRUE(WaitUntil([] {
            Pace::WaitForThreads();
            Http::RunCallbacks();
            return !Menus()->IsRequesting();
        }));
        Settle();
    }

    static bool WaitUntilDone(const bool& isDone) {
        return WaitUntil([&isDone] {
            Http::RunCallbacks();
            return isDone;
        });
    }
    // After a restart, as soon as the game has a connection.
    static void LogIn() {
        Server().b_dryRun = false;
        bool isDone = false;
        Server().Login([&isDone] { isDone = true; }, {});
        ASSERT_TRUE(WaitUntilDone(isDone));
        Frames(2);
    }

    std::atomic<bool> b_answers = true, b_hangsUp = false;
    std::atomic<int> i_requests = 0;
    LoopbackServer m_web{[this](const std::string& request) { return Answer(request); }};
};

TEST_F(CharactersOfAnAccount, AreBoughtOnceDespiteRepeatedClicks) {
    b_answers = false;
    OpenCharacter("c4");
    Chooser().btn_char_unlock->clicked();
    for (int press = 0; press < 5; ++press) {
        Frames(30);
        Screens().RemoveAllViews(UIView::Connecting);
        Settle();
        Chooser().btn_char_unlock->clicked();
        Settle();
        EXPECT_EQ(View(), "Connecting");
    }
    EXPECT_FALSE(Player().GetCharData("c4")) << "not owned before the server's response";
    b_answers = true;
    WaitForAnswer();
    EXPECT_EQ(View(), "MP_Char");
    EXPECT_EQ(i_requests, 1);
    EXPECT_EQ(Player().i_mpCoins, 40000);
    EXPECT_TRUE(Player().GetCharData("c4"));
}

TEST_F(CharactersOfAnAccount, CostNothingIfTheServerDoesntRespond) {
    b_hangsUp = true;
    OpenCharacter("c4");
    Chooser().btn_char_unlock->clicked();
    WaitForAnswer();
    OpenOutfits(MPType::Public, "c4", "s4_1");
    Wardrobe().btn_char_unlock->clicked();
    WaitForAnswer();
    EXPECT_EQ(i_requests, 2);
    EXPECT_FALSE(Player().GetCharData("c4"));
    EXPECT_EQ(Player().i_mpCoins, 50000);
}

TEST_F(CharactersOfAnAccount, ArentSoldIfNothingCanBeSaved) {
    std::filesystem::create_directories(m_folder / "preferences.json.new" / "something");
    Player().i_coins = 25'000;
    Player().l_charData.resize(1);
    Menus()->Char_Unlock("c2");
    Settle();
    EXPECT_EQ(PopupComponent::Instance->lbl_msg->Text(),
              Texts::Get("kept_not_bought") + "\n" + Texts::Get("kept_read_only"));
    EXPECT_FALSE(Menus()->IsRequesting());
}

// The server has unlocked the character, but the game ended before it got the response.
TEST_F(CharactersOfAnAccount, ArePaidForAfterARestartIfNecessary) {
    constexpr int PRICE = 25'000;
    Player().i_coins = PRICE + 7;
    b_hangsUp = true;
    Player().l_charData.resize(1);
    Menus()->Char_Unlock("c2");
    WaitForAnswer();
    EXPECT_EQ(Player().i_coins, PRICE + 7);
    Relaunch();
    for (int i = 0; i < 2; ++i) {  // the second login must not charge again
        LogIn();
        EXPECT_FALSE(Player().IsCharLocked("c2"));
        EXPECT_EQ(Player().i_coins, 7);
    }
}

TEST_F(CharactersOfAnAccount, ArePaidForOnce) {
    constexpr int PRICE = 25'000;
    Player().i_coins = 2 * PRICE + 7;
    Player().l_charData.resize(1);
    Menus()->Char_Unlock("c2");
    WaitForAnswer();
    EXPECT_EQ(Player().i_coins, PRICE + 7);
    Relaunch();
    LogIn();
    EXPECT_EQ(Player().i_coins, PRICE + 7);
}

TEST_F(CharactersOfAnAccount, RetryTheRewardOfAWatchedVideo) {
    UnlockCharacter("c2");
    OpenOutfits(MPType::Host, "c2", "s2_2");
    b_hangsUp = true;
    Outfit("s2_2").Object().SetName("s2_2");  // Tap goes by names, and all cards have the same one
    Tap(*Outfit("s2_2").btn_ad);
    Frames(60);
    WaitForAnswer();
    EXPECT_EQ(View(), "Popup") << "an error message";
    b_hangsUp = false;
    AdMediationController::Instance->b_hasVideo = false;  // no further video is available
    Screens().Back();
    Settle();
    Menus()->Skin_AD("s2_2", false);
    WaitForAnswer();
    EXPECT_EQ(Player().GetCurrentAdCount("s2_2"), 1);
}

}  // namespace
