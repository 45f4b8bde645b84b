// Plays the real game, kills it at random moments, restarts it and compares the saved progress. At most half a minute
// may be lost, and a player never has to start over.
//
//   build/development/nothing_lost [ROUNDS] [SEED] [FOLDER]     FOLDER: for example on a very small disk
//
// Each round is of another kind: kills (while playing, saving, buying, using tools, turning wheels, opening packs and
// presents, continuing, watching videos, unlocking characters and winning matches), failed writes, files that belong to
// another user, and a flipped bit in a saved file. By default, there is one round of each.

#include "game/records/UFOReward.h"
#include "tests/support/BusyThreads.h"
#include "tests/trial/GameProcess.h"

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <random>

#include <unistd.h>

namespace {

namespace fs = std::filesystem;

// With 30 s allowed and 2 s of tolerance, progress made 33 s before the newest known moment must
// be on the disk, and progress from 31 s before it may be missing.
constexpr double MAX_SECONDS_LOST = 30, TOLERANCE = 2;  // a move lasts up to 1.5 s
constexpr const char* PLAYER_PATH = "Data.PlayerDataController.data.";
constexpr const char* GAME_PATH = "SP/ThemeScreens/Screens/Game";
constexpr const char* SCREENS_PATH = "SP/ThemeScreens/Screens";
constexpr const char* SETTINGS_FILE = "settings.json";

// A moment of play. Compare checks the time, the gems and that a game is running; the score is
// only printed, since a new game may begin between two moves.
struct Progress {
    double d_playedSeconds = 0;  // seconds of play in the player's record; never decreases
    int i_gems = 0;
    bool b_isGameRunning = false;
    int i_score = 0;
};

// The rounds share one data folder and one list of known moments. So each round has to leave files
// that the next process can open, with a game in progress, or Compare fails.
class Trial {
public:
    Trial(fs::path folder, unsigned seed) : m_folder(std::move(folder)), m_dice(seed) {
        std::ofstream(m_folder / SETTINGS_FILE)
            << nlohmann::json{{"server", {{"folder", (m_folder / "server").string()}}}};
    }

    // 0 rounds: one of each kind.
    void Run(int rounds) {
        struct Kind {
            const char* s_name;
            void (Trial::*m_play)();
        };
        // Rounds go through this list in order and start over at its end: of 16 rounds, the last
        // two are a kill while playing and one while writing again.
        static constexpr Kind KINDS[]{{"killed while playing", &Trial::PlayAndKill},
                                      {"killed while writing", &Trial::WriteAndKill},
                                      {"killed while buying", &Trial::BuyAndKill},
                                      {"killed at a tool", &Trial::UseToolAndKill},
                                      {"killed at a wheel", &Trial::TurnWheelAndKill},
                                      {"a disk that refuses", &Trial::PlayOnAFullDisk},
                                      {"killed at a pack", &Trial::BuyPackAndKill},
                                      {"killed at a gift", &Trial::WinStageAndKill},
                                      {"killed at a continue", &Trial::ContinueAndKill},
                                      {"killed at a video", &Trial::WatchAndKill},
                                      {"killed at a character", &Trial::BuyCharacterAndKill},
                                      {"killed after a match", &Trial::WinMatchAndKill},
                                      {"files of another user", &Trial::LosePermission},
                                      {"a changed bit", &Trial::FlipBit}};
        const size_t count = rounds > 0 ? static_cast<size_t>(rounds) : std::size(KINDS);
        // Has to come first: it records the first moments, and Compare and PlayOnAFullDisk read
        // the front or back of that list, which must not be empty.
        Begin();
        for (size_t round = 0; round < count; ++round) {
            const Kind& kind = KINDS[round % std::size(KINDS)];
            (this->*kind.m_play)();
            Compare(kind.s_name);
        }
    }

private:
    // Both bounds are possible results. A seed repeats the choices, but not the exact point at
    // which a kill hits the game.
    int RandomInt(int lowest, int highest) { return std::uniform_int_distribution(lowest, highest)(m_dice); }

    GameProcess Start(size_t mostBytes = 0) {
        GameProcess game({.m_dataFolder = m_folder, .d_now = d_now, .i_maxFileBytes = mostBytes});
        game.Ask("frames 60");
        return game;
    }
    // A new game: the previous one may be stuck, or may have used its continue.
    static void BeginGame(GameProcess& game) {
        game.Ask("call SP/Session.GameController.Reset true");
        game.Ask("frames 60");
        game.Ask("call SP/Session.GameController.Play false");
        game.Ask("seconds 1");
    }
    // Begins a game with this board and gives the player `count` of a good.
    void BeginGameWith(GameProcess& game, const char* good, int count, const char* board) const {
        BeginGame(game);
        game.Ask(fmt::format("set {}{} {}", PLAYER_PATH, good, count));
        game.Ask(fmt::format("board {}", board));
    }
    // Videos are available, and the game may start its own server.
    GameProcess StartWithNetwork() {
        GameProcess game({.m_dataFolder = m_folder, .d_now = d_now, .b_isOffline = false});
        game.Ask("frames 60");
        return game;
    }

    // Creates a player who has finished the tutorial and is in the middle of a game.
    void Begin() {
        GameProcess game = Start();
        for (const char* field : {"b_showedTutorial true", "SelectedDefaultMap true", "b_pendingTheme false"}) {
            game.Ask(fmt::format("set {}{}", PLAYER_PATH, field));
        }
        game.Ask("call SP/Session.GameController.Play false");
        Play(game, 3);
        if (!game.QuitCleanly()) throw std::runtime_error("the game didn't exit cleanly");
    }

    static Progress ReadProgress(GameProcess& game) {
        const nlohmann::json board = game.Ask("board");
        return {.d_playedSeconds = game.Get(fmt::format("{}f_game_time", PLAYER_PATH)),
                .i_gems = board["gems"],
                .b_isGameRunning = board["state"] == "Playing",
                .i_score = board["score"]};
    }

    static int PriceOf(GameProcess& game, const char* what) { return game.Ask(fmt::format("price {}", what))["gems"]; }

    // Each move adds a moment to the list, whether or not the game has saved it; Compare works out
    // later which of them had to survive.
    void Play(GameProcess& game, int moves) {
        for (int i = 0; i < moves; ++i) {
            const Progress before = ReadProgress(game);
            if (!before.b_isGameRunning) game.Ask("call SP/Session.GameController.Play false");
            static constexpr std::array<const char*, 4> WAYS{"up", "left", "down", "right"};
            game.Ask(fmt::format("swipe {}", WAYS[static_cast<size_t>(RandomInt(0, 3))]));
            // Between 0.5 and 1.5 s: a 7 gives 0.5 + 0.7 = 1.2 s.
            game.Ask(fmt::format("seconds {}", 0.5 + RandomInt(0, 10) * 0.1));
            // With the manual clock, half a minute may pass while a busy disk writes a single file.
            WaitWhile([&game] { return HasBusyThread(game.Process()); });
            // Recorded only after the game's threads have come to rest, so a slow disk can't make
            // the clock run ahead of the writing.
            l_knownProgress.push_back(ReadProgress(game));
        }
    }

    void PlayAndKill() {
        GameProcess game = Start();
        // 25 to 50 moves of 0.5 to 1.5 s are 12.5 to 75 s by the game's clock, so the run can be
        // shorter or longer than the loss that is allowed.
        Play(game, RandomInt(25, 50));
        // Sent without waiting for the answer, so that the kill can hit the game while it is still
        // working on them. These seconds aren't in the list.
        game.Send("seconds 5");
        usleep(static_cast<useconds_t>(RandomInt(0, 100000)));
        game.Kill();
        d_maxLostSeconds = MAX_SECONDS_LOST;
    }

    void WriteAndKill() {
        GameProcess game = Start();
        Play(game, 5);
        // The requests pile up unanswered, and the kill comes within about 60 ms of the last one,
        // so it can fall between two saves or into one.
        for (int i = 0; i < 200; ++i) game.Send("call SP/Session.GameController.ForceSave");
        usleep(static_cast<useconds_t>(RandomInt(0, 60000)));
        game.Kill();
        d_maxLostSeconds = MAX_SECONDS_LOST;
    }

    // Buys a country for gems. After the restart it must be both paid for and owned, or neither.
    void BuyAndKill() {
        GameProcess rich = Start();
        // The sum covers exactly the price. With 120 gems and a price of 500, the player gets 620
        // and is back at 120 after paying, so Compare doesn't mistake the purchase for lost gems.
        const int gems = ReadProgress(rich).i_gems + PriceOf(rich, "country RU");
        rich.Ask(fmt::format("set {}i_coins {}", PLAYER_PATH, gems));
        // Takes back a country bought in an earlier round, so that it can be bought again and two
        // entries mean that RU was added.
        rich.Ask(fmt::format("set {}l_purchasedThemes [\"US\"]", PLAYER_PATH));
        if (!rich.QuitCleanly()) throw std::runtime_error("the game didn't exit cleanly");

        GameProcess game = Start();
        game.Send("call Themes.ThemeDirector.Theme_Buy_Coin RU");
        if (RandomInt(0, 1) == 0) game.Read();
        usleep(static_cast<useconds_t>(RandomInt(0, 20000)));
        game.Kill();

        GameProcess after = Start();
        const bool isPaid = ReadProgress(after).i_gems < gems;
        const bool isOwned = after.Get(fmt::format("{}l_purchasedThemes", PLAYER_PATH)).size() == 2;
        std::printf("  %s, %s\n", isPaid ? "paid" : "not paid", isOwned ? "owned" : "not owned");
        if (isPaid != isOwned) throw std::runtime_error("a country was paid for but isn't owned, or the reverse");
        if (!after.QuitCleanly()) throw std::runtime_error("the game didn't exit cleanly");
        d_maxLostSeconds = MAX_SECONDS_LOST;
    }

    // Either the tool is still there and the board is unchanged, or the tool is used and the small houses are gone.
    void UseToolAndKill() {
        constexpr int OWNED = 5;
        GameProcess game = Start();
        // Only the three small houses are written with the digit 1, so the search below can look
        // for that character in the text of the board.
        BeginGameWith(game, "renew_count", OWNED, "1,1,1,0/0,0,0,0/0,0,0,0/7,0,0,0");
        // Without this, the kill could bring back a record from before the tools were given, and
        // the count would say nothing about the tool's use.
        SaveNow(game);
        game.Send(fmt::format("call {}.GameComponent.Remove2 false", GAME_PATH));
        KillSoon(game);

        GameProcess after = Start();
        const bool isPaid = after.Get(fmt::format("{}renew_count", PLAYER_PATH)) < OWNED;
        const std::string rows = after.Ask("board")["rows"].dump();
        const bool isGone = rows.find('1') == std::string::npos;
        ExpectBothOrNeither("a tool", isPaid, isGone);
        if (!after.QuitCleanly()) throw std::runtime_error("the game didn't exit cleanly");
        d_maxLostSeconds = MAX_SECONDS_LOST;
    }

    // The turn is used up only if the player has received the prize.
    void TurnWheelAndKill() {
        // Has to agree with gem_50, the reward passed to the wheel below.
        constexpr int PRIZE = 50;
        GameProcess game = Start();
        BeginGame(game);
        SaveNow(game);
        const int gems = ReadProgress(game).i_gems;
        const auto turns = [](GameProcess& one) { return one.Get(fmt::format("{}pos_free_type", PLAYER_PATH)); };
        const nlohmann::json before = turns(game);
        game.Send(
            fmt::format("call {}.UfoController.ShowSpecialWheel {}", GAME_PATH, static_cast<int>(UFOReward::gem_50)));
        // Follows without waiting. KillSoon reads at most the answer to the call before, so the
        // kill can fall within these three seconds.
        game.Send("seconds 3");
        KillSoon(game);

        GameProcess after = Start();
        ExpectBothOrNeither("a turn", turns(after) != before, ReadProgress(after).i_gems == gems + PRIZE);
        if (!after.QuitCleanly()) throw std::runtime_error("the game didn't exit cleanly");
        d_maxLostSeconds = MAX_SECONDS_LOST;
    }

    void BuyPackAndKill() {
        constexpr const char* STORE_PATH = "Interface/Store.GemPackStore";
        // The sum over the four counts rises whichever of these tools the pack contains.
        const auto tools = [](GameProcess& one) {
            int sum = 0;
            for (const char* tool : {"remove", "renew", "rewind", "upgrade"}) {
                sum += one.Get(fmt::format("{}{}_count", PLAYER_PATH, tool)).get<int>();
            }
            return sum;
        };
        GameProcess game = Start();
        const int gems = ReadProgress(game).i_gems + PriceOf(game, "pack itemPack1");
        game.Ask(fmt::format("set {}i_coins {}", PLAYER_PATH, gems));
        SaveNow(game);
        const int before = tools(game);
        game.Ask(fmt::format("call {}.Buy itemPack1", STORE_PATH));
        game.Ask("frames 30");
        game.Send(fmt::format("call {}.Confirm", STORE_PATH));
        game.Send("frames 30");
        KillSoon(game);

        GameProcess after = Start();
        ExpectBothOrNeither("a pack", ReadProgress(after).i_gems<gems, tools(after)> before);
        if (!after.QuitCleanly()) throw std::runtime_error("the game didn't exit cleanly");
        d_maxLostSeconds = MAX_SECONDS_LOST;
    }

    // If the stage counts as won, the player has its reward after the next start at the latest.
    void WinStageAndKill() {
        constexpr const char *STAGE_PATH = "Interface/Screens/StageGame.KeshStageGameComponent",
                             *STAGES_PATH = "Interface/Screens/Start/Root/Body/Modes/Grid/Others/Stages";
        // The sum rises whichever of the three goods the reward consists of.
        const auto goods = [](GameProcess& one) {
            int sum = 0;
            for (const char* kind : {"i_coins", "i_Ticket", "i_heartCount"}) {
                sum += one.Get(fmt::format("{}{}", PLAYER_PATH, kind)).get<int>();
            }
            return sum;
        };
        // A different last level after the restart is the sign that the stage counts as won.
        const auto reached = [](GameProcess& one) {
            return one.Ask("call SP/Session.GameController.GetLastLevelId")["result"];
        };
        GameProcess game = Start();
        GoToTitle(game);
        game.Ask(fmt::format("tap {}", STAGES_PATH));
        for (int i = 0; i < 20 && View(game) != "Kesh_Stage"; ++i) {  // the map may first show the next stage
            game.Ask("frames 60");
            game.Ask("key Enter");
            game.Ask("frames 30");
        }
        game.Ask("frames 60");
        game.Ask(fmt::format("call {}.StartStage", STAGE_PATH));
        game.Ask("frames 300");
        const nlohmann::json stage = reached(game);
        const int before = goods(game);
        game.Send(fmt::format("call {}.Succeed", STAGE_PATH));
        game.Send(fmt::format("frames {}", RandomInt(60, 200)));
        // KillSoon isn't used here: the answer to Succeed is always awaited, and in half of the
        // cases that of the frames after it, too.
        game.Read();
        if (RandomInt(0, 1) == 0) game.Read();
        usleep(static_cast<useconds_t>(RandomInt(0, 100'000)));
        game.Kill();

        GameProcess after = Start();
        // Start has already run 60 frames, so a reward handed over at the start is counted.
        ExpectBothOrNeither("a stage", reached(after) != stage, goods(after) > before);
        PlayOnAndQuit(after);  // the classic game that was paused for the stage
    }

    // Either the board is still stuck, or it is reordered and one item is used. A new player's first one is free.
    void ContinueAndKill() {
        constexpr int OWNED = 3;
        constexpr const char* PLATE_PATH = "Interface/Screens/Reorder_Building/Root/Plate";
        const auto freeUses = [](GameProcess& one) { return one.Get(fmt::format("{}i_cont_used", PLAYER_PATH)); };
        GameProcess game = Start();
        // All 16 cells are taken and no two neighbours are alike; the swipe then lets the game
        // find out that no move is left.
        BeginGameWith(game, "reorderBuilding_count", OWNED, "1,2,1,2/2,1,2,1/1,2,1,7/2,1,2,3");
        game.Ask("swipe up");
        game.Ask("seconds 2");
        SaveNow(game);
        const nlohmann::json stuck = game.Ask("board")["rows"];
        const nlohmann::json usedBefore = freeUses(game);
        // The plate offers a free use or an owned item. Which one it is decides the button to tap
        // and the counter that has to change.
        const bool isFree = !game.Get(fmt::format("{}/Owned.active", PLATE_PATH)).get<bool>();
        game.Send(fmt::format("tap {}/{}", PLATE_PATH, isFree ? "Free" : "Owned"));
        game.Send("frames 30");
        KillSoon(game);

        GameProcess after = Start();
        const int owned = after.Get(fmt::format("{}reorderBuilding_count", PLAYER_PATH));
        // A free use shows in i_cont_used, an owned one in the count falling below 3.
        const bool isPaid = isFree ? freeUses(after) != usedBefore : owned < OWNED;
        ExpectBothOrNeither("a continue", isPaid, after.Ask("board")["rows"] != stuck);
        after.Ask("board 1,2,0,0/0,0,0,0/0,0,0,0/3,0,0,0");  // later rounds need free cells
        SaveNow(after);
        PlayOnAndQuit(after);
    }

    // A video watched to the end is rewarded: in this run, or by the first click in the next one.
    void WatchAndKill() {
        constexpr int MAX_STEPS = 400;
        const std::string watch = fmt::format("call {}.UIController.Game_WatchAD", SCREENS_PATH);
        const auto second = [](GameProcess& one) { return one.Get("ClipCover.ClipCover.second").get<double>(); };
        GameProcess game = StartWithNetwork();
        game.Ask("seconds 8");
        const int before = ReadProgress(game).i_gems, reward = PriceOf(game, "video");
        SaveNow(game);
        game.Ask(watch);
        game.Ask("seconds 3");
        double last = -1;
        // The video is over when its position no longer grows from one step to the next. After 400
        // steps, or 8000 frames, the trial goes on anyway.
        for (int i = 0; i < MAX_STEPS && second(game) > last; ++i) {
            last = second(game);
            game.Ask("frames 20");
        }
        game.Ask("save");
        game.Send(fmt::format("frames {}", RandomInt(1, 240)));
        KillSoon(game);

        GameProcess after = StartWithNetwork();
        const bool wasPaid = ReadProgress(after).i_gems > before;
        // Another request after a payment could earn a second reward and spoil the sum.
        if (!wasPaid) after.Ask(watch);
        after.Ask("frames 10");
        std::printf("  a video: rewarded %s\n", wasPaid ? "at once" : "after the restart");
        // The exact sum also rules out a double reward: with 100 gems and a reward of 20, only 120
        // passes.
        ExpectBothOrNeither("a video", true, ReadProgress(after).i_gems == before + reward);
        PlayOnAndQuit(after);
    }

    // The server unlocks the character; the game deducts the gems.
    void BuyCharacterAndKill() {
        constexpr const char* MENUS_PATH = "MP/ThemeScreens/Screens/Match.UIController_MP";
        const auto owns = [](const nlohmann::json& account) { return account["characters"].contains("c2"); };
        GameProcess game = StartWithNetwork();
        BeginAccount(game);
        GoToTitle(game);
        game.Ask("tap 95 202");  // "Multiplayer"
        // Asks again until the menu accepts the call, for at least 6 s of real time (300 times 20
        // ms) if it doesn't. Send and Read are used since a refusal is an ordinary answer here.
        for (int i = 0; i < 300; ++i) {
            game.Send(fmt::format("call {}.Main_Next 0", MENUS_PATH));
            if (game.Read()["ok"] == true) break;
            game.Ask("frames 4");
            usleep(20'000);
        }
        game.Ask("frames 90");
        const int gems = ReadProgress(game).i_gems + PriceOf(game, "character c2");
        game.Ask(fmt::format("set {}i_coins {}", PLAYER_PATH, gems));
        SaveNow(game);
        game.Send(fmt::format("call {}.Char_Unlock c2", MENUS_PATH));
        // Single frames keep the game running while the server works on the request, and the kill
        // comes somewhere along the way.
        for (int i = 0; i < 100; ++i) game.Send("frames 1");
        usleep(static_cast<useconds_t>(RandomInt(0, 200'000)));
        game.Kill();

        GameProcess after = StartWithNetwork();
        const nlohmann::json account = after.Ask("account login");
        ExpectBothOrNeither("a character", ReadProgress(after).i_gems < gems, owns(account));
        PlayOnAndQuit(after);
    }

    // A match won before the kill is rewarded by the next run. A match killed before its result was sent counts as
    // given up and costs a heart.
    void WinMatchAndKill() {
        const auto hearts = [](const nlohmann::json& account) -> int { return account["characters"]["c1"]["energy"]; };
        GameProcess game = StartWithNetwork();
        BeginAccount(game);
        const nlohmann::json before = game.Ask("account battle c1");
        SaveNow(game);
        game.Send("account finish 1");
        usleep(static_cast<useconds_t>(RandomInt(0, 20'000)));
        game.Kill();

        GameProcess after = StartWithNetwork();
        nlohmann::json account = after.Ask("account login");
        // Gives the game up to 300 turns of 2 frames and 10 ms to settle the match, at least 3 s
        // of real time, and then compares whatever there is.
        for (int i = 0; i < 300 && account["battle"] != ""; ++i) {
            after.Ask("frames 2");
            usleep(10'000);
            account = after.Ask("account");
        }
        // The first value means that no heart was lost. A win keeps the hearts and adds coins,
        // giving up costs a heart and adds none; a mixture fails.
        ExpectBothOrNeither("a match", hearts(account) == hearts(before), account["coins"] > before["coins"]);
        PlayOnAndQuit(after);
    }
    // The server needs real time to answer, which frames alone don't give it; hence the sleep
    // between the two runs of frames, before the second login.
    static void BeginAccount(GameProcess& game) {
        game.Ask("account login");
        game.Ask("call Services.ClientServerController.reset");
        game.Ask("frames 10");
        usleep(200'000);
        game.Ask("frames 10");
        game.Ask("account login");
    }

    // Compare expects a game in progress, so the rounds that left it for other screens begin or
    // resume one before they quit.
    void PlayOnAndQuit(GameProcess& game) {
        game.Ask("call SP/Session.GameController.Play false");
        game.Ask("frames 60");
        if (!game.QuitCleanly()) throw std::runtime_error("the game didn't exit cleanly");
        d_maxLostSeconds = MAX_SECONDS_LOST;
    }

    static nlohmann::json View(GameProcess& game) {
        return game.Ask(fmt::format("call {}.UIController.currentView", SCREENS_PATH))["result"];
    }

    // Closes the presents that may open on the title screen.
    static void GoToTitle(GameProcess& game) {
        game.Ask(fmt::format("call {}.UIController.Game_ReturnTitle", SCREENS_PATH));
        game.Ask("frames 100");
        for (int i = 0; i < 5 && View(game) != "Start"; ++i) {
            game.Ask(fmt::format("call {}.UIController.Back", SCREENS_PATH));
            game.Ask("frames 60");
        }
    }
    static void SaveNow(GameProcess& game) {
        game.Ask("call SP/Session.GameController.ForceSave");
        game.Ask("save");  // waits until it is on the disk
    }

    // Needs at least one request that has been sent and whose answer hasn't been read.
    void KillSoon(GameProcess& game) {
        // 1, 2 and 3 wait for the answer and 0 doesn't: in a quarter of the cases the kill may
        // come before the request has been carried out.
        if (RandomInt(0, 3) > 0) {
            const nlohmann::json answer = game.Read();
            if (answer["ok"] != true) throw std::runtime_error(answer.dump());
        }
        usleep(static_cast<useconds_t>(RandomInt(0, 40'000)));
        game.Kill();
    }

    static void ExpectBothOrNeither(const char* what, bool isPaid, bool isGiven) {
        std::printf("  %s: %s, %s\n", what, isPaid ? "paid" : "not paid", isGiven ? "received" : "not received");
        if (isPaid != isGiven)
            throw std::runtime_error(fmt::format("{} was paid for but not received, or the reverse", what));
    }

    // Writing fails in the middle of each file; the previous version must survive.
    void PlayOnAFullDisk() {
        const double before = l_knownProgress.back().d_playedSeconds;
        // The limit is 1 to 8 KiB, so the writing of a larger file breaks off part of the way.
        GameProcess game = Start(static_cast<size_t>(RandomInt(1, 8)) * 1024);
        Play(game, 12);
        // None of this round's play needs to be saved, so all of it is added to the allowance: 12
        // s played make it 42 s.
        const double lost = l_knownProgress.back().d_playedSeconds - before;
        // A game that can't write may fail to quit cleanly, so that result is ignored.
        RandomInt(0, 1) == 0 ? game.Kill() : static_cast<void>(game.QuitCleanly());
        d_maxLostSeconds = lost + MAX_SECONDS_LOST;
    }

    // The game must neither begin anew nor touch the files: it doesn't start until they can be read.
    void LosePermission() {
        // One file at a time: each of the four has to stop the start by itself. All of them have
        // to exist by now.
        for (const char* name : {"preferences.json", "preferences.json.before", "key", "key.before"}) {
            const fs::perms before = fs::status(m_folder / name).permissions();
            fs::permissions(m_folder / name, fs::perms::none);
            GameProcess::Options options{.m_dataFolder = m_folder, .d_now = d_now};
            // Root may read everything otherwise.
            if (geteuid() == 0) options.l_launcher = {"setpriv", "--bounding-set=-dac_override,-dac_read_search"};
            GameProcess game(options);
            bool hasStarted = true;
            try {
                game.Ask("frames 60");
            } catch (const std::exception&) {
                hasStarted = false;
            }
            if (hasStarted) throw std::runtime_error(fmt::format("the game started without {}", name));
            fs::permissions(m_folder / name, before);
        }
    }

    void FlipBit() {
        std::vector<fs::path> files;
        for (const fs::directory_entry& entry : fs::directory_iterator(m_folder)) {
            // The settings are the trial's own file, and folders such as the server's are left
            // out. An empty file has no bit to flip.
            const bool isData = entry.is_regular_file() && entry.path().filename() != SETTINGS_FILE;
            if (isData && entry.file_size() > 0) files.push_back(entry.path());
        }
        const fs::path& path = files[static_cast<size_t>(RandomInt(0, static_cast<int>(files.size()) - 1))];
        std::fstream file(path, std::ios::in | std::ios::out | std::ios::binary);
        const int place = RandomInt(0, static_cast<int>(fs::file_size(path)) - 1);
        file.seekg(place);
        const int letter = file.get();
        // Reading has moved on by one byte, and a file stream needs a seek between reading and
        // writing.
        file.seekp(place);
        // XOR with a single 1 changes exactly one bit: 0x41 with bit 1 flipped becomes 0x43.
        file.put(static_cast<char>(letter ^ (1 << RandomInt(0, 7))));
        d_maxLostSeconds += 2 * MAX_SECONDS_LOST;  // the game falls back to the previous version
    }

    void Compare(const char* how) {
        d_now += 3600;
        GameProcess game = Start();
        const Progress found = ReadProgress(game);
        const double newest = l_knownProgress.back().d_playedSeconds;
        // With the newest moment at 100 s and an allowance of 30 s, moments up to 67.9 s are due;
        // from 68 s on they may be missing.
        const auto isDue = [&](const Progress& known) {
            return newest - known.d_playedSeconds > d_maxLostSeconds + TOLERANCE;
        };
        // The list is in order of time, so the last due moment is the one to hold the game to. If
        // none is due, the oldest one is used.
        Progress due = l_knownProgress.front();
        for (const Progress& known : l_knownProgress) {
            if (isDue(known)) due = known;
        }
        std::printf("%-22s %8.1f s played, %6.1f s lost, %5d gems, score %d\n", how, found.d_playedSeconds,
                    std::max(newest - found.d_playedSeconds, 0.0), found.i_gems, found.i_score);
        std::fflush(stdout);
        if (found.d_playedSeconds < due.d_playedSeconds || found.i_gems < due.i_gems) {
            throw std::runtime_error(
                fmt::format("progress was lost: {:.1f} s and {} gems had been saved", due.d_playedSeconds, due.i_gems));
        }
        if (!found.b_isGameRunning) throw std::runtime_error("the running game was lost");
        // Later moments went down with the kill. If they stayed, the next round would measure its
        // loss from play that no longer exists.
        std::erase_if(l_knownProgress,
                      [&](const Progress& known) { return known.d_playedSeconds > found.d_playedSeconds; });
        l_knownProgress.push_back(found);
        d_maxLostSeconds = 0;
        if (!game.QuitCleanly()) throw std::runtime_error("the game didn't exit cleanly");
    }

    fs::path m_folder;
    std::mt19937 m_dice;
    double d_now = 1'700'000'000;
    // Set by a round for the Compare that follows; 0 means that only the tolerance is allowed.
    double d_maxLostSeconds = 0;
    // In ascending order of played time, which Compare's search relies on, and not empty after
    // Begin.
    std::vector<Progress> l_knownProgress;
};

}  // namespace

int main(int count, char** words) {
    const int rounds = count > 1 ? std::atoi(words[1]) : 0;
    const unsigned seed = count > 2 ? static_cast<unsigned>(std::atoi(words[2])) : std::random_device()();
    // mkdtemp replaces the six X in place, so it needs a string that may be changed.
    std::string name = (fs::temp_directory_path() / "nothing-lost-XXXXXX").string();
    const fs::path folder = count > 3 ? fs::path(words[3]) : fs::path(mkdtemp(name.data()));
    // Printed so that the choices of a failed run can be repeated.
    std::printf("seed %u\n", seed);
    // Writing to a game that has been killed would otherwise end the trial by a signal.
    std::signal(SIGPIPE, SIG_IGN);
    try {
        Trial(folder, seed).Run(rounds);
    } catch (const std::exception& problem) {
        std::printf("FAILED: %s\nThe data is in %s\n", problem.what(), folder.c_str());
        return 1;
    }
    // A folder given on the command line belongs to the caller and stays; after a failure, the
    // temporary one stays, too.
    if (count <= 3) fs::remove_all(folder);
    std::puts("Nothing was lost.");
}
