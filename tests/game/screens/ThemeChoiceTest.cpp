#include "engine/data/Format.h"
#include "engine/draw/Atlas.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/ScrollView.h"
#include "game/model/economy/PackGrants.h"
#include "game/model/economy/PriceController.h"
#include "game/model/player/DraveloData.h"
#include "game/model/player/GameSettings.h"
#include "game/model/shell/TimeController.h"
#include "game/model/sound/AudioController.h"
#include "game/model/themes/ThemeController.h"
#include "game/records/InAppPurchaseInfo.h"
#include "game/screens/PopupGemComponent.h"
#include "game/screens/themes/ThemeComponent2.h"
#include "tests/game/screens/GameFixture.h"
#include "tests/support/Allocations.h"

namespace {

class ThemeChoice : public GameFixture {
protected:
    void TearDown() override {
        GameFixture::TearDown();
        ThemeController::s_theme = RulesSession::sceneTheme = "US";
    }
    static ThemeComponent2& Chooser() { return *ThemeComponent2::Instance; }
    static ThemeComponent_Btn& Block() { return *Chooser().btnset; }
    static PlayerData& Player() { return PlayerData::Instance(); }
    static SceneObject& Part(const std::string& path) { return *Chooser().Object().Find("Root/Body/" + path); }
    static SceneObject& Content(const std::string& path) { return Part("Place/Bottom/Block/Content/" + path); }
    static std::string Text(const std::string& path) { return Content(path).Get<Label>()->Text(); }
    static bool Shows(const std::string& path) { return Content(path).IsActiveInHierarchy(); }
    static void Open(const std::string& theme) {
        Screens().Title_Theme(theme);
        Settle();
    }
    static void Press(const std::string& path) { Click(Part(path).Get<GenericMenuViewBtn>()); }
    using GameFixture::Press;
    static void WaitForArrival() {
        Frames(240);
        Settle();
    }
    // Drags the list by a distance in a given number of frames, as a finger does.
    static void Drag(float units, int frames) {
        auto& row = *Part("Row/Cards/List").Get<ScrollView>();
        row.Press(true);
        row.onDragStarted.Run();
        Frames(frames);
        row.MoveRelative({-units, 0, 0});
        row.onDragFinished.Run();
        row.Press(false);
        Settle();
        Frames(60);
    }
};

TEST_F(ThemeChoice, TheFirstCountryIsFreeAndMandatory) {
    Click(Title().btn_sp);
    ASSERT_EQ(View(), "Theme");
    EXPECT_FALSE(Part("Heading/Back").IsActiveInHierarchy());
    EXPECT_FALSE(Part("Place/Bottom/Sizes").IsActiveInHierarchy());
    Press(Key::Escape);
    Settle();
    EXPECT_EQ(View(), "Theme");
    Chooser().Animate(static_cast<int>(COUNTRIES.size()), true);  // the country that isn't available yet
    EXPECT_TRUE(Shows("Soon"));
    EXPECT_FALSE(Shows("Select") || Shows("Buy") || Shows("Upgrade"));
    PressEnter();
    Settle();
    EXPECT_EQ(View(), "Theme");

    Chooser().Animate(1, true);
    Frames(1);
    const SceneObject* town = Chooser().Object().Find("Root/Town/Left");
    EXPECT_EQ(town->Children().front()->Get<Sprite2DWidget>()->GetSprite()->m_atlas->Name(), "theme_RU");
    Press("Place/Bottom/Block/Content/Select");
    WaitForArrival();
    EXPECT_EQ(View(), "Game");
    EXPECT_TRUE(Session().b_tutorial);
    EXPECT_TRUE(Player().SelectedDefaultMap && Player().IsThemeUnlocked("RU") && !Player().IsThemeUnlocked("US"));
    Session().ForceSave();
    Relaunch();
    EXPECT_TRUE(Scenes::IsLoaded("game_RU"));
}

// The shop opens above this screen.
TEST_F(ThemeChoice, EveryCountryCanBeChosenOnceTheShopHasSoldThemAll) {
    for (const bool isFirstChoice : {true, false}) {
        SCOPED_TRACE(isFirstChoice);
        Player().b_allTheme = false;
        if (isFirstChoice) {
            Click(Title().btn_sp);
        } else {
            SkipTutorials();
            Open("FR");
            EXPECT_TRUE(Shows("Buy"));
        }
        ASSERT_EQ(View(), "Theme");
        PackGrants::Give(InAppPurchaseInfo{.ID = "bundle3"});
        EXPECT_TRUE(Shows("Select"));
        EXPECT_FALSE(Shows("Buy")) << "would be paid for twice";
        Chooser().Animate(1, true);
        EXPECT_TRUE(Shows("Select"));
        Screens().RemoveViewOnTop();
        Settle();
    }
}

TEST_F(ThemeChoice, FlicksMoveOneCardAndDragsSnapToTheNearest) {
    SkipTutorials();
    const struct {
        int from;
        float units;
        int frames, to;
    } drags[] = {{1, 60, 18, 2}, {6, 60, 18, 6}, {1, -60, 18, 0}, {1, 200, 48, 1}, {1, 300, 48, 2}};
    for (const auto& drag : drags) {
        SCOPED_TRACE(drag.units);
        Open(Chooser().l_themes[static_cast<size_t>(drag.from)]);
        Drag(drag.units, drag.frames);
        EXPECT_EQ(Chooser().i_index, drag.to);
        EXPECT_EQ(Block().s_theme, Chooser().l_themes[static_cast<size_t>(drag.to)]);
        EXPECT_NEAR(Part("Row/Cards/List").Get<Panel>()->ClipOffset().x, 490 * drag.to, 1);
        Screens().Back();
        Settle();
    }
}

TEST_F(ThemeChoice, NothingCanBeBoughtWhileScrolling) {
    SkipTutorials();
    Player().i_coins = 5'000'000;
    Open("RU");
    Chooser().Next();
    Frames(2);
    Chooser().Next();
    Content("Buy/Gems").Get<GenericMenuViewBtn>()->clicked();
    EXPECT_EQ(Block().s_theme, "RU");  // not updated for the card in between
    EXPECT_EQ(Player().i_coins, 5'000'000);
    Frames(30);
    EXPECT_EQ(Block().s_theme, "HK");
    EXPECT_TRUE(Block().b_takesPresses);
}

TEST_F(ThemeChoice, IdleFramesDontAllocate) {
    SkipTutorials();
    Open("UK");
    Frames(60);
    const long before = Allocations::Count();
    Frames(10);
    EXPECT_EQ(Allocations::Count(), before);
}

// --- Prices

TEST_F(ThemeChoice, ThePriceShownIsThePricePaid) {
    SkipTutorials();
    TimeController::Instance->b_isAvailable = true;
    const int full = GameSettings::Instance().i_cost_theme;
    ASSERT_GT(full, 0);
    constexpr struct {
        const char* theme;
        float off;
        const char* badge;
    } sales[] = {{"RU", 0, ""}, {"UK", 30, "-30%"}, {"HK", 33.9f, "-33%"}, {"FR", 70, "-70%"}};
    for (const auto& sale : sales) {
        SCOPED_TRACE(sale.theme);
        ThemeDiscountInfo info{.ID = sale.theme, .f_priceOff_pc = sale.off, .b_isCoin = true, .b_forever = true};
        if (sale.off > 0) PriceController::Instance->d_themeDiscountInfo_coin[sale.theme] = info;
        Open(sale.theme);
        const int price = PriceController::Discounted(full, sale.off);
        EXPECT_EQ(Text("Buy/Gems/Number"), Format::Number(price, "N0"));
        EXPECT_EQ(Shows("Buy/Sale") ? Text("Buy/Sale/Badge/Text") : "", sale.badge);
        Player().i_coins = price - 1;
        Press("Place/Bottom/Block/Content/Buy/Gems");
        EXPECT_EQ(View(), "Popup_Gem");
        EXPECT_EQ(PopupGemComponent::Instance->lbl_gem->Text(), "1");
        EXPECT_EQ(Player().i_coins, price - 1);
        Screens().Back();
        Settle();
        Player().i_coins = price + 7;
        Press("Place/Bottom/Block/Content/Buy/Gems");
        EXPECT_EQ(Player().i_coins, 7);
        EXPECT_TRUE(Player().IsThemeUnlocked(sale.theme) && Shows("Select"));
        Screens().Back();
        Settle();
    }
}

TEST_F(ThemeChoice, TicketPricesRiseWithEachCountry) {
    SkipTutorials();
    DraveloData::setConfig("tickets", "200;300;500");
    Player().i_Ticket = 150;
    Open("RU");
    Press("Place/Bottom/Block/Content/Buy/Tickets");
    EXPECT_EQ(PopupGemComponent::Instance->lbl_gem->Text(), "50");
    Screens().Back();
    Settle();
    Player().i_Ticket = 1000;
    int left = 1000;
    for (const auto& [theme, price] : {std::pair{"RU", 200}, {"UK", 300}, {"HK", 500}}) {
        Chooser().Init(theme);
        Chooser().Animate(Chooser().i_index, true);
        EXPECT_EQ(Text("Buy/Tickets/Number"), std::to_string(price));
        Press("Place/Bottom/Block/Content/Buy/Tickets");
        EXPECT_EQ(Player().i_Ticket, left -= price);
        // The payment and the country are saved together.
        EXPECT_NE(Stored().find(fmt::format("\"i_Ticket\":{}", left)), std::string::npos);
        EXPECT_NE(Stored().find(fmt::format("\"{}\"", theme)), std::string::npos);
    }
}

TEST_F(ThemeChoice, SalesCountDown) {
    SkipTutorials();
    TimeController::Instance->b_isAvailable = true;
    constexpr double MINUTE = 60, HOUR = 60 * MINUTE, DAY = 24 * HOUR;
    const int full = GameSettings::Instance().i_cost_theme;
    Open("FR");
    ThemeDiscountInfo& sale = PriceController::Instance->d_themeDiscountInfo_coin["FR"];
    sale = {.ID = "FR", .f_priceOff_pc = 30, .b_isCoin = true};
    for (const auto& [left, text] : {std::pair{3 * DAY + 5 * HOUR, "3 d"},
                                     {DAY + 30 * MINUTE, "1 d"},
                                     {5 * HOUR + 10 * MINUTE, "5 h"},
                                     {40 * MINUTE, "40 min"}}) {
        sale.d_to = TimeController::d_currentTime() + left + 1;
        Chooser().Animate(4, true);
        Frames(2);
        EXPECT_EQ(Text("Buy/Sale/Time"), text);
        EXPECT_EQ(Text("Buy/Gems/Number"), Format::Number(PriceController::Discounted(full, 30), "N0"));
    }
    sale.d_to = TimeController::d_currentTime() + 0.05;
    Chooser().Animate(4, true);
    Frames(6);
    EXPECT_EQ(Text("Buy/Gems/Number"), Format::Number(full, "N0"));
    EXPECT_FALSE(Shows("Buy/Sale"));
}

// --- Levels

TEST_F(ThemeChoice, ALevelPaysMoreForEachMerge) {
    SkipTutorials();
    ThemeController::UPgradeThemeDataList = {{0, 1, 0}, {1, 1, 1}, {2, 1, 2}, {3, 1, 3},
                                             {4, 1, 4}, {5, 1, 5}, {6, 1, 6}};
    Player().i_Ticket = 6;
    Open("US");
    const auto effects = [] {
        size_t running = 0;
        for (const SceneObject* effect : Part("Row/Cards/Front/Effects").Children())
            running += effect->Get<AutoRecycleVfx>() && effect->IsActiveSelf();
        return running;
    };
    for (int i = 0; i < 6; ++i) Content("Upgrade/Next").Get<GenericMenuViewBtn>()->clicked();
    EXPECT_EQ(Player().RetrieveThemeProperties("US").level, 6);
    EXPECT_EQ(Player().i_Ticket, 0);
    EXPECT_EQ(effects(), 5u);
    EXPECT_EQ(Text("Upgrade/Reward/Gems"), "+6");
    EXPECT_TRUE(Shows("Upgrade/Highest"));
    EXPECT_FALSE(Shows("Upgrade/Next"));
    Press(Key::Escape);
    Settle();
    EXPECT_EQ(View(), "Start");
    EXPECT_EQ(effects(), 0u);
}

TEST_F(ThemeChoice, TheLevelsCloseByThemselves) {
    SkipTutorials();
    Open("US");
    const auto* bubble = Part("Place/Bottom/Bubble").Get<Panel>();
    Press("Place/Bottom/Block/Content/Upgrade/Reward/Info");
    EXPECT_EQ(bubble->Alpha(), 1);
    Frames(5 * 60);
    EXPECT_EQ(bubble->Alpha(), 0);
}

// --- Sizes of the board

TEST_F(ThemeChoice, BoardSizeAppliesToTheSelectedCountry) {
    SkipTutorials();
    Player().b_iap_expand_5_5 = true;
    Player().UnlockTheme("FR");
    Open("CN");
    Press("Place/Bottom/Sizes/6");
    EXPECT_EQ(View(), "Theme") << "not offered for a country that isn't owned";
    EXPECT_TRUE(Player().b_expand_use_4_4);
    Chooser().Animate(4, true);
    Press("Place/Bottom/Sizes/5");
    ASSERT_EQ(View(), "Popup");
    PressEnter();
    WaitForArrival();
    EXPECT_EQ(ThemeController::GetTheme(), "FR");
    EXPECT_EQ(View(), "Game");
    EXPECT_EQ(Session().gc_tileMap.self_tileMap.size_x, 5);
}

TEST_F(ThemeChoice, ARefusedBoardSizeDoesntClickLikeAnAcceptedOne) {
    SkipTutorials();
    Player().UnlockTheme("FR");
    std::vector<std::string> heard;
    AudioController::OnSFX.Add(this,
                               [&heard](std::shared_ptr<const SoundClip> clip) { heard.push_back(clip->Name()); });
    Open("CN");
    Tap(*Part("Place/Bottom/Sizes/5").Get<GenericMenuViewBtn>());
    EXPECT_EQ(heard, std::vector<std::string>{"move_blocked"});
    heard.clear();
    Chooser().Animate(4, true);
    WaitForArrival();
    Tap(*Part("Place/Bottom/Sizes/5").Get<GenericMenuViewBtn>());
    EXPECT_EQ(heard, std::vector<std::string>{"sfx_genericBtn"});
    AudioController::OnSFX.Remove(this);
}

TEST_F(ThemeChoice, ArrowsLeafAndThenChooseAButton) {
    SkipTutorials();
    Player().i_coins = 0;
    Open("US");
    for (const Key key : {Key::Right, Key::Right}) {
        Press(key);
        Frames(40);
    }
    Press(Key::Down);
    PressEnter();
    Settle();
    EXPECT_EQ(Block().s_theme, "UK");
    EXPECT_EQ(View(), "Popup_Gem");
}

TEST_F(ThemeChoice, TwoFingersOnATrackpadMoveTheRow) {
    SkipTutorials();
    Open("US");
    const auto move = [](Vec2 notches) {
        Input::MoveMouse(InputCommands::locate("Interface/Screens/Theme/Root/Body/Row/Cards/List"));
        for (int i = 0; i < 20; ++i) Input::TurnWheel(notches * 0.1f), Frames(1);
        Frames(90);
    };
    ASSERT_EQ(Chooser().i_index, 0);
    move({1, 0});
    EXPECT_EQ(Chooser().i_index, 1);
    move({-1, 0});
    EXPECT_EQ(Chooser().i_index, 0);
    move({0, -1});
    EXPECT_EQ(Chooser().i_index, 1) << "up and down, too";
}

}  // namespace
