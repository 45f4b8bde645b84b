/*
 * Raises the events of the board, the session and the match by hand and checks which effects
 * appear, where, and for how long. Effects come from rings: i_index tells which entry is played
 * next, so its change counts the plays, and l_vfx gives access to a certain one. Frames run at 60
 * per second, and many checks are placed a few frames before and after the expected end. Sounds
 * are collected in a log which TakeLog empties, so a check covers just the sounds since the
 * previous call.
 */
#include "game/board/TileViewController.h"
#include "game/board/TileViewController_Ghost.h"
#include "game/board/ViewController.h"
#include "game/board/effects/AutoRecycleVfx.h"
#include "game/board/effects/EffectsController.h"
#include "game/board/effects/ReplicateTemplateAlongParticle.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/GC_Skill.h"
#include "game/match/GC_Survival.h"
#include "game/model/sound/AudioController.h"
#include "game/records/Skill.h"
#include "game/session/GameController.h"
#include "game/themes/UIGradientAnimation.h"
#include "tests/game/model/player/RecordFixture.h"
#include "tests/support/Allocations.h"

namespace {

// A match of four players; "p1" is the local one. Events of the session and the match trigger the effects.
class EffectsTest : public RecordFixture {
protected:
    // The base loads its records first, then the scene gets 30 frames to start up. The listener is
    // added last, so sounds from loading don't reach the log.
    void SetUp() override {
        RecordFixture::SetUp();
        Scenes::Load("effects");
        Frames(30);
        ASSERT_TRUE(EffectsController::Instance);
        AudioController::OnSFX.Add(&m_listener,
                                   [this](std::shared_ptr<const SoundClip> clip) { s_log += clip->Name() + ' '; });
    }
    void TearDown() override {
        // The callback writes to s_log, so it must be gone before the fixture is destroyed.
        AudioController::OnSFX.Remove(&m_listener);
        RecordFixture::TearDown();
    }
    static EffectsContainer& Effects() { return *EffectsController::Instance->eff; }
    static GameController& Session() { return *GameController::Instance; }
    static TileViewController& Board() { return *ViewController::Instance->tileView_self; }
    static TileViewController_Ghost& GhostBoard(const char* player) {
        return *ViewController::Instance->d_tileView_ghost.at(player);
    }
    // Seats count from 1, the list from 0.
    static PlayerState& Player(int seat) { return *Session().gc_multiplayer->l_players[static_cast<size_t>(seat - 1)]; }

    template <class Flask>
    static int CountPlaying(const EffectRing<Flask>& ring) {
        return static_cast<int>(
            std::ranges::count_if(ring.l_vfx, [](const auto& vfx) { return vfx->ps->IsPlaying(); }));
    }
    // Counts particles rather than playing systems, because particles can still be visible after a
    // system has stopped emitting.
    static int CountAlive(const SceneObject& object) {
        int count = 0;
        for (ParticleSystem* system : object.GetAllInChildren<ParticleSystem>())
            count += static_cast<int>(system->Particles().size());
        return count;
    }
    std::string TakeLog() { return std::exchange(s_log, ""); }

private:
    Tracked m_listener;
    std::string s_log;
};

// --- Merges

TEST_F(EffectsTest, AMergeBurstsAndItsGemLandsAtTheCounter) {
    SceneObject& cell = *Board().trans_tile(1, 3);
    const Vec3 counter = Effects().coin.trans_target->Position();
    TileViewController::OnMerge(&cell, 3, false);
    Frames(2);
    const CoinVFX& coin = *Effects().coin.l_vfx[0];
    EXPECT_GT(CountAlive(coin.Object()), 10);
    const SceneObject& gem = *coin.Object().Find("Top/Gem");
    EXPECT_LT((gem.Position() - cell.Position()).Length(), 0.01f);
    Frames(20);
    EXPECT_GT((gem.Position() - counter).Length(), 0.1f);
    // 2 + 20 + 13 = 35 frames, or 0.58 seconds after the merge. The gem was still on its way at
    // frame 22 and must now be exactly at the counter.
    Frames(13);  // 0.58 seconds
    EXPECT_LT((gem.Position() - counter).Length(), 1e-4f);
    Frames(24);  // the board is at rest 0.95 seconds after its merges
    EXPECT_EQ(CountAlive(coin.Object()), 0);
}

TEST_F(EffectsTest, OnlyRewardedMergesShowEffects) {
    SceneObject& cell = *Board().trans_tile(0, 0);
    struct Case {
        GameMode m_mode;
        int i_level;
        bool b_chipped, b_disabled;
        int i_coins, i_stones;
    };
    // Coins need a level above 1 in the normal and level modes, unless gems are disabled. Survival
    // gives no coins, but a stone for a chipped merge: level 3 yields one and level 2 doesn't.
    const Case cases[] = {
        {GameMode::Normal, 3, false, false, 1, 0},   {GameMode::Level, 3, true, false, 1, 0},
        {GameMode::Normal, 1, false, false, 0, 0},   {GameMode::Normal, 3, false, true, 0, 0},
        {GameMode::Survival, 3, true, false, 0, 1},  {GameMode::Survival, 2, true, false, 0, 0},
        {GameMode::Survival, 3, false, false, 0, 0},
    };
    for (const Case& test : cases) {
        const int coins = Effects().coin.i_index, stones = Effects().stoneCombine.i_index;
        // Mode and switch are restored inside the loop, so one case can't influence the next or
        // the sound checks below.
        const GameMode mode = std::exchange(Session().m_mode, test.m_mode);
        EffectsController::d_disableGem = test.b_disabled;
        TileViewController::OnMerge(&cell, test.i_level, test.b_chipped);
        EffectsController::d_disableGem = false;
        Session().m_mode = mode;
        const std::string name = fmt::format("mode {} level {}", static_cast<int>(test.m_mode), test.i_level);
        EXPECT_EQ(Effects().coin.i_index - coins, test.i_coins) << name;
        EXPECT_EQ(Effects().stoneCombine.i_index - stones, test.i_stones) << name;
    }
    TakeLog();
    TileViewController::OnAnyMerge(true);
    // Only the beginning is compared, because the name goes on after it.
    EXPECT_EQ(TakeLog().substr(0, 3), "gem");
    TileViewController::OnAnyMerge(false);
    EXPECT_EQ(TakeLog(), "");
}

// Finished effects return to their start position. There are five, so the sixth reuses the first one, which then stays
// at its new position.
TEST_F(EffectsTest, FinishedEffectsReturnToTheirStart) {
    for (int i = 0; i < 6; ++i) Effects().coin.Play({0.1f, 0.2f, 0});
    const SceneObject& first = Effects().coin.l_vfx[0]->Object();
    while (first.LocalPosition() != Vec3{}) Frames(1);
    const Rect line = first.GetAllInChildren<Trail>(true).at(0)->WorldBounds();
    EXPECT_LT(std::max(line.Right() - line.x, line.Top() - line.y), 0.01f);  // returning must not draw a trail
    Frames(10);
    for (size_t i = 0; i < 6; ++i) {
        EXPECT_EQ(Effects().coin.l_vfx[i]->Object().LocalPosition() == Vec3{}, i < 5) << i;
    }
    Effects().coin.Play({0.1f, 0.2f, 0});
    Frames(30);
    // Six plays left the index at 6, so the play before used entry 6. Setting it back plays the
    // same entry again half a second later, and the return planned by the earlier play must not
    // take it away from its new place.
    Effects().coin.i_index = 6;
    Effects().coin.Play({0.3f, 0, 0});
    Frames(25);
    EXPECT_NEAR(Effects().coin.l_vfx[6]->Object().Position().x, 0.3f, 1e-4f);
}

TEST_F(EffectsTest, ReusedNumbersStayForTheirWholeTime) {
    SceneObject& cell = *Board().trans_tile(2, 2);
    // The ninth number reuses the first entry, whose text is therefore "9". It starts at frame 32
    // and the loop ends at 36, so the checks below fall 40 and 48 frames after its start. A timer
    // left over from the first use would have hidden it too early.
    for (int i = 1; i <= 9; ++i) {
        TileViewController::OnStoneReduce(&cell, i);
        Frames(4);
    }
    const StoneMinusVFX& first = *Effects().stoneMinus.l_vfx[0];
    EXPECT_EQ(first.lbl->Text(), "9");
    Frames(36);
    EXPECT_TRUE(first.Object().IsActiveSelf());
    Frames(8);
    EXPECT_FALSE(first.Object().IsActiveSelf());
}

TEST_F(EffectsTest, MergesAllocateNothingOnceWarm) {
    const auto merge = [] {
        // Eight merges in one frame, on cells (0, 0) to (4, 0) and (0, 1) to (2, 1). The 70 frames
        // let their effects finish, and twelve rounds go through the rings before one is measured.
        for (int i = 0; i < 8; ++i) TileViewController::OnMerge(Board().trans_tile(i % 5, i / 5), 4, false);
        Frames(70);
    };
    for (int i = 0; i < 12; ++i) merge();
    const long before = Allocations::Count();
    merge();
    EXPECT_EQ(Allocations::Count() - before, 0);
}

// --- A match

TEST_F(EffectsTest, AFlaskCoversTheCellsAround) {
    struct Case {
        const char* s_player;
        int x, y, i_neighbours;
        int i_senderLevel;
        float f_seconds;
    };
    // On a board of 5 x 5 a corner has 3 neighbours, an edge cell 5 and an inner cell 8. The cover
    // lasts as many seconds as the sender's level, up to 3; level 4 gives one second.
    const Case cases[] = {{"p1", 0, 0, 3, 1, 1}, {"p1", 2, 0, 5, 2, 2}, {"p1", 2, 2, 8, 3, 3}, {"p3", 4, 4, 3, 4, 1}};
    for (const Case& test : cases) {
        Player(2).i_cLvl = test.i_senderLevel;
        TakeLog();
        GC::GC_Skill::OnFlaskA(test.s_player, test.x, test.y, "p2");
        EXPECT_EQ(TakeLog(), "mp_flaskcover ");
        // Stops two frames before the end, and the next step ends two frames after it.
        Frames(static_cast<int>(test.f_seconds * 60) - 2);
        EXPECT_EQ(CountPlaying(Effects().flaskA.ps_flaskA), test.i_neighbours);
        EXPECT_EQ(CountPlaying(Effects().flaskA.ps_flaskA_self), 1);
        Frames(4);
        EXPECT_EQ(CountPlaying(Effects().flaskA.ps_flaskA) + CountPlaying(Effects().flaskA.ps_flaskA_self), 0);
    }
    // The fourth case used entry 3. It belongs on the small board of "p3", and relative to a local
    // cell its size shows the same factor 0.38 as the bomb on that board below.
    const FlaskAVFX& last = *Effects().flaskA.ps_flaskA_self.l_vfx[3];
    EXPECT_LT((last.Object().Position() - GhostBoard("p3").trans_tile(4, 4)->Position()).Length(), 1e-5f);
    EXPECT_NEAR(last.ps->Object().Scale().x / Board().trans_tile(0, 0)->Scale().x * 0.8f, 0.38f, 1e-4f);
}

TEST_F(EffectsTest, ReusedCoversStayForTheirWholeTime) {
    Player(2).i_cLvl = 1;
    for (int i = 0; i < 5; ++i) {  // one more than the pool holds
        GC::GC_Skill::OnFlaskA("p1", i, 2, "p2");
        Frames(6);
    }
    // 80 frames after the first cover and 56 after the fifth, which reuses its entry. The first
    // one's second is over, but the fifth still has four frames left.
    Frames(50);
    EXPECT_TRUE(Effects().flaskA.ps_flaskA_self.l_vfx[0]->ps->IsPlaying());
}

TEST_F(EffectsTest, BombsExplodeOnTheirBoard) {
    // A cell number is x * 6 + y, even on a board of 5 x 5, so this is cell (2, 1). The seat
    // selects the particle system.
    GC::GC_Survival::OnExplodeBomb("p3", 2, 2 * 6 + 1);
    const ParticleSystem& bomb = *Effects().bomb.ps_bombs[2];
    EXPECT_TRUE(bomb.IsPlaying());
    EXPECT_LT((bomb.Object().Position() - GhostBoard("p3").trans_tile(2, 1)->Position()).Length(), 1e-5f);
    EXPECT_NEAR(bomb.Object().LocalScale().x, 0.38f, 1e-5f);
    EXPECT_EQ(TakeLog(), "skill_hux_active ");
    Frames(60);

    // For missing players, seats and cells only the sound is played.
    ViewController::Instance->d_tileView_ghost.erase("p3");
    GC::GC_Survival::OnExplodeBomb("p3", 2, 7);
    GC::GC_Survival::OnExplodeBomb("p2", 7, 7);
    // 5 * 6 is cell (5, 0), one column beyond the board. The next call covers a negative number.
    GC::GC_Survival::OnExplodeBomb("p2", 1, 5 * 6);
    GC::GC_Survival::OnExplodeBomb("p1", 0, -9);
    EXPECT_EQ(TakeLog(), "skill_hux_active skill_hux_active skill_hux_active skill_hux_active ");
    for (const Ref<ParticleSystem>& system : Effects().bomb.ps_bombs) EXPECT_FALSE(system->IsPlaying());
    GC::GC_Skill::OnFlaskB("nobody", 1, 1, 0);
    EXPECT_EQ(TakeLog(), "mp_flaskexplode ");
}

TEST_F(EffectsTest, RocketSoundLastsAsLongAsItsFlight) {
    struct Case {
        int i_level;
        float f_speed, f_seconds;
    };
    EffectsContainer::Rocket& rocket = Effects().rocket;
    // A flight takes 12 / speed seconds: 18 at 2/3, 9 at 4/3 and 12 at 1. The longest comes first
    // and no frame passes in between, so the timer stays at 18 for all three.
    for (const Case& test : {Case{3, 2 / 3.0f, 18}, Case{1, 4 / 3.0f, 9}, Case{2, 1, 12}}) {
        Player(3).i_cLvl = test.i_level;
        GC::GC_Skill::OnUseSkill("p3", Skill::tolvaro, 1, {});
        EXPECT_FLOAT_EQ(rocket.rocket_small[2]->speed, test.f_speed);
        EXPECT_EQ(rocket.rocket_small[2]->CurrentState(), "rocket_B_CW");
        // A shorter flight doesn't cut the sound short.
        EXPECT_FLOAT_EQ(rocket.f_timer, std::max(test.f_seconds, 18.0f));
    }
    Frames(1);
    EXPECT_TRUE(rocket.as_rocket->IsEnabled());
    // A pause leaves the sound source on. Going back to the start state ends both the sound and
    // the small rocket.
    Session().ChangeState(GameState::Paused);
    Frames(1);
    EXPECT_TRUE(rocket.as_rocket->IsEnabled());
    Session().ChangeState(GameState::Start);
    Frames(1);
    EXPECT_FALSE(rocket.as_rocket->IsEnabled());
    EXPECT_EQ(rocket.rocket_small[2]->CurrentState(), "rocket_B_stop");
}

TEST_F(EffectsTest, RocketsOfOtherPlayersShowTheLargeOne) {
    GC::GC_Skill::OnUseSkill("p2", Skill::tolvaro, 1, {});  // level 1: reaches the local board after 9 / (4/3) seconds
    // 9 / (4/3) is 6.75 seconds, or 405 frames, so the large rocket must appear between frame 400
    // and frame 410.
    Frames(400);
    EXPECT_EQ(Effects().rocket.i_index_big, 0);
    Frames(10);
    EXPECT_EQ(Effects().rocket.i_index_big, 1);
    EXPECT_TRUE(Effects().rocket.rocket_big[0]->Object().IsActiveSelf());
    Frames(185);
    EXPECT_FALSE(Effects().rocket.rocket_big[0]->Object().IsActiveSelf());
    Frames(400);
    EXPECT_EQ(Effects().rocket.i_index_big, 1);  // only once
}

// The small rocket reached the local board when the player already saw the ranking.
TEST_F(EffectsTest, RocketsEndWithTheMatch) {
    GC::GC_Skill::OnUseSkill("p2", Skill::tolvaro, 1, {});
    // 300 + 70 frames end before the rocket arrives at frame 405. The 200 frames after Leave go
    // past that moment, so a rocket that was still flying would show up in the index or in the
    // log.
    Frames(300);
    Session().ChangeState(GameState::GameOver_MP);
    Frames(70);
    EXPECT_TRUE(Effects().rocket.as_rocket->IsEnabled()) << "the others are still playing";
    TakeLog();
    ViewController::Instance->Leave();
    Frames(200);
    EXPECT_FALSE(Effects().rocket.as_rocket->IsEnabled());
    EXPECT_EQ(Effects().rocket.i_index_big, 0);
    EXPECT_EQ(TakeLog(), "");
}

// --- Parts of effects

TEST_F(EffectsTest, CopiesRideOnParticles) {
    SceneObject& rider = SceneObject::Make("Rider");
    // Created inactive, so that settings and template are in place before the components start.
    SceneObject& object = SceneObject::Make("Cloud", nullptr, false);
    object.SetLocalPosition({5, 0, 0});
    ParticleSystem& particles = object.Add<ParticleSystem>();
    particles.m_settings = {.i_maxParticles = 3, .m_life = 0.5f, .m_speed = 2, .m_size = 4};
    object.Add<ReplicateTemplateAlongParticle>().m_template = &rider;
    AutoRecycleVfx& end = object.Add<AutoRecycleVfx>();
    object.SetActive(true);
    Frames(1);
    particles.Emit(2);
    Frames(10);
    // There is one copy for each of the three possible particles. Two are alive, so the third copy
    // stays hidden.
    ASSERT_EQ(object.ChildCount(), 3);
    const SceneObject& first = *object.Child(0);
    EXPECT_LT((first.Position() - object.PointToWorld(particles.Particles()[0].v3_place)).Length(), 1e-4f);
    EXPECT_FLOAT_EQ(first.LocalScale().x, 4);
    EXPECT_TRUE(object.Child(1)->IsActiveSelf() && !object.Child(2)->IsActiveSelf());
    // 35 frames in total, beyond the particles' life of half a second.
    Frames(25);
    EXPECT_FALSE(first.IsActiveSelf());

    end.duration = 0.5f;
    end.Recycle();
    // The checks at 28 and 32 frames enclose the duration of half a second.
    Frames(28);
    EXPECT_TRUE(object.IsActiveSelf());
    Frames(4);
    EXPECT_FALSE(object.IsActiveSelf());
}

// --- The night

TEST_F(EffectsTest, WindowsGlowUnlessItIsDayOrQualityIsLow) {
    struct Case {
        bool b_isHighQuality;
        float f_sky;
        bool b_glows;
    };
    // 0.9 already counts as day, while 0.5 still glows. All tints get the same colour, so the
    // current time of the sky doesn't matter.
    const Case cases[] = {
        {true, 0.5f, true}, {true, 0.95f, false}, {true, 0.9f, false}, {true, 0.3f, true}, {false, 0.3f, false}};
    UIGradientAnimation& sky = *Board().lights.sky;
    for (const Case& test : cases) {
        PlayerData::Instance().SetQuality(test.b_isHighQuality);
        sky.tints.assign(9, Colour{test.f_sky, test.f_sky / 2, 0, 1});
        Frames(2);
        EXPECT_EQ(Effects().bloom.bloom->IsEnabled(), test.b_glows) << test.f_sky;
    }
}

}  // namespace
