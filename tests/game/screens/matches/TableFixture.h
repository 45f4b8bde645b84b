/*
 * Gives tests of a match a scene with known boards and a record of the sounds played. Begin starts
 * the match and lets it run for 90 frames, so it must come before the accessors that reach into
 * the running game. Set then writes a position into an opponent's mirrored data and has the small
 * board rebuilt from it.
 */
#pragma once

#include "game/board/TilePieces.h"
#include "game/board/TileViewController.h"
#include "game/board/TileViewController_Ghost.h"
#include "game/board/ViewController.h"
#include "game/debug/galleries/TableMatch.h"
#include "game/match/GC_AI.h"
#include "game/match/GC_Ghost.h"
#include "game/model/sound/AudioController.h"
#include "game/rules/BoardText.h"
#include "tests/game/match/MatchSceneFixture.h"

// The scene of matches with the player and three computer opponents.
class TableFixture : public MatchSceneFixture {
protected:
    void SetUp() override {
        MatchSceneFixture::SetUp();
        AudioController::OnSFX.Add(&m_listener,
                                   [this](std::shared_ptr<const SoundClip> clip) { l_sounds.push_back(clip->Name()); });
    }
    void TearDown() override {
        // The callback captures this fixture, so it is taken off before the base class tears the
        // game down.
        AudioController::OnSFX.Remove(&m_listener);
        MatchSceneFixture::TearDown();
    }
    // Unless `playsOn` is set, the computer opponents don't move.
    static void Begin(const std::vector<std::string>& characters, bool playsOn = false) {
        TableMatch::Begin(characters, 1);
        Frames(90);
        if (!playsOn) Game().gc_ai->d_thinkTimer.clear();
    }
    static GameController& Game() { return *GameController::Instance; }
    static ViewController& Views() { return *ViewController::Instance; }
    static TileViewController_Ghost& GhostBoard(const std::string& id) { return *Views().d_tileView_ghost.at(id); }
    static void Set(const std::string& id, const std::string& rows) {
        GhostPlayer& mirror = *Game().gc_ghost->GetPlayer(id);
        std::string error;
        // A failed assertion returns from Set but not from the calling test, which goes on with a
        // board that wasn't rebuilt.
        ASSERT_TRUE(BoardText::Read(rows, mirror.tileMap, mirror.d_tileInstances, error)) << error;
        GhostBoard(id).InitFromPlayer();
    }
    int CountSound(const std::string& sound) const {
        // A clip counts whether its name has the folder in front or not.
        return static_cast<int>(std::ranges::count(l_sounds, "sounds/" + sound) + std::ranges::count(l_sounds, sound));
    }
    static int CountInUse(const TileViewPool& pool) {
        return static_cast<int>(std::ranges::count_if(pool.items, [](const auto& view) { return view->b_inUse; }));
    }

    std::vector<std::string> l_sounds;

private:
    Tracked m_listener;
};
