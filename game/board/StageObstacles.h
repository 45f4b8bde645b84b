#pragma once

#include "engine/draw/ParticleSystem.h"
#include "game/board/Obstacles.h"

#include <vector>

class TileViewController;

// The view of a stage's ponds, building sites and ice. The rules determine what they do.
//
// At the start of a stage: Prepare fills the pools, AddPond and AddObstacle follow the board as it is built, and Open
// shows one type after the other. If the player has just seen them on the stage's card, ShowAll and HighlightAll are
// called instead. Clear removes everything and restores the tile views.
class StageObstacles {
public:
    explicit StageObstacles(TileViewController& board) : m_board(board) {}

    void Prepare();
    void Clear();

    void AddPond(TileView& cell, int picture);  // on an empty cell of the board
    void AddObstacle(TileView& view);           // adds the obstacle of a new tile's cell
    void HideAll();                             // until Open is called
    Routine Open();
    void ShowAll();          // at once, instead of Open
    Routine HighlightAll();  // draws attention to them, one type after the other
    void HideLevels();       // hides the level numbers of hidden buildings

    void AttachIce(TileView& view, int strength, bool withEffect);
    void BreakIce(TileView& view, bool withEffect);

private:
    // Particle effects, reused when they have finished.
    struct Bursts {
        std::vector<Ref<ParticleSystem>> l_bursts;
        void Fill(const char* path, int count, SceneObject& home);
        bool PlayAt(SceneObject* place);
        void Clear();
    };

    iceBlock* FindFreeIce() const;
    SceneObject* CellOf(const TileView& view) const;

    TileViewController& m_board;
    std::vector<Ref<iceBlock>> iceBlockPool;
    std::vector<Ref<RoadBlock>> roadBlockObj;
    std::vector<Ref<TileBlock>> tileBlockObj;
    Bursts iceBlockBirth, iceBlockBroke, roadBlockParticle;
};
