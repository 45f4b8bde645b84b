#include "engine/data/Json.h"
#include "engine/data/Settings.h"
#include "engine/data/Texts.h"
#include "engine/net/Http.h"
#include "engine/widgets/Label.h"
#include "game/match/rooms/ConnectionTester.h"
#include "game/match/rooms/NetRoomHandler.h"
#include "game/model/ads/AdMediationController.h"
#include "game/model/player/GameUtils.h"
#include "game/model/shell/PlatformSettings.h"
#include "game/model/sound/AudioController.h"
#include "game/model/themes/ThemeController.h"
#include "game/screens/PopupComponent.h"
#include "game/screens/TopBarBaseController.h"
#include "game/screens/matches/MPComponent_Join.h"
#include "game/screens/matches/MPComponent_Lobby.h"
#include "game/screens/matches/MPComponent_Result.h"
#include "game/screens/matches/MPComponent_Result_Char.h"
#include "game/screens/matches/MPComponent_Result_Lvl.h"
#include "game/screens/matches/MPComponent_Result_Place.h"
#include "game/screens/matches/MPComponent_Top.h"
#include "game/screens/matches/MatchPlaza.h"
#include "game/screens/root/PopupManager.h"
#include "game/themes/EnvironmentController_Base.h"
#include "tests/game/screens/matches/MultiplayerFixture.h"
#include "tests/support/Allocations.h"
#include "tests/support/AnyPurpose.h"
#include "tests/support/LoopbackServer.h"

namespace {

class Road : public MultiplayerFixture {};

std::string Ids(const GC::GC_Multiplayer& match) {
    std::string ids;
    for (int seat = 1; seat <= 4; ++seat) ids += (match.HasPlayerByIndex(seat) ? match.GetID(seat) : "-") + " ";
    return ids;
}

std::string Music() { return AudioController::GetInstance()->audioSource_music->Clip()->Name(); }

}  // namespace

TEST_F(Road, TheLessonComesBeforeTheFirstMatch) {
    PlayerData::Instance().b_showedTutorial = false;
    OpenMultiplayer();
    GoToRoom(MPType::Public);
    ASSERT_TRUE(Session().IsTutorialRunning());
    EXPECT_EQ(Music(), "theme_us");
    Session().Move(MoveDirection::UP);
    Frames(60);
    Session().Move(MoveDirection::RIGHT);
    int titleFrames = 0;
    for (int i = 0; i < 60 * 6; ++i) {  // the rule is read
        Frames(1);
        titleFrames += Title().isShowing();
    }
    EXPECT_EQ(titleFrames, 0);
    ASSERT_TRUE(WaitForView("MP_Lobby"));
    EXPECT_EQ(Music(), "menu");
    EXPECT_TRUE(WaitUntil([] { return Match().b_started; }));
}

TEST_F(Road, WithoutAConnectionTheLessonLeadsToTheTitle) {
    PlayerData::Instance().b_showedTutorial = false;
    OpenMultiplayer();
    GoToRoom(MPType::Public);
    Http::SetReachability(Reachability::None);
    ConnectionTester::Instance->TestAgain();
    Session().Move(MoveDirection::UP);
    Frames(60);
    Session().Move(MoveDirection::RIGHT);
    ASSERT_TRUE(WaitForView("Popup"));
    Frames(60);
    PressEnter();
    EXPECT_TRUE(WaitForView("Start"));
}

TEST_F(Road, TheServerMayStartAfterTheGame) {
    const ConnectionTester& connection = *ConnectionTester::Instance;
    Settings::Set("server.address", "http://127.0.0.1:1");  // nothing listens there
    ConnectionTester::Instance->TestAgain();
    ASSERT_TRUE(WaitUntil([&connection] { return connection.b_testedConnection; }));
    Title().btn_mp->clicked();
    Title().btn_mp->clicked();  // a second touch in the same frame
    ASSERT_TRUE(WaitForView("Popup"));
    PressEnterLater();
    ASSERT_TRUE(WaitForView("Start"));
    Settings::Set("server.address", m_server->Address());
    OpenMultiplayer();
}

// The classic game that waits behind it all is the same, tile by tile.
TEST_F(Road, LeadsFromTheTitleThroughMatchesAndBack) {
    Click(Title().btn_sp);
    ASSERT_EQ(View(), "Game");
    Session().ForceSave();
    const std::string board = Session().gc_tileMap.self_tileMap.ToIDs();
    Screens().Game_Home();
    Settle();
    const GameController* classic = &Session();

    OpenMultiplayer();
    EXPECT_NE(&Session(), classic);
    for (int round = 0; round < 3; ++round) {
        GoToRoom(MPType::Public);
        ASSERT_EQ(View(), "MP_Lobby");
        ASSERT_TRUE(WaitUntil([] { return Match().b_started; }));
        EXPECT_TRUE(Ids(Match()).ends_with("ai_0 ai_1 ai_2 ")) << Ids(Match());
        if (round == 1) m_server->Kill();  // without other humans the match continues

        const int energy = PlayerData::Instance().GetCharData("c1")->i_energyLeft;
        Frames(60);
        Menus().Surv_Forfeit();
        Settle();
        EXPECT_EQ(PopupComponent::Instance->lbl_msg->Text(), Texts::Get("mp_leave"));  // mentions the lost heart
        PressEnter();
        Settle();
        Match().SendFinish(Match().s_selfID, false);
        ASSERT_TRUE(WaitForView("MP_Result_Place"));
        EXPECT_EQ(PlayerData::Instance().GetCharData("c1")->i_energyLeft, energy - 1);
        Frames(90);
        PressEnter();
        ASSERT_TRUE(WaitForView("MP_Result"));
        Frames(300);
        PressEnter();
        ASSERT_TRUE(WaitForView("MP_Result_Char")) << "no new level";
        Frames(300);
        if (round == 1) break;  // a rematch needs the server
        Menus().ResultChar_Replay();
        Settle();
    }
    Menus().ResultChar_Home();
    ASSERT_TRUE(WaitUntil([] { return !ThemeController::b_mp; }));
    Settle();
    EXPECT_EQ(View(), "Start");
    EXPECT_EQ(&Session(), classic);
    EXPECT_FALSE(NetConnection::Instance && NetConnection::Instance->b_joinedRoom());
    EXPECT_EQ(Session().gc_save.b_hasSave(), true);
    Session().Play(false);
    Settle();
    EXPECT_EQ(Session().gc_tileMap.self_tileMap.ToIDs(), board);
}

TEST_F(Road, TheRankingFillsWhileTheOthersFinish) {
    OpenMultiplayer();
    GoToRoom(MPType::Public);
    ASSERT_TRUE(WaitUntil([] { return Match().b_started; }));
    Frames(60);
    Match().SendFinish(Match().s_selfID, false);
    ASSERT_TRUE(WaitForView("MP_Result_Place"));
    Frames(90);
    PressEnter();
    ASSERT_TRUE(WaitForView("MP_Result"));
    const auto places = [] {
        Frames(60);
        std::string shown;
        for (const auto& row : Menus().comp_result->l_display)
            shown += row->Object().IsActiveSelf() ? row->lbl_place->Text() : "- ";
        return shown;
    };
    EXPECT_EQ(places(), "- - - 4. ");
    EXPECT_FALSE(MatchPlaza::Instance->podium->Object().IsActiveSelf());
    Match().SendFinish("ai_0", false);
    EXPECT_EQ(places(), "- - 3. 4. ");
    Match().SendFinish("ai_1", false);  // the last one wins
    EXPECT_EQ(places(), "1. 2. 3. 4. ");
    EXPECT_TRUE(MatchPlaza::Instance->podium->Object().IsActiveSelf());
}

TEST_F(Road, FireworksFormNoBeat) {
    OpenMultiplayer();
    int bangs = 0;
    AudioController::OnSFX.Add(MatchPlaza::Instance.Get(), [&bangs](std::shared_ptr<const SoundClip> clip) {
        bangs += clip->Name().starts_with("firework");
    });
    MatchPlaza::Instance->go_fireworks->SetActive(true);
    std::vector<int> pauses;  // in frames
    for (int frame = 0, last = 0; frame < 60 * 8; ++frame) {
        const int before = bangs;
        Frames(1);
        if (bangs == before) continue;
        if (before > 0) pauses.push_back(frame - last);
        last = frame;
    }
    AudioController::OnSFX.Remove(MatchPlaza::Instance.Get());
    EXPECT_GE(pauses.size(), 6u);
    for (size_t i = 1; i < pauses.size(); ++i) EXPECT_GT(std::abs(pauses[i] - pauses[i - 1]), 5) << "pause " << i;
}

TEST_F(Road, VotesStandBesideTheirPlayersAndTheOwnRowHasABorder) {
    OpenMultiplayer();
    GC::GC_Multiplayer& match = Match();
    match.s_selfID = "u3";
    for (const int seat : {1, 2, 3, 4}) {
        PlayerState player;
        player.s_uID = fmt::format("u{}", seat);
        player.b_finished = true;
        match.AddPlayer(player, seat);
        match.GetPlayerByIndex(seat)->i_place = 5 - seat;
    }
    match.GetPlayerByIndex(4)->b_votedRestart = match.GetPlayerByIndex(2)->b_votedRestartNo = match.b_finished = true;
    ResultData data;
    match.UpdateResultDataPlaces(data);
    MPComponent_Result& ranking = *Menus().comp_result;
    ranking.Init(MPType::Join, data);
    UIController::Instance->AddViewOnTop(UIView::MP_Result);
    ASSERT_TRUE(WaitUntil([&] { return ranking.go_private->IsActiveInHierarchy(); }));
    Frames(1);
    std::string seen;
    for (size_t row = 0; row < 4; ++row) {
        seen += ranking.l_vote[row]->SpriteName().substr(std::string("icon_rematch").size());
        if (ranking.l_display[row]->go_own->IsActiveSelf()) seen += "*";
    }
    EXPECT_EQ(seen, "_yes_wait*_no_wait");
}

TEST_F(Road, PrivateRoomsShowTheirNumberAndStartWhenTheHostDoes) {
    OpenMultiplayer();
    PlayerData::Instance().GetCharData("c1")->i_energyLeft = 0;  // private matches need no energy
    GoToRoom(MPType::Host);
    MPComponent_Lobby& lobby = *Menus().comp_lobby;
    ASSERT_TRUE(WaitUntil([&] { return lobby.go_room_no->IsActiveSelf(); }));
    EXPECT_EQ(lobby.lbl_room_no->Text(), "Room " + NetConnection::s_cachedRoomID);
    ASSERT_TRUE(WaitUntil([] { return Match().l_players.size() == 1; }));
    Frames(400);
    EXPECT_EQ(Match().l_players.size(), 1u);
    lobby.btn_start->clicked();
    ASSERT_TRUE(WaitUntil([] { return Match().b_started; }));
    EXPECT_FALSE(NetConnection::Instance->IsOpen());
    Menus().Surv_Forfeit();
    Settle();
    Press(Key::Escape);  // confirms the question
    ASSERT_TRUE(WaitUntil([] { return !ThemeController::b_mp; }));
    EXPECT_FALSE(NetConnection::Instance && NetConnection::Instance->b_joinedRoom());
}

// The title's scene is loaded meanwhile.
TEST_F(Road, RepeatedBackFromMatchesStaysOnTheTitle) {
    constexpr int FRAMES_BETWEEN_PRESSES = 15;
    OpenMultiplayer();
    for (int i = 0; i < 20; ++i) {
        Press(Key::Escape);
        Frames(FRAMES_BETWEEN_PRESSES);
    }
    EXPECT_EQ(View(), "Start");
}

// Whoever knows a room's number can send anything, and leave at any time.
TEST_F(Road, VisitorsNeitherTakeTheHostsSeatNorStopHerMatch) {
    OpenMultiplayer();
    GoToRoom(MPType::Host);
    ASSERT_TRUE(WaitUntil([] { return Match().l_players.size() == 1; }));
    RoomClient visitor({});
    const std::string version = PlatformSettings::GetCurrentPlatformInfo()->mpVersion;
    visitor.Connect(ANY_PURPOSE, version, [this](const auto& found) { found(m_server->Rooms()); });
    ASSERT_TRUE(WaitUntil([&] { return visitor.IsReady(); }));
    visitor.Join(NetConnection::s_cachedRoomID);
    ASSERT_TRUE(WaitUntil([&] { return visitor.IsInRoom(); }));
    for (const int seat : {2, 0, 1}) {
        PlayerState record;
        record.s_uID = visitor.UserID();
        record.s_name = fmt::format("Seat {}", seat);
        record.s_cID = "c1";
        record.i_index = seat;
        visitor.Set(record.s_uID, Json::Write(record));
        const auto isRead = [&] {
            const PlayerState* player = Match().GetPlayerByID(record.s_uID);
            return player && player->s_name == record.s_name;
        };
        ASSERT_TRUE(WaitUntil(isRead)) << seat;
        EXPECT_EQ(Match().i_selfIndex(), 1);
        EXPECT_EQ(Match().GetPlayerByID(record.s_uID)->i_index, 2);
    }
    Menus().comp_lobby->btn_start->clicked();
    ASSERT_TRUE(WaitUntil([] { return Match().l_players.size() == 4; }));
    visitor.Leave();
    EXPECT_TRUE(WaitUntil([] { return Match().b_started; }));
}

// Earlier servers know it only from the host, and earlier games from these servers.
TEST_F(Road, HostsTellWhomAComputerReplacesInARematch) {
    OpenMultiplayer();
    GoToRoom(MPType::Host);
    ASSERT_TRUE(WaitUntil([] { return Match().l_players.size() == 1; }));
    Menus().comp_lobby->btn_start->clicked();
    ASSERT_TRUE(WaitUntil([] { return Match().b_started; }));
    PlayerState& absent = *Match().GetPlayerByIndex(2);
    absent.b_disconnected = true;
    NetRoomHandler::Instance->RestartAsHost(NetConnection::ServerTime());
    const std::string told = NetConnection::Instance->GetProperty(absent.s_uID, "");
    EXPECT_NE(told.find(R"("s_name":"AI 0")"), std::string::npos) << told;
}

TEST_F(Road, FailuresReturnToThePreviousScreen) {
    OpenMultiplayer();
    GoToRoom(MPType::Join);
    ASSERT_EQ(View(), "MP_Join");
    for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) Input::HandleTouch(0, phase, {});
    Frames(2);
    Input::Type("Room 12345, come! ");  // pasted from a chat, after a tap beside the field
    PressEnter();
    Settle();
    ASSERT_TRUE(WaitForView("Popup"));
    PressEnter();
    Settle();
    EXPECT_EQ(View(), "MP_Join");  // to correct the number
    for (const char* typed : {"5", "4321"}) {
        Input::Type(typed);
        Frames(1);
    }
    EXPECT_EQ(Menus().comp_join->input_pw->Text(), "54321") << "further digits begin a new number";
    Press(Key::Escape);
    Settle();
    EXPECT_EQ(View(), "MP_Skin");

    PlayerData::Instance().GetCharData("c1")->i_energyLeft = 0;
    Menus().lastSelectedMPType = MPType::Public;
    Menus().Skin_ToLobby("s1_1");
    Settle();
    EXPECT_EQ(View(), "Popup");  // "no_energy"
    EXPECT_FALSE(NetConnectionTester::Instance->connectionParam);
}

// The screen behind the question says so only when the player has chosen to reconnect.
TEST_F(Road, TheOthersArentLookedForBeforeThePlayerWantsToReconnect) {
    const auto isLooking = [] {
        return Scenes::FindAnyObject("Interface/Screens/Logging_In/Root/Body/Text")->IsActiveInHierarchy();
    };
    constexpr int LONGER_THAN_USUAL = 60 * 4;
    OpenMultiplayer();
    Menus().Game_Lost_Connection();
    Settle();
    ASSERT_EQ(View(), "Popup");
    Frames(LONGER_THAN_USUAL);
    EXPECT_FALSE(isLooking());
    Screens().Back();
    Settle();
    ASSERT_EQ(View(), "Logging_In");
    Frames(LONGER_THAN_USUAL);
    EXPECT_TRUE(isLooking());
}

// The field doesn't show whether it has the focus. So it takes digits at any time, unless a question lies above it.
TEST_F(Road, ARoomsNumberCanBeTypedWheneverItsDialogIsOnTop) {
    OpenMultiplayer();
    GoToRoom(MPType::Join);
    ASSERT_EQ(View(), "MP_Join");
    const auto typed = [] { return Menus().comp_join->input_pw->Text(); };
    const auto type = [](const char* digits) {
        Input::Type(digits);
        Frames(1);
    };
    type("1");
    for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {  // beside the field
        Input::HandleTouch(0, phase, {});
        Frames(1);
    }
    type("2");
    EXPECT_EQ(typed(), "12");
    for (int presses = 0; presses < 2; ++presses) type("\n");
    type("345");
    EXPECT_EQ(typed(), "12345");

    PopupManager::Instance->NewPopup("A question", {});
    ASSERT_TRUE(WaitForView("Popup"));
    Frames(60);
    type("\b");
    PressEnter();
    Settle();
    EXPECT_EQ(View(), "MP_Join") << "Enter has answered the question, and entered no room";
    EXPECT_EQ(typed(), "12345");
    type("\b");
    EXPECT_EQ(typed(), "1234");
}

TEST_F(Road, LateErrorsOfTheServerDontInterruptAClassicGame) {
    OpenMultiplayer();
    const Ref<UIController_MP> menus = &Menus();
    menus->Result_Home();
    ASSERT_TRUE(WaitUntil([] { return !ThemeController::b_mp; }));
    Settle();
    Click(Title().btn_sp);
    ASSERT_EQ(View(), "Game");
    menus->Popup_Error(1, "late");
    Settle();
    EXPECT_EQ(View(), "Game");
}

TEST_F(Road, TheLocalPlayerIsShownFirst) {
    OpenMultiplayer();
    GC::GC_Multiplayer& match = Match();
    match.s_selfID = "u3";
    for (const int seat : {1, 2, 3, 4}) {
        PlayerState player;
        player.s_uID = fmt::format("u{}", seat);
        player.s_name = seat == 3 ? "[FF0000]Bob\n" : player.s_uID;
        player.s_cID = "c1";
        match.AddPlayer(player, seat);
    }
    MPComponent_Lobby& lobby = *Menus().comp_lobby;
    lobby.Init(MPType::Public, "c1", "s1_1", "");
    std::string names;
    for (const auto& display : lobby.l_display) names += display->lbl_name->Text() + " ";
    EXPECT_EQ(names, "[FF0000]Bob u4 u1 u2 ");
    EXPECT_FALSE(lobby.l_display[0]->lbl_name->Style().b_hasMarkup);
    EXPECT_FALSE(lobby.go_room_no->IsActiveSelf());
}

// The lobby may stay open for minutes while friends are expected.
TEST_F(Road, IdleLobbyDoesntAllocate) {
    OpenMultiplayer();
    GC::GC_Multiplayer& match = Match();
    match.s_selfID = "u1";
    for (const int seat : {1, 2}) {
        PlayerState player;
        player.s_uID = fmt::format("u{}", seat);
        player.s_cID = "c1";
        match.AddPlayer(player, seat);
    }
    Menus().comp_lobby->Init(MPType::Join, "c1", "s1_1", "12345");
    Screens().AddViewOnTop(UIView::MP_Lobby, true, false);
    Settle();
    Frames(300);
    int busyFrames = 0;  // a ship may arrive on the globe in the background
    for (int i = 0; i < 60; ++i) {
        const long before = Allocations::Count();
        Frames(1);
        busyFrames += Allocations::Count() != before;
    }
    EXPECT_LE(busyFrames, 3);
}

TEST_F(Road, TheShopHidesTheCountersOfMatchesBehindItsOwn) {
    OpenMultiplayer();
    const SceneObject* shop = TopBarBaseController::Instance->parent_Topbar.Get();
    const SceneObject* match = MPComponent_Top::Instance->Object().Find("Root/Body/Strip");
    ASSERT_TRUE(shop && match);
    const auto expectShop = [&](bool isOpen) {
        Settle();
        EXPECT_EQ(shop->IsActiveInHierarchy(), isOpen) << View();
        EXPECT_EQ(match->IsActiveInHierarchy(), !isOpen) << View();
    };
    expectShop(false);
    Screens().AddViewOnTop(UIView::IAP);
    expectShop(true);
    PopupManager::Instance->NewPopup("?", TextAlign::Left);
    expectShop(true);
    Screens().Back();
    Settle();
    Screens().Back();
    expectShop(false);
}

TEST_F(Road, ANameIsSentOnceAndOnlyIfItFits) {
    OpenMultiplayer();
    const std::string longest(24, 'W');
    const std::pair<std::string, bool> cases[] = {{longest, true}, {longest + "W", false}, {"", false}};
    for (const auto& [name, fits] : cases) {
        Menus().Main_ChangeName(name, true);
        Settle();
        EXPECT_EQ(View(), fits ? "MP_Main" : "Popup") << name;
        EXPECT_EQ(PlayerData::Instance().s_name, longest);
        if (!fits) Screens().Back();
        Settle();
    }
    Menus().comp_main->input_name->SetText("An");
    Tap(*Menus().comp_main->btn_name);
    Press(Key::Left);  // moves the cursor, and selects no button for Enter
    PressEnter();
    Settle();
    EXPECT_EQ(View(), "MP_Main");
    EventRecorder::Clear();
    Menus().comp_main->input_name->SetText("Ann");
    Menus().comp_main->btn_public->clicked();
    Settle();
    EXPECT_EQ(PlayerData::Instance().s_name, "Ann");
    EXPECT_EQ(CountReports("mp_clicked_change_name"), 1u);
}

TEST_F(Road, EvenTheNameOfNamelessPlayersCanBeChosen) {
    OpenMultiplayer();
    Menus().Main_ChangeName("Player", true);
    Relaunch();
    EXPECT_EQ(PlayerData::Instance().s_name, "Player");
}

// The server has several seconds to answer. Meanwhile the player may have entered the next room.
TEST_F(Road, AnUnansweredResultIsReportedOnlyWhileItIsShown) {
    OpenMultiplayer();
    ClientServerController& account = *ClientServerController::Instance;
    for (const bool playsOn : {true, false}) {
        SCOPED_TRACE(playsOn);
        GoToRoom(MPType::Public);
        ASSERT_TRUE(WaitUntil([] { return Match().b_started; }));
        auto silent = std::make_unique<LoopbackServer>([](const std::string&) { return LoopbackServer::NO_RESPONSE; });
        Settings::Set("server.address", silent->Address(""));
        account.b_dryRun = false;
        Match().SendFinish(Match().s_selfID, false);
        ASSERT_TRUE(WaitForView("MP_Result_Place"));
        bool hasFailed = false;  // together with the result
        account.GiveUpBattle("another", "c1", {}, [&hasFailed](int, const std::string&) { hasFailed = true; });
        if (playsOn) Menus().ResultChar_Replay();
        Settle();
        silent.reset();
        ASSERT_TRUE(WaitUntil([&] {
            Http::RunCallbacks();
            return hasFailed;
        }));
        Settle();
        EXPECT_EQ(View(), playsOn ? "MP_Char" : "Popup");
        account.b_dryRun = true;
        Settings::Set("server.address", m_server->Address());
    }
}

TEST_F(Road, CountersContinueFromTheShownValue) {
    PlayerData::Instance().i_mpCoins = 1200;
    OpenMultiplayer();
    const Label& coins = *MPComponent_Top::Instance->lbl_mpCoin;
    EXPECT_EQ(coins.Text(), "1,200");
    PlayerData::Instance().i_mpCoins = 1201;
    for (int i = 0; i < 120; ++i) {
        Frames(1);
        ASSERT_TRUE(coins.Text() == "1,200" || coins.Text() == "1,201") << coins.Text();
    }
    EXPECT_EQ(coins.Text(), "1,201");
}

TEST_F(Road, OnlyANewLevelIsCelebrated) {
    OpenMultiplayer();
    MPComponent_Result_Lvl& screen = *Menus().comp_result_lvl;
    for (const int level : {10, 9}) {
        ResultData data;
        data.i_orgLvl = 9;
        data.i_curLvl = level;
        data.f_curExp = 1;
        screen.Init(data);
        Screens().AddViewOnTop(UIView::MP_Result_Lvl, HIDE_PREVIOUS);
        Settle();
        Frames(180);
        EXPECT_EQ(screen.lbl_lvl->Text(), std::to_string(level));
        EXPECT_EQ(screen.go_new_lvl->IsActiveInHierarchy(), level > data.i_orgLvl);
        Screens().RemoveViewOnTop();
        Settle();
    }
}

// The first win of a day: 500 points, 50 more for the level and 100 more for the first win.
TEST_F(Road, GainsAreCountedAndDoubledOnce) {
    OpenMultiplayer();
    ResultData data;
    data.i_selfPlace = 1;
    data.s_cID = "c1";
    data.s_sID = "s1_1";
    data.i_orgCharLvl = data.i_curCharLvl = 1;
    data.f_charExp_gain_org = 500;
    data.f_charExp_gain_mul = 50;
    data.f_charExp_gain_fw = 100;
    data.f_charExp_gain_ad = 650;
    data.i_coin_gain_ad = 1250;
    MPComponent_Result_Char& screen = *Menus().comp_result_char;
    screen.Init(data);
    Screens().AddViewOnTop(UIView::MP_Result_Char, HIDE_PREVIOUS);
    Settle();
    Press(Key::Escape);  // ignored while the numbers are counting
    EXPECT_EQ(View(), "MP_Result_Char");
    screen.FinishMotion();
    EXPECT_EQ(screen.lbl_part_org->Text() + screen.lbl_part_mul->Text() + screen.lbl_part_fw->Text(), "+500+50+100");
    EXPECT_EQ(screen.lbl_exp_gain->Text() + screen.lbl_coin_gain->Text(), "+650+1,250");
    EXPECT_NEAR(screen.sld_exp_gain_base->Value(), 0.385f, 0.001f);
    EXPECT_NEAR(screen.sld_exp_gain_mul->Value(), 0.423f, 0.001f);
    EXPECT_FLOAT_EQ(screen.sld_exp_gain_fw->Value(), 0.5f);

    Menus().lastResultData = data;
    screen.WatchedAds(data);
    Frames(120);
    EXPECT_EQ(screen.lbl_coin_gain->Text(), "+2,500");
    EXPECT_FALSE(screen.go_ad->IsActiveSelf());
    screen.btn_ad->a_callback();
    Frames(120);
    EXPECT_EQ(screen.lbl_coin_gain->Text(), "+2,500");
}

// Declining the video takes no tap, and hasty presses of it double the reward once.
TEST_F(Road, OffersTheVideoBesideTheNextMatch) {
    OpenMultiplayer();
    AdMediationController::Instance->b_hasVideo = true;
    Settings::Set("advertising.rewarded", "clips");
    ResultData data;
    data.s_cID = "c1";
    data.s_sID = "s1_1";
    data.i_orgCharLvl = data.i_curCharLvl = 1;
    data.i_coin_gain_ad = 700;
    MPComponent_Result_Char& screen = *Menus().comp_result_char;
    Menus().lastResultData = data;
    screen.Init(data);
    Screens().AddViewOnTop(UIView::MP_Result_Char, HIDE_PREVIOUS);
    Settle();
    screen.FinishMotion();
    Frames(60);
    EXPECT_TRUE(screen.btn_replay->IsActiveAndEnabled());
    ASSERT_TRUE(screen.btn_ad->IsActiveAndEnabled());
    const int coins = PlayerData::Instance().i_mpCoins;
    AdMediationController::Instance->b_isBrokenOff = true;
    screen.btn_ad->a_callback();
    Frames(5);
    EXPECT_EQ(PlayerData::Instance().i_mpCoins, coins);
    AdMediationController::Instance->b_isBrokenOff = false;
    for (int press = 0; press < 4; ++press) {
        screen.btn_ad->a_callback();
        screen.btn_ad->a_callback();
        Frames(20);
    }
    EXPECT_EQ(PlayerData::Instance().i_mpCoins, coins + 700);
    EXPECT_FALSE(screen.go_ad->IsActiveSelf());
    Click(screen.btn_replay);
    EXPECT_EQ(View(), "MP_Char");
    Settings::Set("advertising.rewarded", "");
}

TEST_F(Road, RestoresTheClassicBoardAfterwards) {
    OpenMultiplayer();
    Screens().Back();
    Settle();
    ASSERT_EQ(View(), "Start");
    StartGame();
    Frames(60);
    const SceneObject& sky = *EnvironmentController_Base::Instance->BaseEnvBg;
    size_t plates = 0;
    for (const SceneObject* part : sky.Parent()->Children()) plates += part->Name() == sky.Name();
    EXPECT_EQ(plates, 1u) << "a second sky would cover the landscape permanently";
    EXPECT_FALSE(sky.IsActiveSelf());
}
