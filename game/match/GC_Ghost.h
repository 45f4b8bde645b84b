#pragma once

#include "engine/base/Event.h"
#include "game/rules/Abs_.h"
#include "game/rules/GhostPlayer.h"

#include <map>
#include <memory>

struct GhostData;
struct GhostEvent;
struct PassState;

namespace GC {

// The boards of the other players in a match. Boards controlled by this client are changed by the rules of the match;
// all others only follow the messages of the clients that control them, using the same rules. So this client can take
// over each board as the others know it.
//
// Raises the events for every change of these boards, whatever its cause. Listeners must copy what they keep.
class GC_Ghost : public Abs_ {
public:
    using Abs_::Abs_;

    // The first argument is the board's owner.
    static inline Event<std::string> OnStart{"GC_Ghost.OnStart"};
    static inline Event<std::string> OnSync{"GC_Ghost.OnSync"};  // the whole board may have changed
    static inline Event<std::string> OnSyncNow{"GC_Ghost.OnSyncNow"};
    static inline Event<std::string, const MoveEvent&> OnMove{"GC_Ghost.OnMove"};
    static inline Event<std::string, const CreateEvent&> OnCreate{"GC_Ghost.OnCreate"};
    static inline Event<std::string, const RemoveEvent&> OnRemove{"GC_Ghost.OnRemove"};
    static inline Event<std::string, const UpgradeEvent&> OnUpgrade{"GC_Ghost.OnUpgrade"};
    static inline Event<std::string, const ShuffleEvent&> OnShuffle{"GC_Ghost.OnShuffle"};
    // The undone operation, or null.
    static inline Event<std::string, const EventStack*> OnReverse{"GC_Ghost.OnReverse"};
    static inline Event<std::string> OnRetry{"GC_Ghost.OnRetry"};
    static inline Event<std::string> OnFinish{"GC_Ghost.OnFinish"};
    // After a message was applied.
    static inline Event<std::string, const GhostData&> OnProcessData{"GC_Ghost.OnProcessData"};

    std::vector<std::string> l_IDs;  // in the order in which they were added
    std::map<std::string, std::unique_ptr<GhostPlayer>> d_players;

    void Init() override;
    void Update() override;

    void CreateGhostEntry(const std::string& id);  // creates an empty board with the size for the player's character
    void RemoveGhostEntry(const std::string& id);
    bool HasGhostEntry(const std::string& id) const { return d_players.contains(id); }
    GhostPlayer* GetPlayer(const std::string& id);  // null if unknown

    // Applies a message from the board's owner. Ignored for boards controlled here.
    void ReceiveGhostData(const std::string& id, const GhostData& data);
    // Also applies to boards that this client controls from now on.
    void SyncGhostData(const std::string& id, const GhostData& data);
    // This board was exchanged. The client that controls it sends the new one; its messages before are about the old
    // one, and ignored. If that client leaves before, its successor sends it.
    void TellExchange(const std::string& id);
    void Restart() {}  // nothing to do: the first message of the next round contains the board

private:
    void ProcessData(GhostPlayer& player, const GhostData& data);
    void Sync(GhostPlayer& player, const GhostSync& sync);
    void Apply(GhostPlayer& player, const GhostEvent& ev);
    void Slide(GhostPlayer& player, const GhostEvent& ev);
    void Create(GhostPlayer& player, const CreateEvent& told);
    void PlaceBomb(GhostPlayer& player, const CreateEventInfo& told, std::vector<CreateEventInfo>& creates);
    void Rewind(GhostPlayer& player);
    void RemoveBomb(GhostPlayer& player, Cell cell);
    void RemoveStone(GhostPlayer& player, Cell cell);
    void Remove(GhostPlayer& player, const std::vector<Cell>& cells, RemoveType type);
    void Upgrade(GhostPlayer& player, Cell cell);
};

}  // namespace GC
