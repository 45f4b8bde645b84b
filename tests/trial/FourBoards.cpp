// Plays a match between up to four game processes that this program connects. Fails if they disagree about the final
// places, if a copy of a board lags behind its owner's for too long, or if the server's room refuses a message.
//
//   build/development/four_boards [SECONDS] [SEED] [OPTIONS]
//     --humans N             seats played by a process each (default 4); computer opponents take the rest
//     --characters c1,c4     of the first seats; random for the others
//     --delay MS             latency between two processes
//     --kill SECOND          kills the host's process; --cut SECOND  disconnects seat 2 for 3 seconds
//     --stall SECONDS        again and again, somebody's line or game stops for up to so long
//     --forge SECOND         sends forged messages, which all must ignore
//     --watch                prints the boards and plays in real time

#include "engine/data/Json.h"
#include "game/rules/tuning/GameTuning.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/trial/BoardsWatch.h"
#include "tests/trial/GameProcess.h"
#include "tests/trial/MatchRelay.h"

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <limits>
#include <memory>
#include <random>
#include <ranges>

#include <unistd.h>

namespace {

namespace fs = std::filesystem;
using nlohmann::json;

struct Options {
    double d_seconds = 300;
    unsigned i_seed = std::random_device()() % 100000;
    int i_humans = 4;
    std::vector<std::string> l_characters;
    double d_delay = 0, d_stall = 0, d_killTime = -1, d_cutTime = -1, d_forgeTime = -1;
    bool b_isWatched = false;

    static Options Parse(int count, char** words) {
        Options options;
        int plain = 0;
        for (int i = 1; i < count; ++i) {
            const std::string word = words[i];
            const auto next = [&] { return i + 1 < count ? std::string(words[++i]) : std::string("0"); };
            if (word == "--watch")
                options.b_isWatched = true;
            else if (word == "--humans")
                options.i_humans = std::clamp(std::atoi(next().c_str()), 1, 4);
            else if (word == "--delay")
                options.d_delay = std::atof(next().c_str()) / 1000;
            else if (word == "--stall")
                options.d_stall = std::atof(next().c_str());
            else if (word == "--kill")
                options.d_killTime = std::atof(next().c_str());
            else if (word == "--cut")
                options.d_cutTime = std::atof(next().c_str());
            else if (word == "--forge")
                options.d_forgeTime = std::atof(next().c_str());
            else if (word == "--characters")
                options.ParseCharacters(next());
            else if (word.starts_with("-"))
                throw std::runtime_error("unknown option " + word);
            else if (plain++ == 0)
                options.d_seconds = std::atof(word.c_str());
            else
                options.i_seed = static_cast<unsigned>(std::atoi(word.c_str()));
        }
        return options;
    }

private:
    void ParseCharacters(const std::string& list) {
        for (size_t start = 0; start < list.size(); start += 3) l_characters.push_back(list.substr(start, 2));
    }
};

int ByteOf(const std::string& bytes, size_t place) {
    return place < bytes.size() ? static_cast<unsigned char>(bytes[place]) : 0;
}

class Trial {
public:
    Trial(const Options& options, const fs::path& folder)
        : m_options(options),
          m_folder(folder),
          m_dice(options.i_seed),
          l_players(ChoosePlayers()),
          m_relay(folder, l_players) {
        m_relay.d_delay = options.d_delay;
        m_relay.a_seen = [this](const MatchRelay::Message& message) { LogMessage(message); };
        m_relay.a_reported = [this](const std::string& uID, const std::string& what) {
            const bool isExcused = what.starts_with("leaves out") && HasStopped(uID);
            i_refused += !isExcused;
            Note(fmt::format("{}{} {}", isExcused ? "" : "REFUSED: ", uID, what));
        };
    }

    bool Run() {
        Begin();
        while (m_relay.d_clock < m_options.d_seconds && !IsOver()) {  // games that have seen the end stop their clocks
            if (m_options.d_stall > 0) StopSomebody();
            Step();
            InjectFaults();
            m_watch.Update(d_time, Connected());
            if (m_options.b_isWatched) Draw();
        }
        ContinueWhoStoppedUntil(std::numeric_limits<double>::max());
        d_lastNews = m_relay.d_clock;
        while (m_relay.d_clock < d_lastNews + 1 + 2 * m_options.d_delay) Step();
        return Report();
    }

private:
    static constexpr int FRAMES_PER_STEP = 2;
    static constexpr double STEP_SECONDS = FRAMES_PER_STEP / 60.0;

    struct Human {
        std::string s_uID;
        std::unique_ptr<GameProcess> m_game;
        double d_nextSwipe = 0;
        double d_stoppedUntil = -100;  // by the relay's clock: its line is held until then, or its game
        bool b_isStopped = false, b_isFrozen = false;
    };

    double RandomDouble(double from, double to) { return std::uniform_real_distribution(from, to)(m_dice); }

    std::vector<PlayerState> ChoosePlayers() {
        std::vector<std::string> characters{"c1", "c2", "c3", "c4", "c5", "c6", "c7", "c8"};
        std::shuffle(characters.begin(), characters.end(), m_dice);
        characters.insert(characters.begin(), m_options.l_characters.begin(), m_options.l_characters.end());
        std::vector<PlayerState> players(MatchPlayers::SEATS);
        for (size_t i = 0; i < players.size(); ++i) {
            PlayerState& player = players[i];
            player.i_index = static_cast<int>(i) + 1;
            player.b_AI = player.i_index > m_options.i_humans;
            player.s_uID = player.s_name = (player.b_AI ? "ai_" : "p") + std::to_string(player.i_index);
            player.s_cID = characters[i];
            player.i_cLvl = 1 + static_cast<int>(RandomDouble(0, 2.99));
        }
        return players;
    }

    void Begin() {
        for (const PlayerState& player : l_players) {
            if (!player.b_AI) l_humans.push_back({player.s_uID, nullptr, 0});
        }
        for (Human& human : l_humans) {
            const int seed = static_cast<int>(m_options.i_seed) * 10 + static_cast<int>(&human - l_humans.data());
            human.m_game = std::make_unique<GameProcess>(GameProcess::Options{
                .m_dataFolder = m_folder / human.s_uID, .d_now = 1'700'000'000, .s_scene = "Match", .i_seed = seed});
        }
        GameTuning::Instance().ReadStoredValues();
        for (Human& human : l_humans) {
            human.m_game->Ask("frames 2");
            Join(human);
            m_relay.Pump();  // the first connection becomes host
        }
    }

    void Join(Human& human) {
        json players = json::array();
        for (const PlayerState& player : l_players) players.push_back(json::parse(Json::Write(player)));
        const json match{{"socket", m_relay.SocketPath()}, {"self", human.s_uID}, {"players", players}};
        human.m_game->Ask("match " + match.dump());
    }

    // All processes run their frames in parallel.
    void Step() {
        const auto isShown = [](const Human& human) { return !human.b_isFrozen; };
        m_relay.d_clock += STEP_SECONDS;
        m_relay.Pump();
        for (Human& human : l_humans | std::views::filter(isShown)) {
            const bool swipes = d_time > 0 && d_time >= human.d_nextSwipe;
            if (swipes) human.d_nextSwipe = d_time + RandomDouble(0.25, 0.8);
            human.m_game->Send(swipes ? "swipe " + RandomDirection(human) : "frames 1");
            human.m_game->Send(fmt::format("frames {}", FRAMES_PER_STEP - 1));
            human.m_game->Send("match");
        }
        for (Human& human : l_humans | std::views::filter(isShown)) {
            human.m_game->Read();
            human.m_game->Read();
            json answer = human.m_game->Read();
            if (answer.is_null()) throw std::runtime_error("the game of " + human.s_uID + " has ended");
            d_answers[human.s_uID] = std::move(answer);
        }
        for (const auto& [uID, answer] : d_answers) d_time = std::max(d_time, answer["time"].get<double>());
    }

    void ContinueWhoStoppedUntil(double time) {
        for (Human& human : l_humans) {
            if (!human.b_isStopped || human.d_stoppedUntil > time) continue;
            human.b_isStopped = human.b_isFrozen = false;
            m_relay.Stall(human.s_uID, false);
        }
    }

    // A line that holds all bytes, or a busy computer. Several may stop at once.
    void StopSomebody() {
        constexpr double MEAN_PAUSE = 6;  // seconds
        ContinueWhoStoppedUntil(m_relay.d_clock);
        if (d_time <= 0 || RandomDouble(0, MEAN_PAUSE) > STEP_SECONDS) return;
        Human& human = l_humans[static_cast<size_t>(RandomDouble(0, static_cast<double>(l_humans.size()) - 0.01))];
        if (std::exchange(human.b_isStopped, true)) return;
        const double seconds = RandomDouble(0, m_options.d_stall);
        human.d_stoppedUntil = m_relay.d_clock + seconds;
        human.b_isFrozen = RandomDouble(0, 2) < 1;
        if (!human.b_isFrozen) m_relay.Stall(human.s_uID, true);
        Note(fmt::format("the {} of {} stops for {:.1f} s", human.b_isFrozen ? "game" : "line", human.s_uID, seconds));
    }

    // So recently that the rules may have demanded something meanwhile.
    bool HasStopped(const std::string& uID) const {
        constexpr double MOST = 30;  // seconds
        const auto human = std::ranges::find(l_humans, uID, &Human::s_uID);
        return human != l_humans.end() && human->d_stoppedUntil > m_relay.d_clock - MOST;
    }

    // Mostly towards one corner.
    std::string RandomDirection(const Human& human) {
        const double draw = RandomDouble(0, 1);
        const bool isOdd = (&human - l_humans.data()) % 2 != 0;
        if (draw < 0.44) return isOdd ? "up" : "down";
        if (draw < 0.88) return "left";
        return draw < 0.98 ? "right" : isOdd ? "down" : "up";
    }

    // Answers of the processes whose boards must be up to date. A reconnected player gets a moment to catch up.
    std::map<std::string, json> Connected() {
        constexpr double MOMENT = 0.5;
        std::map<std::string, json> answers = d_answers;
        for (const Human& human : l_humans) {
            if (!m_relay.IsConnected(human.s_uID)) d_awayUntil[human.s_uID] = d_time + MOMENT + 3 * m_options.d_delay;
        }
        std::erase_if(answers, [this](const auto& entry) { return d_time < d_awayUntil[entry.first]; });
        if (answers.size() > std::exchange(i_connected, answers.size())) m_watch.Resume();
        return answers;
    }

    void InjectFaults() {
        if (m_options.d_forgeTime >= 0 && d_time >= m_options.d_forgeTime) Forge();
        if (m_options.d_killTime >= 0 && d_time >= m_options.d_killTime) {
            m_options.d_killTime = -1;
            const std::string host = m_relay.Host();
            Note(fmt::format("the host, {}, is killed", host));
            m_relay.Stall(host, false);  // its connection ends now
            std::erase_if(l_humans, [&host](const Human& human) { return human.s_uID == host; });
            d_answers.erase(host);
            if (l_humans.empty()) throw std::runtime_error("no player is left");
        }
        const auto second = std::ranges::find(l_humans, "p2", &Human::s_uID);
        if (m_options.d_cutTime >= 0 && second != l_humans.end() && d_time >= m_options.d_cutTime) {
            if (m_relay.IsConnected("p2")) {
                Note("p2 is disconnected");
                m_relay.Disconnect("p2");
                d_returns = m_relay.d_clock + 3;  // the match may end before
            } else if (m_relay.d_clock >= d_returns) {
                m_options.d_cutTime = -1;
                b_hasReturned = true;
                Note("p2 reconnects");
                Join(*second);
            }
        }
    }

    // All forged by a guest: a victory, the start of the match, a stone outside the board and a truncated snapshot.
    void Forge() {
        m_options.d_forgeTime = -1;
        Note("messages are forged");
        const std::string guest = l_humans.back().s_uID;
        const auto forge = [&](uint8_t code, uint8_t kind, std::initializer_list<char> bytes) {
            m_relay.Forge({code, kind, bytes, guest});
        };
        forge(11, 242, {1, 0x42, 0, 0, 0, 1});
        forge(8, 239, {0x42, 0, 0, 0});
        forge(9, 240, {0, 0, 0, 0, 2, 1, 0, 0, 100, 0, 5, 2, 0});
        forge(1, 238, {0, 0, 0, 0, 2, 0, 10, 0, 0, 0});
        for (const double end = d_time + m_options.d_delay + 2 * STEP_SECONDS; d_time < end;) Step();
        for (const auto& [uID, answer] : d_answers) {
            for (const json& player : answer["players"]) {
                if (player["b_win"]) throw std::runtime_error(uID + " accepted a forged victory");
            }
            if (answer["countdown"] > 0) throw std::runtime_error(uID + " accepted a forged start of the match");
        }
    }

    bool IsOver() const {
        return !d_answers.empty() &&
               std::ranges::all_of(d_answers, [](const std::pair<const std::string, json>& entry) {
                   return entry.second["finished"].get<bool>();
               });
    }

    // --- Output

    void Note(const std::string& text) {
        l_events.push_back(fmt::format("{:.1f} s: {}", d_time, text));
        if (!m_options.b_isWatched) std::printf("%s\n", l_events.back().c_str());
    }

    void LogMessage(const MatchRelay::Message& message) {
        static constexpr std::array<const char*, 9> SKILL_OWNERS{"?",       "Renkin", "Quiller", "Quiller", "Hathren",
                                                                 "Mirelle", "Lunard", "Baszel",  "Tolvaro"};
        const std::string& bytes = message.s_bytes;
        const auto way = [&bytes] {
            return fmt::format("from seat {} to seat {}", ByteOf(bytes, 4), ByteOf(bytes, 5));
        };
        if (message.i_code == 6) {
            const int skill = std::min(ByteOf(bytes, 1), 8);
            if (skill == 6) m_watch.NoteExchange(d_time);
            Note(fmt::format("{}'s skill, by seat {}", SKILL_OWNERS[static_cast<size_t>(skill)], ByteOf(bytes, 0)));
        } else if (message.i_code == 9) {
            Note(fmt::format("stone of {} {}", ByteOf(bytes, 10), way()));
        } else if (message.i_code == 10) {
            Note(fmt::format("bomb {} {}", ByteOf(bytes, 17) + 256 * ByteOf(bytes, 16), way()));
        } else if (message.i_code == 11) {
            d_lastNews = m_relay.d_clock;
            Note(fmt::format("seat {} {}", ByteOf(bytes, 0), ByteOf(bytes, 5) == 1 ? "has won" : "is out"));
        } else if (message.i_code == 16) {
            Note(fmt::format("flask {} {}", "ABC"[std::min(ByteOf(bytes, 10), 2)], way()));
        }
    }

    void Draw() const {
        constexpr size_t SHOWN = 8;
        std::printf("\033[H\033[J%.1f s\n\n%s\n", d_time, BoardsWatch::Draw(d_answers).c_str());
        for (size_t i = l_events.size() > SHOWN ? l_events.size() - SHOWN : 0; i < l_events.size(); ++i) {
            std::printf("%s\n", l_events[i].c_str());
        }
        std::fflush(stdout);
        usleep(static_cast<useconds_t>(STEP_SECONDS * 1e6));
    }

    bool Report() {
        std::printf("\n%.1f s of match, seed %u, delay %.0f ms\n", d_time, m_options.i_seed, m_options.d_delay * 1000);
        std::string places;
        bool isSame = true;
        for (const auto& [uID, answer] : d_answers) {
            std::string seen;
            for (const json& player : answer["players"]) {
                const bool isOut = player["b_finished"];
                seen += fmt::format("  {} {}", player["s_uID"].get<std::string>(),
                                    isOut ? std::to_string(player["i_place"].get<int>()) : "plays");
            }
            const MatchRelay::Traffic traffic = m_relay.TrafficOf(uID);
            std::printf("places by %s:%s   (%zu messages, %zu bytes sent)\n", uID.c_str(), seen.c_str(),
                        traffic.i_messages, traffic.i_bytes);
            isSame &= places.empty() || places == seen;
            places = seen;
        }
        const bool isNear = CheckLag("longest lag of a copy behind its owner's board:", m_watch.Longest(), 0.5) &
                            CheckLag("longest lag after an exchange of boards:", m_watch.LongestAfterExchange(), 1.5);
        if (!isSame) std::puts("FAILED: the players disagree about the places");
        if (i_refused > 0) std::printf("FAILED: the server would refuse %d messages\n", i_refused);
        return isSame && isNear && i_refused == 0;
    }

    bool CheckLag(const char* what, const BoardsWatch::Lag& lag, double most) const {
        std::printf("%s %.2f s%s%s\n", what, lag.d_seconds, lag.s_where.empty() ? "" : ": ", lag.s_where.c_str());
        // A reconnected player first requests the state, and plays on the old board until the reply arrives.
        const double way = m_options.d_delay * (b_hasReturned ? 3 : 1) + 2 * m_options.d_stall;
        if (lag.d_seconds <= way + most + 2 * STEP_SECONDS) return true;
        std::printf("FAILED: the lag is too long. The copy:\n%s\nThe board:\n%s\n", lag.s_copy.c_str(),
                    lag.s_board.c_str());
        return false;
    }

    Options m_options;
    fs::path m_folder;
    std::mt19937 m_dice;
    std::vector<PlayerState> l_players;
    MatchRelay m_relay;
    std::vector<Human> l_humans;
    std::map<std::string, json> d_answers;  // latest answer of each process to the command "match"
    std::map<std::string, double> d_awayUntil;
    size_t i_connected = 0;
    BoardsWatch m_watch;
    int i_refused = 0;
    double d_lastNews = 0;       // of somebody's end, which the others still have to receive
    double d_returns = 0;        // when the disconnected player does, by the relay's clock
    bool b_hasReturned = false;  // they are back
    std::vector<std::string> l_events;
    double d_time = 0;
};

}  // namespace

int main(int count, char** words) {
    std::signal(SIGPIPE, SIG_IGN);
    const TemporaryFolder folder;
    bool isRight = false;
    try {
        isRight = Trial(Options::Parse(count, words), folder).Run();
    } catch (const std::exception& problem) {
        std::printf("FAILED: %s\n", problem.what());
    }
    return isRight ? 0 : 1;
}
