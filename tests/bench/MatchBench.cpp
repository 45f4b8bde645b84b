#include <benchmark/benchmark.h>

#include "game/match/GC_AI.h"
#include "game/match/GC_Ghost.h"
#include "game/match/GC_Multiplayer.h"
#include "game/rules/BoardText.h"
#include "game/rules/MessageCodes.h"
#include "tests/bench/BenchSession.h"

// The cost of a match per frame. The host has the most work, because it also runs three computer opponents.

namespace {

class Match : public BenchSession {
public:
    explicit Match(bool isHost) {
        GC::GC_Multiplayer& match = *Game().gc_multiplayer;
        match.s_selfID = "p1";
        match.a_isHost = [isHost] { return isHost; };
        match.a_clock = [] { return 7.0; };
        for (int seat = 1; seat <= 4; ++seat) {
            PlayerState player;
            player.s_uID = "p" + std::to_string(seat);
            player.s_cID = "c5";
            player.b_AI = seat > 1;
            match.AddPlayer(player, seat);
        }
        Begin();
    }
    static void Begin() {
        Game().gc_multiplayer->Restart();
        Game().Play_Survival(1, {}, false, "bench");
    }

    static void SetBoard(const std::string& uID) {
        std::string error;
        BoardText::Read("2 1 3 1 / 1 4 s5 2 / 2 2 3 . / 1 5 . .", *Game().gc_tileMap.TileMapOf(uID),
                        *Game().gc_tileMap.TileInstanceOf(uID), error);
    }
};

GhostData MakeSlide() {
    GhostData data;
    data.index = 2;
    CreateEventInfo tile;
    tile.Init("9", 0, 0, 1, CreateType::Normal, -1);
    data.ev = GhostEvent{.mv = GhostEvent::_mv{MoveDirection::RIGHT}, .cr = CreateEvent{{tile}}};
    return data;
}

// An ordinary mix of frames: most opponents are thinking, some move.
void MatchHostFrame(benchmark::State& state) {
    Match match(true);
    for (auto _ : state) {
        Frame::Run();
        if (Match::Game().gc_multiplayer->GetUnfinishedPlayers() == 4) continue;
        state.PauseTiming();
        Match::Begin();
        state.ResumeTiming();
    }
}
BENCHMARK(MatchHostFrame);

void MatchChoice(benchmark::State& state) {
    Match match(true);
    Match::SetBoard("p2");
    const TileMap& board = *Match::Game().gc_tileMap.TileMapOf("p2");
    for (auto _ : state) benchmark::DoNotOptimize(GC::GC_AI::GetNextBestMove(board, 0, 2, nullptr));
}
BENCHMARK(MatchChoice);

void MatchReplay(benchmark::State& state) {
    Match match(false);
    const GhostData slide = MakeSlide();
    for (auto _ : state) {
        state.PauseTiming();
        Match::SetBoard("p2");
        state.ResumeTiming();
        Match::Game().gc_ghost->ReceiveGhostData("p2", slide);
    }
}
BENCHMARK(MatchReplay);

void MatchRecord(benchmark::State& state) {
    Match match(true);
    const MessageCodes codes(Match::Game().gc_multiplayer->l_players);
    NetMessage_SYNC sent{MakeSlide()}, received;
    Match::Game().gc_tileMap.self_tileMap.ToData(sent.ghostData.sync.emplace());
    for (auto _ : state) benchmark::DoNotOptimize(codes.Read(MessageCodes::Write(sent), received));
}
BENCHMARK(MatchRecord);

}  // namespace
