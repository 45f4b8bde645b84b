#pragma once

#include "engine/base/Event.h"
#include "game/records/ResultData.h"
#include "game/records/RoomState.h"
#include "game/rules/Abs_.h"

#include <cmath>
#include <functional>
#include <memory>
#include <string>
#include <vector>

struct GhostIDSync_Serialized;
struct GhostData;
struct GhostSync;
struct NetMessage_SKILL;
struct NetMessage_SRV_CHAR;
struct NetMessage_SRV_FINISH;
struct NetMessage_SRV_PASS_BOMB;
struct NetMessage_SRV_PASS_FLASK;
struct NetMessage_SRV_PASS_STONE;
struct NetMessage_SRV_REJOIN;
struct NetMessage_SYNC;
class TileMap;

namespace GC {

// The match that this session takes part in: the players, who controls which board, who dropped out and when, and the
// result.
//
// Each client controls some of the boards: its own and, if it is the room's host, those of computer players and of
// disconnected players. It sends their changes through the callbacks below, and the other clients apply them.
//
// Players are identified by user ID. Messages use their seat, 1 to 4, instead.
// Sources: GC_Multiplayer.cpp (players), ...Match (start to finish), ...Result, ...Messages.
class GC_Multiplayer : public Abs_ {
public:
    using Abs_::Abs_;

    using Player = std::shared_ptr<PlayerState>;

    static inline Event<> OnSyncMetaData{"GC_Multiplayer.OnSyncMetaData"};  // the players or their data have changed
    static inline Event<std::string> OnFinish{"GC_Multiplayer.OnFinish"};   // the player has dropped out or won
    static inline Event<> OnSelfFinish{"GC_Multiplayer.OnSelfFinish"};
    static inline Event<> OnAllFinish{"GC_Multiplayer.OnAllFinish"};  // once per match
    // Raised after a message was applied.
    static inline Event<std::string, const NetMessage_SKILL&> OnReceiveSkill{"GC_Multiplayer.OnReceiveSkill"};
    static inline Event<const NetMessage_SRV_FINISH&> OnReceiveFinish{"GC_Multiplayer.OnReceiveFinish"};
    static inline Event<const NetMessage_SRV_PASS_STONE&> OnReceivePassStone{"GC_Multiplayer.OnReceivePassStone"};
    static inline Event<const NetMessage_SRV_PASS_BOMB&> OnReceivePassBomb{"GC_Multiplayer.OnReceivePassBomb"};
    static inline Event<const NetMessage_SRV_PASS_FLASK&> OnReceivePassFlask{"GC_Multiplayer.OnReceivePassFlask"};

    // --- Callbacks to the room, set by the code that connects the session. Missing ones are skipped.
    std::function<void(const NetMessage_SYNC&)> OnSendGhostData;
    std::function<void(const NetMessage_SKILL&)> OnSendSkill;
    std::function<void(const NetMessage_SRV_PASS_STONE&)> OnSendPassStone;
    std::function<void(const NetMessage_SRV_PASS_BOMB&)> OnSendPassBomb;
    std::function<void(const NetMessage_SRV_PASS_FLASK&)> OnSendPassFlask;
    std::function<void(const NetMessage_SRV_FINISH&)> OnSendFinish;
    std::function<void(const NetMessage_SRV_CHAR&)> OnSendChar;
    std::function<void(const std::string&)> OnSetName;
    std::function<void()> OnVoteRestart;
    std::function<bool()> a_isHost;  // whether this client is the host; missing: no room, so it is
    // Whether a player, or the host who controls their board, can't be reached at the moment.
    std::function<bool(const std::string& uID)> a_isOutOfReach;
    std::function<double()> a_clock;  // the room's clock in seconds; missing: the clock of the last room
    // Clock and name of the last room, also after leaving it. Set by the connection.
    static inline double (*a_lastClock)() = nullptr;
    static inline std::string (*a_lastRoom)() = nullptr;

    std::string s_selfID;           // the local player's ID; empty outside a match
    std::vector<Player> l_players;  // in the order in which they joined
    RoomState room;
    ResultData resultData;           // of the last match
    bool b_started = false;          // a match has begun
    bool b_private = false;          // private matches give no rewards
    bool b_finished = false;         // all players have finished
    bool b_inProgress = false;       // the local player hasn't finished and can rejoin after a pause
    std::string s_inProgressRoom;    // the room to rejoin
    float f_lastSeenMatchStart = 0;  // start time of the last match whose result the local player has seen

    // --- Players. Functions return null for unknown ones.
    PlayerState* selfPlayer() const { return GetPlayerByID(s_selfID); }
    int i_selfIndex() const;  // the local player's seat, or -1
    PlayerState* GetPlayerByID(const std::string& uID) const;
    PlayerState* GetPlayerByIndex(int seat) const;
    bool HasPlayerByID(const std::string& uID) const { return GetPlayerByID(uID) != nullptr; }
    bool HasPlayerByIndex(int seat) const { return GetPlayerByIndex(seat) != nullptr; }
    std::string GetID(int seat) const;  // empty after logging an error if the seat is free
    int GetUnfinishedPlayers() const;
    // The next player still in the match, in ascending or descending order of seats, wrapping around.
    PlayerState* GetLastPlayer(const PlayerState& player) const { return Neighbour(player, 1); }
    PlayerState* GetNextPlayer(const PlayerState& player) const { return Neighbour(player, -1); }

    // --- Control of boards. The returned lists are reused by the next call.
    bool IsHost() const { return !a_isHost || a_isHost(); }
    double Clock() const;  // the room's clock
    bool IsSelf(const std::string& uID) const { return uID == s_selfID; }
    bool IsOutOfReach(const std::string& uID) const { return a_isOutOfReach && a_isOutOfReach(uID); }
    bool IsAuthoritative(const std::string& uID) const;
    const std::vector<std::string>& GetAuthoritativePlayerIDs() const;  // the local player first
    const std::vector<std::string>& GetAuthoritativeAIIDs() const;      // those that the host controls for others

    // --- The list of players, updated from the room
    void AddPlayer(const PlayerState& player, int seat);
    void RemovePlayer(const std::string& uID);
    void UpdatePlayer(const PlayerState& player);
    void SetDisconnected(const std::string& uID, bool isGone);  // meanwhile the host controls their board
    // full: includes the local player's data and the state of the match. Ignored if the local player isn't in the list.
    void UpdatePlayerList(const std::vector<PlayerState>& players, bool full);

    // --- Bombs
    BombState* GetBombByID(int bID);
    bool HasBombByID(int bID) { return GetBombByID(bID) != nullptr; }
    bool BombBelongsTo(int bID, const std::string& uID) const;
    void AddOrUpdateBomb(int bID, float timer, int charge);
    void AddUnknownBombs(const TileMap& tileMap);
    void RemoveBomb(int bID);

    // --- Start and end of a match
    void Init() override;
    void Update() override;
    void Start(double timestamp, const std::string& roomID);  // by the room's clock; play starts 6 seconds later
    void Restart();                                           // the same players with empty boards
    void Reset(bool resetProgress);                           // removes all players; false keeps the room to rejoin
    void SendFinish(const std::string& uID, bool win);        // a player controlled here has dropped out or won
    void SendForfeit(const std::string& uID);
    void ReceiveFinish(const NetMessage_SRV_FINISH& message);
    void SelfFinish();
    bool HasSeenEnd() const { return std::abs(room.f_startTime - f_lastSeenMatchStart) < 1; }  // of the current match
    // Ends what finished during the local player's absence; also their own game, unless they are only watching.
    void FinishRejoin(bool looksOn);
    // The local player leaves and won't learn whether players who can't be reached return: their boards ended when they
    // were last heard.
    void StopWaiting();

    // --- Result
    // Ranks the players and, in public matches, rewards the local player. If their place has improved since the last
    // call, because another player's message arrived late, pays the difference.
    void CalculateResult();
    bool HasPlaceImproved() const;                          // whether CalculateResult would now pay more
    void UpdateResultDataRanking();                         // based on the current state
    void UpdateResultDataPlaces(ResultData& result) const;  // based on the current places

    // --- Effects of a move. The move itself is sent first: passes and skills wait between these calls.
    void BeginMove() { b_isMoving = true; }
    void EndMove();                                 // now they are executed in order
    void RunAfterMove(std::function<void()> step);  // immediately if no move is being processed
    void SendSnapshot(const std::string& uID);      // does nothing for boards that are controlled elsewhere
    // The server's copy of a board that is controlled here, because both differ. The server ignores changes of the
    // board until it receives the same snapshot.
    void CorrectBoard(const std::string& uID, const GhostSync& sync);

    // --- Messages
    void SendGhostData(const NetMessage_SYNC& message);
    void SendSkill(const std::string& uID, const std::string& ID, int lvl, const std::vector<int>& players);
    void SendPassStone(const NetMessage_SRV_PASS_STONE& message);
    void SendPassBomb(const NetMessage_SRV_PASS_BOMB& message);
    void SendPassFlask(const NetMessage_SRV_PASS_FLASK& message);
    void SendChar(const std::string& uID, const std::string& cID);
    void SendName(const std::string& name);
    void SendVoteRestart();
    void ReceiveGhostData(const std::string& uID, const GhostData& data);
    void ReceiveSkill(const NetMessage_SKILL& message);
    void ReceivePassStone(const NetMessage_SRV_PASS_STONE& message);
    void ReceivePassBomb(const NetMessage_SRV_PASS_BOMB& message);
    void ReceivePassFlask(const NetMessage_SRV_PASS_FLASK& message);

    // --- Rejoining: the host sends the whole match
    NetMessage_SRV_REJOIN GetRejoinMsg() const;
    std::vector<GhostIDSync_Serialized> GetCurrentGhostSyncs() const;
    void Rejoin(const NetMessage_SRV_REJOIN& message);
    void SyncGhosts(const std::vector<GhostIDSync_Serialized>& syncs);

private:
    PlayerState* Neighbour(const PlayerState& player, int step) const;
    PlayerState& FindOrAddPlayer(const std::string& uID);  // adds unknown players
    void ApplyPlayerData(PlayerState& stored, const PlayerState& told, bool full);
    void MakeBoard(const PlayerState& player);
    bool LastManSurvived(const std::string& uID) const;
    bool IsDeserted() const;
    void WaitForAbsent();
    void FinishAbsent();
    void DeclareWinner();
    bool Finish(const std::string& uID, float time, bool win);
    void AssignPlaces();
    void FinishIfOver();
    void SendOwnSnapshots();

    bool b_isMoving = false;
    float f_desertedSeconds = 0;  // seconds since the last player who is there has finished
    int i_rewardedPlace = 0;      // 0: not rewarded yet
    std::vector<std::function<void()>> l_afterMove;
    float f_snapshotTimer = 0;  // seconds until all boards controlled here are sent; 0: not running
    mutable std::vector<std::string> l_authoritativeIDs, l_authoritativeAIIDs;
};

}  // namespace GC
