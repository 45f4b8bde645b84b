#pragma once

#include "engine/base/Event.h"
#include "game/records/ResultData.h"
#include "game/records/RoomState.h"
#include "game/rules/Abs_.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

struct GhostIDSync_Serialized;
struct GhostData;
struct NetMessage_SKILL;
struct NetMessage_SRV_CHAR;
struct NetMessage_SRV_FINISH;
struct NetMessage_SRV_PASS_BOMB;
struct NetMessage_SRV_PASS_FLASK;
struct NetMessage_SRV_PASS_STONE;
struct NetMessage_SRV_REJOIN;
struct NetMessage_SYNC;

namespace GC {

// The match that this session takes part in: who plays, who runs which board, who dropped out when, and what it
// brought.
//
// A client decides for the boards that it runs: its own and, as the room's host, those of computer opponents and of
// players who lost their connection. All others are told, by the hooks below, and mirror what they hear.
//
// Players are known by their user ID. Their seat, 1 to 4, stands for them in messages alone.
// Sources: GC_Multiplayer.cpp (players), ...Match (start to finish), ...Result, ...Messages.
class GC_Multiplayer : public Abs_ {
public:
    using Abs_::Abs_;

    using Player = std::shared_ptr<PlayerState>;

    static inline Event<> OnSyncMetaData{"GC_Multiplayer.OnSyncMetaData"};  // who plays, or how, has changed
    static inline Event<std::string> OnFinish{"GC_Multiplayer.OnFinish"};   // that player is out, or has won
    static inline Event<> OnSelfFinish{"GC_Multiplayer.OnSelfFinish"};
    static inline Event<> OnAllFinish{"GC_Multiplayer.OnAllFinish"};  // once a match
    // After a message was applied.
    static inline Event<std::string, const NetMessage_SKILL&> OnReceiveSkill{"GC_Multiplayer.OnReceiveSkill"};
    static inline Event<const NetMessage_SRV_FINISH&> OnReceiveFinish{"GC_Multiplayer.OnReceiveFinish"};
    static inline Event<const NetMessage_SRV_PASS_STONE&> OnReceivePassStone{"GC_Multiplayer.OnReceivePassStone"};
    static inline Event<const NetMessage_SRV_PASS_BOMB&> OnReceivePassBomb{"GC_Multiplayer.OnReceivePassBomb"};
    static inline Event<const NetMessage_SRV_PASS_FLASK&> OnReceivePassFlask{"GC_Multiplayer.OnReceivePassFlask"};

    // --- To the room. Whoever leads the session sets them; an absent one is skipped.
    std::function<void(const NetMessage_SYNC&)> OnSendGhostData;
    std::function<void(const NetMessage_SKILL&)> OnSendSkill;
    std::function<void(const NetMessage_SRV_PASS_STONE&)> OnSendPassStone;
    std::function<void(const NetMessage_SRV_PASS_BOMB&)> OnSendPassBomb;
    std::function<void(const NetMessage_SRV_PASS_FLASK&)> OnSendPassFlask;
    std::function<void(const NetMessage_SRV_FINISH&)> OnSendFinish;
    std::function<void(const NetMessage_SRV_CHAR&)> OnSendChar;
    std::function<void(const std::string&)> OnSetName;
    std::function<void()> OnVoteRestart;
    std::function<bool()> a_isHost;   // whether this client is the host; none: there is no room, and it is
    std::function<double()> a_clock;  // the room's, in seconds; none: that of the last one
    // Of the room that was joined last, also after it was left: its clock and its name. The connection tells them.
    static inline double (*a_lastClock)() = nullptr;
    static inline std::string (*a_lastRoom)() = nullptr;

    std::string s_selfID;           // the own player's; empty outside a match
    std::vector<Player> l_players;  // in the order in which they came
    RoomState room;
    ResultData resultData;         // of the last match
    bool b_started = false;        // a match has begun
    bool b_private = false;        // a room among friends brings no rewards
    bool b_finished = false;       // everybody has finished
    bool b_inProgress = false;     // the own part isn't over: to be taken up again after a pause
    std::string s_inProgressRoom;  // there
    bool b_hasSeenEnd = false;     // the own part is over, and the player knows

    // --- Who plays. None for whom the match doesn't know.
    PlayerState* selfPlayer() const { return GetPlayerByID(s_selfID); }
    int i_selfIndex() const;  // the own seat, or -1
    PlayerState* GetPlayerByID(const std::string& uID) const;
    PlayerState* GetPlayerByIndex(int seat) const;
    bool HasPlayerByID(const std::string& uID) const { return GetPlayerByID(uID) != nullptr; }
    bool HasPlayerByIndex(int seat) const { return GetPlayerByIndex(seat) != nullptr; }
    std::string GetID(int seat) const;  // empty, with a line in the log, when nobody sits there
    int GetUnfinishedPlayers() const;
    // The nearest player still in the match, in the seats above his own, or below; round the table.
    PlayerState* GetLastPlayer(const PlayerState& player) const { return Neighbour(player, 1); }
    PlayerState* GetNextPlayer(const PlayerState& player) const { return Neighbour(player, -1); }

    // --- Who runs which board. The lists are filled again by the next call.
    bool IsHost() const { return !a_isHost || a_isHost(); }
    double Clock() const;  // the room's
    bool IsSelf(const std::string& uID) const { return uID == s_selfID; }
    bool IsAuthoritative(const std::string& uID) const;
    const std::vector<std::string>& GetAuthoritativePlayerIDs() const;  // the own one first
    const std::vector<std::string>& GetAuthoritativeAIIDs() const;      // those that the host runs for others

    // --- The list of players, as the room tells it
    void AddPlayer(const PlayerState& player, int seat);
    void RemovePlayer(const std::string& uID);
    void UpdatePlayer(const PlayerState& player);
    void SetDisconnected(const std::string& uID, bool isGone);  // the host runs his board meanwhile
    // full: the own record, too, and what the match alone knows. Ignored when the own player isn't in it.
    void UpdatePlayerList(const std::vector<PlayerState>& players, bool full);

    // --- Bombs
    BombState* GetBombByID(int bID);
    bool HasBombByID(int bID) { return GetBombByID(bID) != nullptr; }
    bool BombBelongsTo(int bID, const std::string& uID) const;
    void AddOrUpdateBomb(int bID, float timer, int charge);
    void RemoveBomb(int bID);

    // --- From start to finish
    void Init() override;
    void Update() override;
    void Start(double timestamp, const std::string& roomID);  // on the room's clock; play begins 6 seconds later
    void Restart();                                           // the same players again, on empty boards
    void Reset(bool resetProgress);                           // nobody plays; false keeps where to come back to
    void SendFinish(const std::string& uID, bool win);        // a player whose board runs here is out, or has won
    void SendForfeit(const std::string& uID);
    void ReceiveFinish(const NetMessage_SRV_FINISH& message);
    void SelfFinish();
    void FinishRejoin(bool looksOn);  // what ended while the own player was away; his part, unless he looks on

    // --- What it brought
    void CalculateResult();          // ranks and, in a public room, rewards the own player: once a match
    void UpdateResultDataRanking();  // by what is known now
    void UpdateResultDataPlaces(ResultData& result) const;  // as the places stand

    // --- What a move sets off. Its own record goes out first: between these calls passes and skills wait.
    void BeginMove() { b_isMoving = true; }
    void EndMove();                              // now they happen, in their order
    void AfterMove(std::function<void()> step);  // at once when no move is worked out
    // What each client works out for itself may differ: whoever runs the board sends it whole, a little later.
    void SendSnapshotIn(float seconds, const std::string& uID);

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

    // --- Coming back: the host tells the whole match
    NetMessage_SRV_REJOIN GetRejoinMsg() const;
    std::vector<GhostIDSync_Serialized> GetCurrentGhostSyncs() const;
    void Rejoin(const NetMessage_SRV_REJOIN& message);
    void SyncGhosts(const std::vector<GhostIDSync_Serialized>& syncs);

private:
    struct Snapshot {
        std::string s_uID;
        float f_seconds;
    };

    PlayerState* Neighbour(const PlayerState& player, int step) const;
    PlayerState& Stored(const std::string& uID);  // new when he isn't known
    void Take(PlayerState& stored, const PlayerState& told, bool full);
    void MakeBoard(const PlayerState& player);
    bool LastManSurvived(const std::string& uID) const;
    void DeclareWinner();
    bool Finish(const std::string& uID, float time, bool win);
    void SettlePlaces();
    void FinishIfAll();
    void SendDueSnapshots();
    void SendOwnSnapshots();

    bool b_isMoving = false, b_isRewarded = false;
    std::vector<std::function<void()>> l_afterMove;
    std::vector<Snapshot> l_snapshots;
    mutable std::vector<std::string> l_authoritative, l_authoritativeAI;
};

}  // namespace GC
