/*
 * Builds a fake match with four boards and plays board effects on them on request. OnFirstFrame()
 * starts the session, adds four players and fills every board with the same tiles. Play() sends an
 * effect to the cells of the chosen seat, and Raise() calls the match events from a line of text.
 * The switches change seat, count, speed, quality and sky, and ShowState() writes them into a
 * label. Seat 0 is the player's own board; seats 1 to 3 are l_boards 0 to 2, and the player IDs
 * run from "p1" to "p4".
 */
#include "game/debug/galleries/EffectsGallery.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "game/board/TileViewController.h"
#include "game/board/TileViewController_Ghost.h"
#include "game/board/ViewController.h"
#include "game/board/effects/EffectsController.h"
#include "game/debug/galleries/EffectsPages.h"
#include "game/match/GC_Character.h"
#include "game/match/GC_Ghost.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/GC_Skill.h"
#include "game/match/GC_Survival.h"
#include "game/model/player/GameUtils.h"
#include "game/model/player/PlayerDataController.h"
#include "game/records/Skill.h"
#include "game/rules/BoardText.h"
#include "game/session/GameController.h"
#include "game/themes/UIGradientAnimation.h"
#include "game/ui/TweenValue.h"

#include <sstream>

REGISTER_COMPONENT(EffectsGallery);

namespace {

// Five rows of five levels, separated by slashes; it has to agree with BOARD_SIDE, which Play()
// uses to walk over the cells.
constexpr const char* TOWN_TEXT = "1 2 3 4 5/6 7 8 9 10/11 12 13 14 15/3 5 2 7 4/8 1 6 2 9";
constexpr int BOARD_SIDE = 5, EFFECT_COUNT = 18, MERGED_LEVEL = 6;

TileViewController& OwnBoard() { return *ViewController::Instance->tileView_self; }
std::string PlayerAt(int seat) { return fmt::format("p{}", seat + 1); }

}  // namespace

// --- life cycle

void EffectsGallery::OnCreate() {
    UIViews::OnCreate();
    m_settings.ReadStoredValues();
    GameSettings::SetInstance(&m_settings);
}

void EffectsGallery::OnFirstFrame() {
    UIViews::OnFirstFrame();
    // The order matters: the player's data is set up first, then the match view and the session,
    // and only then the players and the tiles, which are written into that session's objects.
    PlayerDataController::Instance->Init();
    PlayerData::Instance().b_showedTutorial = true;
    AddViewOnTop(UIView::Game_mp);  // skills work only in matches
    GameController::Instance->Begin();
    GameController::Instance->Play(false);
    AddPlayers();
    FillBoards();
    // Lets the coins fly to the counter of this scene.
    EffectsController::Instance->eff->coin.trans_target = m_counter;
    SetSky(i_sky);
}

void EffectsGallery::OnDestroy() {
    UIViews::OnDestroy();
    // The time scale belongs to the whole program, so a gallery left in slow motion would slow
    // down the next scene too.
    Clock::SetTimeScale(1);
    // The shared pointer would otherwise outlive m_settings.
    GameSettings::SetInstance(nullptr);
}

void EffectsGallery::AddPlayers() {
    GC::GC_Multiplayer& match = *GameController::Instance->gc_multiplayer;
    match.l_players.clear();
    for (int seat = 0; seat < 4; ++seat) {
        match.l_players.push_back(std::make_shared<PlayerState>());
        PlayerState& player = *match.l_players.back();
        player.s_uID = PlayerAt(seat);
        // i_index counts from 1 while seats count from 0, so seat 2 is "p3" with index 3.
        player.i_index = seat + 1;
        // Gives the four seats the levels 2, 1, 2 and 3.
        player.i_cLvl = seat == 0 ? 2 : seat;
    }
    match.s_selfID = PlayerAt(0);
}

// Reads the tiles into the session, takes them over into the saved progress and starts the game
// from that, so the view is built the way a continued game is. If the text can't be read, all
// boards stay as they are.
void EffectsGallery::FillBoards() {
    GameController& session = *GameController::Instance;
    std::string error;
    const bool isRead =
        BoardText::Read(TOWN_TEXT, session.gc_tileMap.self_tileMap, session.gc_tileMap.d_self_tileInstances, error);
    if (!Ensure(isRead, "gallery: {}", error)) return;
    // Must follow the reading, because the next line loads the game from this progress.
    session.gc_save.UpdateProgress();
    GameController::OnGameStart_LoadFromProgress(session.gc_save.progress);
    ViewController::Instance->RestartView();
    for (size_t i = 0; i < l_boards.size(); ++i) {
        // The first small board belongs to seat 1, so i = 0 gives "p2". The same ID is the key
        // under which the view controller finds the board.
        const std::string player = PlayerAt(static_cast<int>(i) + 1);
        FillSmall(*l_boards[i], player);
        ViewController::Instance->d_tileView_ghost[player] = l_boards[i];
    }
}

// Prepares the mirrored game of one player and then its view. The entry has to be created before
// it can be fetched, and the view is left alone if there is no entry or the text can't be read.
void EffectsGallery::FillSmall(TileViewController_Ghost& board, const std::string& player) {
    GC::GC_Ghost& mirrors = *GameController::Instance->gc_ghost;
    mirrors.CreateGhostEntry(player);
    GhostPlayer* mirror = mirrors.GetPlayer(player);
    std::string error;
    if (!mirror ||
        !Ensure(BoardText::Read(TOWN_TEXT, mirror->tileMap, mirror->d_tileInstances, error), "gallery: {}", error))
        return;
    board.FillPoolsNow();
    // InitFromPlayer() takes no argument, so the ID has to be set before it.
    board.s_playerID = player;
    board.Show(true);
    board.InitFromPlayer();
}

// --- effects

void EffectsGallery::Play(std::string name) {
    // Effects that the flights page knows are played there, on their own page; the rest go to the
    // board.
    if (m_flights && m_flights->Has(name)) {
        ShowPage(m_flights->Object().Name());
        m_flights->SetMany(b_playsMany);
        return m_flights->Play(name);
    }
    // A single effect goes to the middle cell (2, 2). With many, the loop fills whole rows from y
    // = 0: 18 effects are three rows of five and three cells of the fourth.
    int left = b_playsMany ? EFFECT_COUNT : 1;
    for (int y = 0; y < BOARD_SIDE && left > 0; ++y) {
        for (int x = 0; x < BOARD_SIDE && left > 0; ++x, --left)
            PlayAt(name, left == 1 && !b_playsMany ? 2 : x, left == 1 && !b_playsMany ? 2 : y);
    }
    // Sent once after all the merges, not once for each cell.
    if (name == "coin") TileViewController::OnAnyMerge(true);
}

// Calls the same functions the game uses, so the gallery shows the real effects. An unknown name
// throws at the first cell, before anything was played.
void EffectsGallery::PlayAt(const std::string& name, int x, int y) {
    GameController& session = *GameController::Instance;
    const std::string player = PlayerAt(i_seat);
    SceneObject* cell =
        i_seat == 0 ? OwnBoard().trans_tile(x, y) : l_boards[static_cast<size_t>(i_seat - 1)]->trans_tile(x, y);
    if (name == "coin") {
        TileViewController::OnMerge(cell, MERGED_LEVEL, false);
    } else if (name == "combine") {
        TileViewController::OnTileRemovedForSkill(cell);
    } else if (name == "stoneMinus") {
        TileViewController::OnStoneReduce(cell, 3);
    } else if (name == "stoneCombine") {
        // The stone merge is shown in Survival mode, so the mode is switched for this one call and
        // put back right after it.
        const GameMode mode = std::exchange(session.m_mode, GameMode::Survival);
        TileViewController::OnMerge(cell, MERGED_LEVEL, true);
        session.m_mode = mode;
    } else if (name == "stoneCombine2") {
        TileViewController::OnBombReduce(cell);
    } else if (name == "bomb") {
        GC::GC_Survival::OnExplodeBomb(player, i_seat, GameUtils::Tile2Int(x, y));
    } else if (name == "flaskA") {
        GC::GC_Skill::OnFlaskA(player, x, y, PlayerAt(2));
    } else if (name == "flaskB") {  // a whole row, as in the rules
        // Goes over the row itself and ignores x, so one call gives five effects.
        for (int i = 0; i < BOARD_SIDE; ++i) GC::GC_Skill::OnFlaskB(player, i, y, 0);
    } else if (name == "flaskC") {
        GC::GC_Skill::OnFlaskC(player, x, y, MoveDirection::UP);
    } else if (name == "rocket") {
        GC::GC_Skill::OnUseSkill(player, Skill::tolvaro, 1, {});
    } else if (name == "rocket_big") {
        // Seats are counted from 1 here, like i_index.
        EffectsController::Instance->PlayRocketCW(i_seat + 1);
    } else if (name == "stop") {
        EffectsController::Instance->d_debug();
    } else {
        throw std::invalid_argument(fmt::format("no effect is called '{}'", name));
    }
}

// Shows the page with this name and hides the others; an empty name hides the whole group.
// Children without a Panel aren't pages and keep their state.
void EffectsGallery::ShowPage(std::string name) {
    m_pages->SetActive(!name.empty());
    for (SceneObject* page : m_pages->Children()) {
        if (page->Get<Panel>()) page->SetActive(page->Name() == name);
    }
}

// Reads an event's name and its arguments from one line: "OnFlaskC p2 1 3 0" calls OnFlaskC for p2
// at x 1, y 3 with direction 0. The name is compared before more words are read, so a branch that
// doesn't match uses up nothing. A known name with missing or unreadable arguments ends in the
// same exception as an unknown one.
void EffectsGallery::Raise(std::string event) {
    std::istringstream words(event);
    std::string name, first, second;
    int x = 0, y = 0, number = 0;
    words >> name >> first;
    if (name == "OnExplodeBomb" && words >> x >> y) {
        GC::GC_Survival::OnExplodeBomb(first, x, y);
    } else if (name == "OnFlaskA" && words >> x >> y >> second) {
        GC::GC_Skill::OnFlaskA(first, x, y, second);
    } else if (name == "OnFlaskB" && words >> x >> y >> number) {
        GC::GC_Skill::OnFlaskB(first, x, y, number);
    } else if (name == "OnFlaskC" && words >> x >> y >> number) {
        GC::GC_Skill::OnFlaskC(first, x, y, static_cast<MoveDirection>(number));
    } else if (name == "OnBeginSkill" && words >> second) {
        GC::GC_Character::OnBeginSkill(first, second);
    } else if ((name == "OnUseSkill" || name == "OnReceiveSkill") && words >> second >> number) {
        std::vector<int> seats;
        // Takes the remaining numbers as seats and stops at the end or at the first word that
        // isn't a number; no numbers give an empty list.
        for (int seat = 0; words >> seat;) seats.push_back(seat);
        (name == "OnUseSkill" ? GC::GC_Skill::OnUseSkill : GC::GC_Skill::OnReceiveSkill)(first, second, number, seats);
    } else {
        throw std::invalid_argument(fmt::format("can't raise '{}'", event));
    }
}

// --- switches

void EffectsGallery::NextSeat() {
    // Goes 0, 1, 2, 3 and back to 0. PlayAt() uses seat - 1 as an index, so l_boards needs three
    // entries.
    i_seat = (i_seat + 1) % 4;
    ShowState();
}

void EffectsGallery::ToggleMany() {
    b_playsMany = !b_playsMany;
    ShowState();
}

void EffectsGallery::ToggleSpeed() {
    b_slow = !b_slow;
    Clock::SetTimeScale(b_slow ? 0.25f : 1);
    ShowState();
}

void EffectsGallery::ToggleQuality() {
    PlayerData& player = PlayerData::Instance();
    player.SetQuality(!player.b_quality());
    ShowState();
}

// Holds the sky at one moment. The tween must be off, or it would move the index on again.
void EffectsGallery::SetSky(int moment) {
    i_sky = moment;
    UIGradientAnimation& sky = *OwnBoard().lights.sky;
    sky.SetIndex(static_cast<float>(moment));
    if (sky.twn) sky.twn->SetEnabled(false);  // stops the time of day
    ShowState();
}

void EffectsGallery::ShowState() {
    // The label is optional, so the switches also work in a scene without one.
    if (!lb_state) return;
    // The "18" is written out here, so it has to change together with EFFECT_COUNT.
    lb_state->SetText(fmt::format("board {} · {} · speed {} · quality {} · sky {}", i_seat + 1,
                                  b_playsMany ? "18 at once" : "once", b_slow ? "¼" : "1",
                                  PlayerData::Instance().b_quality() ? "high" : "low", i_sky));
}

void EffectsGallery::Bind(Binder& binder) {
    UIViews::Bind(binder);
    binder.Field("boards", l_boards);
    binder.Field("counter", m_counter);
    FIELD(lb_state);
    binder.Field("pages", m_pages);
    binder.Field("flights", m_flights);
    binder.Method("ShowPage", this, &EffectsGallery::ShowPage);
    binder.Method("Play", this, &EffectsGallery::Play);
    binder.Method("Raise", this, &EffectsGallery::Raise);
    binder.Method("NextSeat", this, &EffectsGallery::NextSeat);
    binder.Method("ToggleMany", this, &EffectsGallery::ToggleMany);
    binder.Method("ToggleSpeed", this, &EffectsGallery::ToggleSpeed);
    binder.Method("ToggleQuality", this, &EffectsGallery::ToggleQuality);
    binder.Method("NextSky", this, &EffectsGallery::NextSky);
    binder.Method("SetSky", this, &EffectsGallery::SetSky);
}
