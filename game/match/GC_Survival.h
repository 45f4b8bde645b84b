#pragma once

#include "engine/base/Event.h"
#include "game/records/PassState.h"
#include "game/records/PlayerState.h"
#include "game/rules/Abs_.h"
#include "game/rules/GhostData.h"

#include <array>
#include <string>
#include <vector>

class DebugSettings;
class Tile;
class TileInstances;
class TileMap;
struct NetMessage_SRV_PASS;
struct NetMessage_SRV_PASS_BOMB;
struct NetMessage_SRV_PASS_FLASK;
struct NetMessage_SRV_PASS_STONE;
struct NetMessage_SRV_START;

namespace GC {

// The rules that connect the four boards: stones that fall faster and faster, objects passed from board to board,
// bombs, and buildings for idle players.
//
// Everything is based on match time. This client adds and removes tiles only on the boards that it controls; the others
// follow their owners' messages. Objects in flight and bomb timers run on every client, to be shown.
// Sources: GC_Survival.cpp (per frame), ...Passes (sending), ...Board (landing, bombs, moves).
class GC_Survival : public Abs_ {
public:
    using Abs_::Abs_;

    // An object was sent. The record belongs to the match.
    static inline Event<const PassState&> OnReceivePass{"GC_Survival.OnReceivePass"};
    // The board's owner, their position relative to the local player (0 is the local player), and the cell.
    static inline Event<std::string, int, int> OnExplodeBomb{"GC_Survival.OnExplodeBomb"};

    float f_timer_dropStone = 0;        // seconds until the next stone falls
    float f_timer_dropStone_total = 1;  // full length of that interval
    bool b_calledFirstStoneIndicator = false;
    int _addStone_self_x = 0, _addStone_self_y = 0;  // the cell of the next stone on the local player's board

    void Init() override;
    void Update() override;
    void Restart() { Init(); }
    void SyncTimers();  // synchronises the timers of a client that joined late or rejoined
    NetMessage_SRV_START StartAsHost(float time) const;

    // --- Direction of passing. It changes after 15 seconds and then every 30.
    bool b_clockwise() const;
    PlayerState* GetNextPlayer(const PlayerState& player) const;  // the current receiver, or null

    // --- The new tile after a slide on a board that is controlled here
    void AddTile(const std::string& uID, std::vector<CreateEventInfo>& creates);

    // --- Called on every client after a slide and its new tile: removes merges to level 7, damages stones and counts
    // the move for bombs.
    void UpdateStoneFromMerges(TileMap& tileMap, TileInstances& tileInstances, MoveArg& mvArg, const std::string& uID);
    void UpdateStoneFromMergesAfter(TileMap&, TileInstances&, MoveArg&, const std::string&) {}

    // --- Passing an object from a cell of the sender's board. Does nothing without a receiver.
    void PassStone(const std::string& from, int x_from, int y_from, int level, int belong);
    void PassStoneToAll(const std::string& from, int x_from, int y_from, int stoneHP);  // black holes
    void PassBomb(const std::string& from, int bID, int x_from, int y_from, bool isNew);
    void PassNewBomb(const std::string& from, int bID, int x_from, int y_from);
    void PassFlask(const std::string& from, int x_from, int y_from, int type, int stype);

    // --- Objects in flight, from this client or others
    void ReceivePassStone(const NetMessage_SRV_PASS_STONE& message);
    void ReceivePassBomb(const NetMessage_SRV_PASS_BOMB& message);
    void ReceivePassFlask(const NetMessage_SRV_PASS_FLASK& message);

    // --- Landing, on the client that runs the board. If a move record is given, the stone belongs to that move.
    void AddStone(const std::string& to, int x, int y, int stoneLevel, int stoneBelong, CreateType type,
                  MoveArg* mvArg = nullptr);
    void AddBomb(const std::string& to, int x, int y, int bID, float timer, CreateType type);
    void ApplyFlask(const std::string& to, const GhostEvent::_fl& flask);  // on all clients

    // --- Bombs
    float GetBombInterval(int bID) const;  // seconds until it explodes
    bool IsPassingBomb(int bID) const;     // being passed; its timer is stopped
    void ExplodeBomb(const std::string& to, int x, int y);
    // Raises the events for picture and sound; on boards controlled elsewhere nothing else happens.
    void AnnounceExplosion(const std::string& to, int x, int y) const;

private:
    static const DebugSettings& Tuning();
    void WarnOfFirstStone();
    void DropStones();
    void PickOwnCell();
    void IndicateOwnStone(float seconds) const;
    void LandPasses();
    void Land(const PassState& pass);
    void LandFlask(const PassState& pass);
    void UpdateBombTimers();
    void PunishIdle();
    void AddIdlePenalty(const std::string& uID, TileMap& tileMap);
    void ChargeBombs(TileMap& tileMap, const std::string& uID);
    // Finds sender, receiver and a cell on the receiver's board. Returns false if there is no receiver.
    bool SetEndpoints(NetMessage_SRV_PASS& message, const std::string& from, int x_from, int y_from) const;
    void SetEndpoints(NetMessage_SRV_PASS& message, const PlayerState& from, const PlayerState& to) const;
    PassState NewPass(const NetMessage_SRV_PASS& message) const;
    void Register(const PassState& pass, IndicatorType type, int level, int from);
    void RemovePassedBomb(const PassState& pass);
    // Changes outside a move, sent after a snapshot of the previous state. The others also show them here.
    void Publish(const std::string& uID, GhostEvent change);
    void PublishCreates(const std::string& uID, CreateEvent event);
    void PublishRemove(const std::string& uID, int x, int y, RemoveType type);
    void TellHit(const std::string& uID, const Tile& diamond);

    std::vector<Cell> _l_emptyTiles;
};

}  // namespace GC
