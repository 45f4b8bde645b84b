#include <benchmark/benchmark.h>

#include <epoxy/gl.h>

#include "engine/base/Random.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Screen.h"
#include "engine/platform/Driver.h"
#include "game/board/InputController.h"
#include "game/debug/galleries/TableMatch.h"
#include "game/match/GC_AI.h"
#include "game/match/GC_Survival.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerData.h"
#include "game/model/themes/ThemeController.h"
#include "game/session/GameController.h"
#include "game/themes/EnvironmentController_Base.h"
#include "game/themes/UIGradientAnimation.h"
#include "tests/bench/TitleScreen.h"

// Processor time of a complete frame, over all threads, as players have it. "copies" expresses it as a multiple of
// copying one full-screen image, measured in the same run. That makes results comparable between machines.

namespace {

double ProcessSeconds() {
    timespec time{};
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

template <class Work>
double SecondsOf(Work work) {
    glFinish();
    const double begin = ProcessSeconds();
    work();
    glFinish();
    return ProcessSeconds() - begin;
}

// One row in the output of this benchmark.
class PictureCost {
public:
    explicit PictureCost(benchmark::State& state) : m_state(state) { Random::SeedAll(1); }

    // Runs at the frame rate that the game itself currently requests.
    void Measure() {
        Clock::SetManualStep(1.0 / Clock::TargetFrameRate());
        if (i_frames % COPY_EVERY == 0) MeasureCopies();
        const int pictures = Renderer::DrawnFrameCount();
        const double seconds = SecondsOf([] { Frame::Run(); });
        m_state.SetIterationTime(seconds);
        d_frameSeconds += seconds;
        d_maxFrameSeconds = std::max(d_maxFrameSeconds, seconds);
        i_pictures += Renderer::DrawnFrameCount() - pictures;
        ++i_frames;
    }
    void Report() {
        const double copy = d_copySeconds / i_copies;
        m_state.counters["copies"] = d_frameSeconds / i_frames / copy;
        m_state.counters["slowest"] = d_maxFrameSeconds / copy;
        m_state.counters["copy_ms"] = copy * 1000;
        m_state.counters["pictures"] = double(i_pictures) / i_frames;
    }

private:
    static constexpr int COPY_EVERY = 30, COPIES = 10;

    void MeasureCopies() {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        if (!m_copy) {
            m_copy =
                std::make_unique<RenderTexture>("copy", Screen::Width(), Screen::Height(), RenderTexture::Format{});
            m_copy->CopyFromBound();
        }
        d_copySeconds += SecondsOf([this] {
            for (int i = 0; i < COPIES; ++i) m_copy->CopyFromBound();
        });
        i_copies += COPIES;
    }

    benchmark::State& m_state;
    std::unique_ptr<RenderTexture> m_copy;
    double d_frameSeconds = 0, d_maxFrameSeconds = 0, d_copySeconds = 0;
    int i_frames = 0, i_copies = 0, i_pictures = 0;
};

void Play() {
    GameController::Instance->Play(false);
    TitleScreen::RunFrames(300);
}

void TitlePicture(benchmark::State& state) {
    PictureCost cost(state);
    const TitleScreen title;
    if (!title.b_isOpen) return state.SkipWithError("can't open a window");
    for (auto _ : state) cost.Measure();
    cost.Report();
}
BENCHMARK(TitlePicture)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(600);

// One minute: half a day in the game, with clouds, visitors and everything else that moves in the landscape.
void MeasureIdleBoard(benchmark::State& state, float rainChance) {
    PictureCost cost(state);
    const TitleScreen title;
    if (!title.b_isOpen) return state.SkipWithError("can't open a window");
    EnvironmentController_Base::Instance->f_rainChance = rainChance;
    Play();
    for (auto _ : state) cost.Measure();
    cost.Report();
}
void RestingBoardPicture(benchmark::State& state) { MeasureIdleBoard(state, -1); }
void RainyBoardPicture(benchmark::State& state) { MeasureIdleBoard(state, 2); }
BENCHMARK(RestingBoardPicture)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1800);
BENCHMARK(RainyBoardPicture)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(600);

// Five seconds of a calm day and of a starry night in each country, in the middle of a game. The moments are those of
// UIGradientAnimation.
void PlacePicture(benchmark::State& state) {
    PictureCost cost(state);
    const TitleScreen title;
    if (!title.b_isOpen) return state.SkipWithError("can't open a window");
    const std::string theme = GameSettings::themes[static_cast<size_t>(state.range(0))];
    state.SetLabel(theme);
    ThemeController::ConfirmSwitchMap(theme, false);
    TitleScreen::RunFrames(300);
    if (!Scenes::IsLoaded("game_" + theme)) return state.SkipWithError("the scene isn't loaded");
    EnvironmentController_Base* place = EnvironmentController_Base::Instance;
    place->f_rainChance = place->f_seasonChance = -1;
    Play();
    Driver::Execute("board 1 2 3 0 0 0/2 3 4 1 0 0/3 4 5 0 1 0/4 5 6 2 0 0/5 6 7 0 2 0/6 7 8 3 1 0");
    place->sky->SetIndex(static_cast<float>(state.range(1)));
    TitleScreen::RunFrames(120);
    place->sky->SetIndex(static_cast<float>(state.range(1)));
    TitleScreen::RunFrames(10);
    for (auto _ : state) cost.Measure();
    cost.Report();
}
BENCHMARK(PlacePicture)
    ->ArgNames({"theme", "moment"})
    ->ArgsProduct({{0, 1, 2, 3, 4, 5}, {1, 5}})
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime()
    ->Iterations(150);

// All 36 tiles merge in pairs once a second.
void BusyBoardPicture(benchmark::State& state) {
    PictureCost cost(state);
    const TitleScreen title;
    if (!title.b_isOpen) return state.SkipWithError("can't open a window");
    Play();
    int frame = 0;
    for (auto _ : state) {
        if (frame++ % 60 == 0) {
            Driver::Execute("board 1 1 2 2 3 3/2 2 3 3 1 1/3 3 1 1 2 2/1 1 2 2 3 3/2 2 3 3 1 1/3 3 1 1 2 2");
            TitleScreen::RunFrames(60);
            InputController::Instance->Swipe(MoveDirection::LEFT);
        }
        cost.Measure();
    }
    cost.Report();
}
BENCHMARK(BusyBoardPicture)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(600);

// A minute of a single game. The player thinks between the swipes: mostly for about a second, sometimes much longer.
void PlayedGamePicture(benchmark::State& state) {
    constexpr std::array PAUSES{0.7, 1.1, 0.5, 2.1, 0.9, 0.3, 1.6, 0.6, 1.3, 0.8, 4.8, 0.6,
                                0.4, 1.0, 1.8, 0.5, 3.2, 0.9, 1.4, 0.3, 2.5, 1.2, 0.7, 9.0};
    constexpr int ALMOST_FULL = 14;
    PictureCost cost(state);
    const TitleScreen title;
    if (!title.b_isOpen) return state.SkipWithError("can't open a window");
    EnvironmentController_Base::Instance->f_rainChance = -1;
    Play();
    const TileMap& board = GameController::Instance->gc_tileMap.self_tileMap;
    double wait = 0;
    size_t swipes = 0;
    for (auto _ : state) {
        wait -= 1.0 / Clock::TargetFrameRate();
        if (wait <= 0) {
            if (board.GetFilledCount() >= ALMOST_FULL) Driver::Execute("board 5 3 1 0/2 0 3 1/3 4 0 1/1 2 0 0");
            InputController::Instance->Swipe(GC::GC_AI::GetNextBestMove(board, 0, 2, nullptr));
            wait = PAUSES[swipes++ % PAUSES.size()];
        }
        cost.Measure();
    }
    cost.Report();
}
BENCHMARK(PlayedGamePicture)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(3600);

// The busy seconds after a new record: paper, fireworks and hopping buildings at sunset.
void CelebrationPicture(benchmark::State& state) {
    PictureCost cost(state);
    const TitleScreen title;
    if (!title.b_isOpen) return state.SkipWithError("can't open a window");
    PlayerData::Instance().SetQuality(state.range(0) == 1);
    Play();
    Driver::Execute("board 1 2 3 4 5 6/2 3 4 5 6 7/3 4 5 6 7 8/4 5 6 7 8 9/5 6 7 8 9 10/6 7 8 9 10 11");
    GameController::Instance->gc_score.b_newHighscore = true;
    GameController::Instance->Finish();
    TitleScreen::RunFrames(120);
    UIController::Instance->SwitchView(UIView::Result, false, true, false);
    for (auto _ : state) cost.Measure();
    cost.Report();
}
BENCHMARK(CelebrationPicture)
    ->ArgName("high")
    ->Arg(0)
    ->Arg(1)
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime()
    ->Iterations(150);

// All four players swipe, and bombs fly between them.
void MatchPicture(benchmark::State& state) {
    PictureCost cost(state);
    const TitleScreen title;
    if (!title.b_isOpen) return state.SkipWithError("can't open a window");
    ThemeController::Instance->AddMPScene(0);
    for (int i = 0; i < 200 && !ThemeController::b_mp; ++i) TitleScreen::RunFrames(1);
    TitleScreen::RunFrames(90);
    TableMatch::Begin({"c5", "c5", "c5", "c5"}, 1);
    TitleScreen::RunFrames(60 * 20);
    constexpr std::array<MoveDirection, 4> DIRECTIONS{MoveDirection::LEFT, MoveDirection::DOWN, MoveDirection::RIGHT,
                                                      MoveDirection::UP};
    int frame = 0;
    for (auto _ : state) {
        if (frame % 30 == 0) InputController::Instance->Swipe(DIRECTIONS[static_cast<size_t>(frame / 30 % 4)]);
        if (frame % 12 == 0) {
            GC::GC_Survival::OnReceivePass(PassState{
                .s_from = "p1", .s_to = frame % 24 == 0 ? "ai_1" : "ai_2", .x_to = 2, .y_to = 2, .belong = 1});
        }
        cost.Measure();
        ++frame;
    }
    cost.Report();
}
BENCHMARK(MatchPicture)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(600);

}  // namespace
