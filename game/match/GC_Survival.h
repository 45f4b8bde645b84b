#pragma once

#include "engine/base/Event.h"
#include "game/records/PassState.h"
#include "game/records/PlayerState.h"
#include "game/rules/Abs_.h"
#include "game/rules/ChangeRecords.h"

#include <array>
#include <string>
#include <vector>

class DebugSettings;
class TileInstances;
class TileMap;
struct NetMessage_SRV_PASS;
struct NetMessage_SRV_PASS_BOMB;
struct NetMessage_SRV_PASS_FLASK;
struct NetMessage_SRV_PASS_STONE;
struct NetMessage_SRV_START;

namespace GC {

// What makes four boards a fight: stones that fall faster and faster, what flies from board to board, bombs, and the
// tiles that who rests is given.
//
// All of it goes by match time. Tiles come and go only on boards that this client runs; the others follow their
// owners' records. Flights and fuses run on every client, for its eyes.
// Sources: GC_Survival.cpp (the frame), ...Passes (setting off), ...Board (landing, bombs, moves).
class GC_Survival : public Abs_ {
public:
    using Abs_::Abs_;

    // Something set off: the record is the match's own.
    static inline Event<const PassState&> OnReceivePass{"GC_Survival.OnReceivePass"};
    // Whose board, that player as seen from the own seat (0 is the own), and the cell.
    static inline Event<std::string, int, int> OnExplodeBomb{"GC_Survival.OnExplodeBomb"};

    float f_timer_dropStone = 0;        // seconds until the next stone falls
    float f_timer_dropStone_total = 1;  // of so many
    bool b_calledFirstStoneIndicator = false;
    int _addStone_self_x = 0, _addStone_self_y = 0;  // where the next own one falls

    void Init() override;
    void Update() override;
    void Restart() { Init(); }
    void CatchUp();  // a client that came late, or again, joins the rhythm of the others
    NetMessage_SRV_START StartAsHost(float time) const;

    // --- Round the table. The way turns after 15 seconds and then every 30.
    bool b_clockwise() const;
    PlayerState* GetNextPlayer(const PlayerState& player) const;  // who gets what he passes on now; or none

    // --- After a slide, with its new tile, on any client: level-7 merges are used up, good merges chip stones, and
    // bombs count the move.
    void UpdateStoneFromMerges(TileMap& tileMap, TileInstances& tileInstances, MoveArg& mvArg, const std::string& uID);
    void UpdateStoneFromMergesAfter(TileMap&, TileInstances&, MoveArg&, const std::string&) {}
    // By so many points, all stones of a board.
    static void ChipStones(TileMap& tileMap, TileInstances& tileInstances, int points,
                           std::vector<LevelEventInfo>& levels, std::vector<RemoveEventInfo>& removes);

    // --- Passing on, from a cell of the sender's board. Without a receiver nothing happens.
    void PassStone(const std::string& from, int x_from, int y_from, int level, int belong);
    void PassStoneToAll(const std::string& from, int x_from, int y_from, int stoneHP);  // black holes
    void PassBomb(const std::string& from, int bID, int x_from, int y_from, bool isNew);
    void PassNewBomb(const std::string& from, int bID, int x_from, int y_from);
    void PassFlask(const std::string& from, int x_from, int y_from, int type, int stype);

    // --- On its way: the own ones, and those that others tell of.
    void ReceivePassStone(const NetMessage_SRV_PASS_STONE& message);
    void ReceivePassBomb(const NetMessage_SRV_PASS_BOMB& message);
    void ReceivePassFlask(const NetMessage_SRV_PASS_FLASK& message);

    // --- Landing. With the record of a move the stone belongs to that move.
    void AddStone(const std::string& to, int x, int y, int stoneLevel, int stoneBelong, CreateType type,
                  MoveArg* mvArg = nullptr);
    void AddBomb(const std::string& to, int x, int y, int bID, float timer, CreateType type);

    // --- Bombs
    float GetBombInterval(int bID) const;  // seconds from lighting to the bang
    bool IsPassingBomb(int bID) const;     // it flies, and doesn't burn
    void ExplodeBomb(const std::string& to, int x, int y);
    void AnnounceExplosion(const std::string& to, int x, int y) const;  // to views and ears; on mirrors that is all

private:
    static const DebugSettings& Tuning();
    void WarnOfFirstStone();
    void DropStones();
    float DropInterval(float time) const;
    void DrawOwnCell();
    void IndicateOwnStone(float seconds) const;
    void LandPasses();
    void Land(const PassState& pass);
    void LandFlask(const PassState& pass);
    void BurnFuses();
    void PunishIdle();
    void GiveIdleTiles(const std::string& uID, TileMap& tileMap);
    void CountMoveOnBombs(TileMap& tileMap, const std::string& uID);
    // The sender, and who gets it: from here to a cell of his board. False: nobody does.
    bool Address(NetMessage_SRV_PASS& message, const std::string& from, int x_from, int y_from) const;
    void Address(NetMessage_SRV_PASS& message, const PlayerState& from, const PlayerState& to) const;
    PassState NewPass(const NetMessage_SRV_PASS& message) const;
    void Register(const PassState& pass, IndicatorType type, int level, int from);
    void TakeBombAway(const PassState& pass);
    // A change outside a move: shown, and written down for the others. A snapshot is staged before it.
    void PublishCreates(const std::string& uID, CreateEvent event);
    void PublishRemove(const std::string& uID, int x, int y, RemoveType type);

    std::vector<Cell> _l_emptyTiles;
};

}  // namespace GC
