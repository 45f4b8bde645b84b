#pragma once

#include "engine/draw/ParticleSystem.h"
#include "game/board/Obstacles.h"

#include <vector>

class TileViewController;

// The gaps, building sites and ice of a stage, as they are seen. The rules decide what they do.
//
// A stage begins: Prepare makes the pools, the board is built (AddGap) and dressed (Dress), and Open
// brings in one kind after the other. Clear takes everything away and gives each tile view back as it was.
class StageObstacles {
public:
    explicit StageObstacles(TileViewController& board) : m_board(board) {}

    void Prepare();
    void Clear();

    void AddGap(TileView& cell, int picture);  // over an empty cell of the board
    void Dress(TileView& view);                // a new tile, for what the stage makes of its cell
    void HideAll();                            // until Open shows them
    Routine Open();
    void HideLevels();  // nobody reads the number of a building that isn't seen

    void AttachIce(TileView& view, int strength, bool withEffect);
    void BreakIce(TileView& view, bool withEffect);

private:
    // Bursts on cells, used again as soon as they have ended.
    struct Bursts {
        std::vector<Ref<ParticleSystem>> l_free;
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
