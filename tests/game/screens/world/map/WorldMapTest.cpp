#include "engine/platform/Window.h"
#include "game/screens/world/map/WorldMapPanel.h"

#include "engine/data/Resources.h"
#include "engine/draw/Image.h"
#include "engine/draw/Screen.h"
#include "game/model/ads/AdMediationController.h"
#include "game/model/shell/TimeController.h"
#include "game/model/themes/ThemeController.h"
#include "game/screens/Kesh_Popup_2.h"
#include "game/screens/PopupGemComponent.h"
#include "game/screens/TopBarBaseController.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/world/globe/GeoCamController.h"
#include "game/screens/world/globe/MapController.h"
#include "game/screens/world/globe/MapFrame.h"
#include "game/screens/world/map/BuildingDetailDialog.h"
#include "game/screens/world/map/BuildingLook.h"
#include "game/screens/world/map/MapPlaces.h"
#include "game/screens/world/map/MapRewardItem.h"
#include "game/screens/world/map/TotalYieldPanel.h"
#include "game/screens/world/map/WorldMapBuilding.h"
#include "game/session/StageProgress.h"
#include "game/ui/SimpleTweeners.h"
#include "tests/game/screens/GameFixture.h"
#include "tests/support/Allocations.h"

namespace {

class WorldMapTest : public GameFixture {
protected:
    static WorldMapPanel& Map() { return *WorldMapPanel::Instance; }
    static TotalYieldPanel& Dialog() { return *Map().totalYield; }
    static BuildingDetailDialog& Detail() { return *BuildingDetailDialog::Instance; }
    static WorldMapBuilding& Cell(int number) { return *Map().d_buildings["US"][static_cast<size_t>(number - 1)]; }
    static BuildingInfo& Building(int number, std::string_view country = "US") {
        return *PlayerData::Instance().countryBuildingData->GetSingleBuildInfo(country, number - 1);
    }
    static int Gems() { return PlayerData::Instance().i_coins; }

    static void UnlockStages(int stage) {
        for (int i = Session().GetLastLevelId() + 1; i <= stage; ++i) Session().UnlockLevel(i);
    }
    // Makes a building available, with a store that holds and contains `units`.
    static void FillStore(int number, int units, std::string_view country = "US") {
        BuildingInfo& building = Building(number, country);
        building.SetIsBuildLock(false);
        building.SetTweenedBuilding();
        building.genNum = building.storeLimit = units;
        building.lastCollectTime = 1;
    }
    static void WaitForWorldMap() {
        Frames(180);
        ASSERT_EQ(View(), "Kesh_WorldMapPanel");
        ASSERT_FALSE(WorldMapPanel::IsGeoTweening());
    }
    static void OpenMap() {
        UnlockStages(6);
        Title().btn_Earth->clicked();
        WaitForWorldMap();
    }

    static bool AreApart(const Rect& a, const Rect& b) {
        return a.x >= b.Right() || b.x >= a.Right() || a.y >= b.Top() || b.y >= a.Top();
    }

    // Checks that the buildings' plates overlap neither each other nor any other button, and that no button or title
    // covers their stars.
    static void ExpectNoOverlaps(const std::string& country) {
        std::vector<std::pair<std::string, Rect>> areas;
        const auto areaOf = [](const SceneObject& object) {
            const Rect area = object.Get<Widget>()->Area();
            const Vec3 low = object.PointToWorld({area.x, area.y}),
                       high = object.PointToWorld({area.Right(), area.Top()});
            return Rect{low.x, low.y, high.x - low.x, high.y - low.y};
        };
        const auto add = [&](const SceneObject& object) { areas.emplace_back(object.Path(), areaOf(object)); };
        for (const Ref<WorldMapBuilding>& cell : Map().d_buildings[country]) add(cell->btn_ui->Object());
        const size_t plates = areas.size();
        for (const auto& button : {Map().back, Map().btn_tip, Map().leftArrow, Map().rightArrow, Map().collectBtn})
            add(button->Object());
        add(*Map().country->Object().Parent());
        for (size_t i = 0; i < plates; ++i) {
            for (size_t k = i + 1; k < areas.size(); ++k) {
                EXPECT_TRUE(AreApart(areas[i].second, areas[k].second)) << areas[i].first << " and " << areas[k].first;
            }
            const Vec3 edge = Panel::Of(Map().country->Object())->Object().PointToLocal({areas[i].second.Right(), 0});
            EXPECT_LT(std::abs(edge.x), MapFrame::ScreenSize().x / 2) << areas[i].first << " leaves the screen";
        }
        for (const Ref<WorldMapBuilding>& cell : Map().d_buildings[country]) {
            for (const auto& star : cell->gos_stars) {
                for (size_t k = plates; k < areas.size(); ++k)
                    EXPECT_TRUE(AreApart(areaOf(*star), areas[k].second))
                        << areas[k].first << " covers " << star->Path();
            }
        }
    }

    std::vector<Vec3> l_buildingPositions;  // positions of a country's buildings on its map
};

TEST_F(WorldMapTest, LockedUntilStageSix) {
    UnlockStages(5);
    Click(Title().btn_Earth);
    EXPECT_EQ(View(), "Kesh_Popup_2");
    Press(Key::Escape);
    Settle();
    OpenMap();  // opening the map unlocks the first buildings
    EXPECT_EQ(Map().m_countryID, "US");
    EXPECT_EQ(Map().country->Text(), "United States");
}

TEST_F(WorldMapTest, BackDoesNothingDuringTheFlight) {
    UnlockStages(6);
    Title().btn_Earth->clicked();
    Frames(20);
    Press(Key::Escape);
    WaitForWorldMap();
    Press(Key::Escape);
    Frames(180);
    EXPECT_EQ(View(), "Start");
}

// A reward may arrive while the map closes.
TEST_F(WorldMapTest, ClosesBelowAnotherScreen) {
    for (const bool isPlaying : {false, true}) {
        if (isPlaying) StartGame();
        UnlockStages(6);
        Screens().ShowEarth(true, !isPlaying, isPlaying);
        WaitForWorldMap();
        Press(Key::Escape);
        PopupManager::Instance->AnnounceGems(100);
        Frames(180);
        EXPECT_EQ(View(), "Popup_Gem");
        Screens().Back();
        Settle();
        EXPECT_EQ(View(), isPlaying ? "Game" : "Start");
    }
}

TEST_F(WorldMapTest, PlanetGrowsToTheMapsPositionInEveryWindow) {
    Window::Close();  // left by another test; its size couldn't be changed here
    Frames(4);
    const Widget& planet = *Title().twn_width->Object().Get<Widget>();
    const auto [small, large, far, near] = Title().fromStart;
    EXPECT_LT(small, large);
    EXPECT_EQ(planet.Width(), small);
    EXPECT_EQ(planet.Height(), small);
    OpenMap();
    EXPECT_EQ(planet.Width(), large);
    EXPECT_EQ(planet.Width(), Map().bg_RendererTexture->Width());
    EXPECT_LT((planet.Object().Position() - near->Position()).Length(), 1e-5f);
    Press(Key::Escape);
    Frames(180);
    EXPECT_EQ(planet.Width(), small);
    EXPECT_LT((planet.Object().Position() - far->Position()).Length(), 1e-5f);

    Screen::SetSizeWithoutWindow(1280, 720);
    Frames(4);
    EXPECT_NE(planet.Width(), small);
    EXPECT_EQ(planet.Width(), far->Get<Widget>()->Width());
    EXPECT_LT((planet.Object().Position() - far->Position()).Length(), 1e-5f);
    Screen::SetSizeWithoutWindow(720, 1280);
}

TEST_F(WorldMapTest, NewBuildingsAreRevealedOnceWhileVisible) {
    UnlockStages(10);  // also unlocks one in Russia, which isn't visible yet
    Title().btn_Earth->clicked();
    Frames(75);
    EXPECT_TRUE(Cell(1).go_locked->IsActiveSelf());
    EXPECT_FALSE(Cell(1).go_unlocked->IsActiveSelf());
    Frames(180);
    EXPECT_TRUE(Cell(1).go_unlocked->IsActiveSelf());
    EXPECT_FALSE(Cell(1).go_locked->IsActiveSelf());
    EXPECT_TRUE(Building(1, "RU").CanPlayTweenBuilding());

    Press(Key::Escape);
    Frames(120);
    EXPECT_EQ(View(), "Start");
    Title().btn_Earth->clicked();
    Frames(75);
    EXPECT_TRUE(Cell(1).go_unlocked->IsActiveSelf());
}

TEST_F(WorldMapTest, LeavingDuringARevealCompletesIt) {
    UnlockStages(6);
    Title().btn_Earth->clicked();
    while (WorldMapPanel::IsGeoTweening() || Building(1).CanPlayTweenBuilding()) Frames(1);
    Frames(45);
    Map().rightArrow->clicked();
    WaitForWorldMap();
    Map().leftArrow->clicked();
    WaitForWorldMap();
    EXPECT_TRUE(Cell(1).go_unlocked->IsActiveInHierarchy());
    EXPECT_FALSE(Cell(1).go_locked->IsActiveInHierarchy());
}

TEST_F(WorldMapTest, GoodsAreReceivedOnceOrDoubled) {
    enum class Way { Button, Video, BrokenOff, BackKey };
    for (const auto& [way, gain] :
         {std::pair{Way::Button, 7}, {Way::Video, 14}, {Way::BrokenOff, 7}, {Way::BackKey, 7}}) {
        SCOPED_TRACE(static_cast<int>(way));
        AdMediationController::Instance->b_hasVideo = true;
        AdMediationController::Instance->b_isBrokenOff = way == Way::BrokenOff;
        FillStore(1, 7);
        Frames(1);
        if (View() == "Start") OpenMap();
        const int before = Gems();
        Click(Map().collectBtn);
        EXPECT_FALSE(TopBarBaseController::Instance->canGoToShop());
        if (way == Way::BackKey)
            Press(Key::Escape);
        else
            (way == Way::Button ? Dialog().closeBtn : Dialog().adBtn)->clicked();
        Frames(2);
        EXPECT_EQ(Gems(), before + gain);
        EXPECT_EQ(Building(1).CurrentCollectNum(), 0);
        Press(Key::Escape);  // nothing is left to collect
        Frames(240);
        EXPECT_EQ(Gems(), before + gain);
        EXPECT_EQ(View(), "Kesh_WorldMapPanel");
        EXPECT_FALSE(WorldMapPanel::yieldOpening);
        EXPECT_TRUE(TopBarBaseController::Instance->canGoToShop());
    }
}

TEST_F(WorldMapTest, PaysWhatAStoreHoldsWhenItIsEmptied) {
    FillStore(1, 6);
    Building(1).genNum = 1;
    Building(1).lastCollectTime = TimeController::d_currentTime() - 1.5 * Building(1).generateTime;
    OpenMap();
    const int before = Gems();
    Click(Map().collectBtn);
    Building(1).lastCollectTime = 1;  // the window was minimised for hours: the store is full
    Frames(2);
    Dialog().closeBtn->clicked();
    Frames(2);
    EXPECT_EQ(Gems(), before + 6);
    EXPECT_EQ(Building(1).CurrentCollectNum(), 0);
}

TEST_F(WorldMapTest, CanCollectAsSoonAsAStoreHasGrown) {
    OpenMap();
    EXPECT_FALSE(Map().collectBtn->IsPressable());
    FillStore(1, 6);
    Frames(2);
    EXPECT_TRUE(Map().collectBtn->IsPressable());
}

TEST_F(WorldMapTest, GoodsAreSavedBeforeTheAnimation) {
    FillStore(1, 7);
    FillStore(5, 2);
    OpenMap();
    const int before = Gems();
    Click(Map().collectBtn);
    Dialog().closeBtn->clicked();
    Frames(6);
    Relaunch();
    EXPECT_EQ(Gems(), before + 7);
    EXPECT_EQ(PlayerData::Instance().upgrade_count, 2);
    EXPECT_EQ(Building(1).CurrentCollectNum(), 0);
    EXPECT_EQ(Building(5).CurrentCollectNum(), 0);
}

TEST_F(WorldMapTest, TicketsComeFirstThenGemsThenTools) {
    FillStore(1, 7);
    Building(1).giftType = "Upgrade";
    FillStore(3, 100);
    FillStore(4, 50);
    FillStore(5, 3);
    Building(5).giftType = "Ticket";
    OpenMap();
    Click(Map().collectBtn);
    std::string shown;
    for (SceneObject* item : Dialog().leftGrid->Items()) {
        auto* reward = item->Get<MapRewardItem>();
        shown += reward->sprite_reward->SpriteName() + " " + reward->lbl_reward->Text() + ", ";
    }
    EXPECT_EQ(shown, "icon_ticket 3, icon_gem 150, icon_upgrade 7, ");
}

TEST_F(WorldMapTest, UpgradesAskForMergesThenForGems) {
    FillStore(1, 300);
    OpenMap();
    PlayerData::Instance().i_coins = 990;
    Click(Cell(1).btn_building);
    ASSERT_EQ(View(), "Kesh_BuildingUpgrade");
    EXPECT_TRUE(Detail().lbl_need->Text().starts_with("United States")) << "says in which classic game to merge";

    Click(Detail().upgradeStarBtn);  // only 12 of 500 merges
    EXPECT_EQ(View(), "Kesh_Popup_2");
    Press(Key::Escape);
    Settle();
    Click(Detail().upgradeLevelBtn);
    EXPECT_EQ(View(), "Popup_Gem");
    EXPECT_EQ(PopupGemComponent::Instance->lbl_gem->Text(), "10");
    Press(Key::Escape);
    Settle();
    EXPECT_EQ(Gems(), 990);
    EXPECT_EQ(Building(1).starLevel + Building(1).buildNormalLevel, 0);

    PlayerData::Instance().i_coins = 6100;
    Building(1).SetCurrentMergeTimes(500);
    Click(Detail().upgradeStarBtn);
    Click(Detail().upgradeLevelBtn);
    EXPECT_EQ(Gems(), 100);
    EXPECT_EQ(Building(1).starLevel + Building(1).buildNormalLevel, 2);
    Frames(180);
    EXPECT_EQ(Detail().lbl_genNum->Text(), "60");
    EXPECT_EQ(Detail().lbl_storeLimit->Text(), "600");
    EXPECT_EQ(Detail().lbl_storeLimit->Object().LocalPosition(), (Vec3{-93, -3}));
    Press(Key::Escape);
    Settle();
    EXPECT_EQ(View(), "Kesh_WorldMapPanel");
}

// Checks all buildings in several window sizes, changed while the map is open.
TEST_F(WorldMapTest, BuildingsStayOnTheirSpotAndNeverUnderTheirOwnPrices) {
    Window::Close();  // left by another test; its size couldn't be changed here
    OpenMap();
    for (size_t i = 0; i < Map().d_buildings.size(); ++i) {
        const std::string country = Map().m_countryID;
        for (int building = 1; building <= 6; ++building) FillStore(building, 7, country);
        for (const auto& [width, height] : {std::pair{720, 1280}, {1080, 2280}, {1024, 1024}, {1280, 720}}) {
            Screen::SetSizeWithoutWindow(width, height);
            Frames(30);
            SceneObject& land = MapController::GetInstance()->uit_map->Object();
            std::vector<Vec3> spots;
            for (const Ref<WorldMapBuilding>& cell : Map().d_buildings[country]) {
                SCOPED_TRACE(fmt::format("{} {} {}x{}", country, cell->Object().Name(), width, height));
                spots.push_back(land.PointToLocal(cell->Object().Position()));
                cell->Btn_OnClick();
                Frames(30);
                EXPECT_EQ(View(), "Kesh_BuildingUpgrade");
                EXPECT_FALSE(Detail().priceSide->Covers(cell->TouchAreas()));
                Press(Key::Escape);
                Frames(30);
            }
            ExpectNoOverlaps(country);
            if (width == 720) l_buildingPositions = spots;
            for (size_t k = 0; k < spots.size(); ++k) {
                EXPECT_LT((spots[k] - l_buildingPositions[k]).Length(), 2)
                    << country << k + 1 << " at " << width << "x" << height;
            }
        }
        Screen::SetSizeWithoutWindow(720, 1280);
        Frames(4);
        Map().rightArrow->clicked();
        WaitForWorldMap();
    }
}

// Tells the country's ground by its colour: the sea is blue, neighbouring countries are pale. Some roads are pale, too,
// so a few points may fail.
TEST_F(WorldMapTest, BuildingsStandOnTheGroundOfTheirCountry) {
    constexpr int POINTS_AROUND = 12, MIN_OWN_POINTS = 8;
    for (const auto& [code, cells] : Map().d_buildings) {
        const Image map = Image::LoadPng(Resources::FindFile("world/map_" + code + ".png").value_or(""));
        ASSERT_FALSE(map.IsEmpty());
        const float sharpness = static_cast<float>(map.Height()) / MapFrame::SIDE;
        for (const Ref<WorldMapBuilding>& cell : cells) {
            const Vec3 place = cell->Object().GetInParents<MapPlaces>()->PlaceOf(cell->Object());
            int own = 0;
            for (int i = 0; i < POINTS_AROUND; ++i) {
                const float angle = 2 * Maths::PI * static_cast<float>(i) / POINTS_AROUND;
                const Vec2 at{place.x + 40 * std::cos(angle), place.y + 20 * std::sin(angle)};
                const uint8_t* colour =
                    map.At(static_cast<int>(static_cast<float>(map.Width()) / 2 + at.x * sharpness),
                           static_cast<int>(static_cast<float>(map.Height()) / 2 - at.y * sharpness));
                const auto [least, most] = std::minmax({colour[0], colour[1], colour[2]});
                own += most - least > 41 && colour[2] - colour[0] < 45;
            }
            EXPECT_GE(own, MIN_OWN_POINTS) << code << " " << cell->Object().Name();
        }
    }
}

TEST_F(WorldMapTest, AtTheTopNothingIsForSale) {
    FillStore(1, 300);
    Building(1).starLevel = 5;
    Building(1).buildNormalLevel = 16;
    OpenMap();
    PlayerData::Instance().i_coins = 1'000'000;
    Click(Cell(1).btn_building);
    EXPECT_TRUE(Detail().lbl_MaxStar->Object().IsActiveInHierarchy());
    EXPECT_TRUE(Detail().lbl_MaxNormalLv->Object().IsActiveInHierarchy());
    Click(Detail().upgradeStarBtn);
    Click(Detail().upgradeLevelBtn);
    EXPECT_EQ(View(), "Kesh_BuildingUpgrade");
    EXPECT_EQ(Gems(), 1'000'000);
}

// The building yields tools: its production time stops falling at level 9.
TEST_F(WorldMapTest, EachLevelForSaleImprovesSomething) {
    FillStore(2, 1);
    OpenMap();
    Click(Cell(2).btn_building);
    for (; Building(2).buildNormalLevel < 16; Building(2).UPNormalLevel()) {
        Detail().UpdateUI();
        const std::string now = Detail().lbl_curChange2->Text(), next = Detail().lbl_nextChange2->Text();
        EXPECT_NE(next, now) << "level " << Building(2).buildNormalLevel;
        EXPECT_NE(next, BuildingLook::TimeStr(0)) << "level " << Building(2).buildNormalLevel;
    }
}

TEST_F(WorldMapTest, OneFlightAtATime) {
    OpenMap();
    Map().rightArrow->clicked();
    Frames(5);
    Map().rightArrow->clicked();
    Press(Key::Escape);
    WaitForWorldMap();
    EXPECT_EQ(Map().m_countryID, "RU");
    EXPECT_TRUE(Map().d_countries["RU"]->IsActiveInHierarchy());
    Click(Map().leftArrow);
    WaitForWorldMap();
    Click(Map().leftArrow);
    WaitForWorldMap();
    EXPECT_EQ(Map().m_countryID, "CN");
}

TEST_F(WorldMapTest, SaysWhenThePlayersCountryGetsItsFirstBuilding) {
    ThemeController::s_theme = "CN";
    OpenMap();
    EXPECT_EQ(Map().m_countryID, "US") << "a new building";
    EXPECT_EQ(Map().lbl_own->Text(), "China: Stage 50");
    Click(Map().btn_own);
    WaitForWorldMap();
    EXPECT_EQ(Map().m_countryID, "CN");
    EXPECT_FALSE(Map().btn_own->IsActiveAndEnabled());
    Press(Key::Escape);
    Frames(180);
    OpenMap();
    EXPECT_EQ(Map().m_countryID, "CN") << "nothing is new elsewhere";
    ThemeController::s_theme = "US";
    Click(Map().rightArrow);
    WaitForWorldMap();
    EXPECT_FALSE(Map().btn_own->IsActiveAndEnabled()) << "the United States have a building";
}

TEST_F(WorldMapTest, TheMapLeadsToTheClassicGameOfItsCountry) {
    for (const bool isOwned : {false, true}) {
        SkipTutorials();
        if (!isOwned) PlayerData::Instance().l_purchasedThemes = {"RU"};
        FillStore(1, 300);
        OpenMap();
        Click(Cell(1).btn_building);
        Click(Detail().upgradeStarBtn);
        Kesh_Popup_2::Instance->btn_ok->clicked();
        Frames(300);
        EXPECT_EQ(View(), isOwned ? "Game" : "Theme");
        if (isOwned) continue;
        Relaunch();
        Frames(60);
        ASSERT_EQ(View(), "DailySignIn");  // opens for returning players
        Press(Key::Escape);
        Settle();
    }
}

TEST_F(WorldMapTest, FromAGameAndBack) {
    SkipTutorials();
    UnlockStages(6);
    Click(Title().btn_sp);
    ASSERT_EQ(View(), "Game");
    Screens().ShowEarth(true, false, true);
    WaitForWorldMap();
    Press(Key::Escape);
    Frames(150);
    EXPECT_EQ(View(), "Game");
}

// Exceptions are the timers, which change once a second, and arriving ships.
TEST_F(WorldMapTest, IdleFramesDontAllocate) {
    FillStore(1, 300);
    UnlockStages(60);
    OpenMap();
    Frames(240);
    int busyFrames = 0;
    for (int i = 0; i < 50; ++i) {
        const long before = Allocations::Count();
        Frame::Run();
        busyFrames += Allocations::Count() != before;
    }
    EXPECT_LE(busyFrames, 4);
}

// Without a confirmed clock there is no flying reward, but the bar still grows.
TEST_F(WorldMapTest, StoresGrowWhileVisible) {
    for (const bool isClockSure : {true, false}) {
        BuildingInfo& building = Building(1);
        building.SetIsBuildLock(false);
        building.SetTweenedBuilding();
        building.lastCollectTime = TimeController::d_currentTime() - 1800 * 4 - 1790;
        if (View() == "Start") OpenMap();
        TimeController::Instance->b_isAvailable = isClockSure;
        building.lastCollectTime = TimeController::d_currentTime() - 1800 * 5 + 1;
        Frames(2);
        const float before = Cell(1).sp_barProgress->FillAmount();
        Frames(240);
        EXPECT_NEAR(before, 0.4f, 0.01f) << isClockSure;
        EXPECT_NEAR(Cell(1).sp_barProgress->FillAmount(), 0.5f, 0.01f) << isClockSure;
    }
}

TEST_F(WorldMapTest, LockedBuildingsNameTheirStageIfThereIsOne) {
    constexpr int LAST_STAGE = LevelModeProcess::LevelMaxCount;
    for (const auto& [stage, text] :
         {std::pair{LAST_STAGE, std::to_string(LAST_STAGE)}, {LAST_STAGE + 1, "Coming soon"}}) {
        Cell(3).ConfigStageText(stage);
        const bool isComing = Cell(3).lbl_comingsoon->Object().IsActiveSelf();
        EXPECT_NE(Cell(3).lbl_stage->Object().IsActiveSelf(), isComing);
        EXPECT_EQ((isComing ? Cell(3).lbl_comingsoon : Cell(3).lbl_stage)->Text(), text);
    }
}

TEST(BuildingLook, Times) {
    for (const auto& [seconds, text] : {std::pair{0, "--:--"},
                                        {59, "00:59"},
                                        {3599, "59:59"},
                                        {3600, "01:00:00"},
                                        {360000, "100:00:00"},
                                        {-1, "00:00"}}) {
        EXPECT_EQ(BuildingLook::TimeStr(seconds), text);
    }
}

}  // namespace
