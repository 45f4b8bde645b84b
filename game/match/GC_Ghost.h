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

// The boards of the other participants of a match. Those that this client runs itself are changed by the match's rules;
// all others follow what their owners' clients tell, by the same rules as the own board.
//
// Views hear of every change of these boards here, whoever made it. They copy what they keep.
class GC_Ghost : public Abs_ {
public:
    using Abs_::Abs_;

    // Whose board comes first.
    static inline Event<std::string> OnStart{"GC_Ghost.OnStart"};
    static inline Event<std::string> OnSync{"GC_Ghost.OnSync"};  // it may look different altogether
    static inline Event<std::string> OnSyncNow{"GC_Ghost.OnSyncNow"};
    static inline Event<std::string, const MoveEvent&> OnMove{"GC_Ghost.OnMove"};
    static inline Event<std::string, const CreateEvent&> OnCreate{"GC_Ghost.OnCreate"};
    static inline Event<std::string, const RemoveEvent&> OnRemove{"GC_Ghost.OnRemove"};
    static inline Event<std::string, const UpgradeEvent&> OnUpgrade{"GC_Ghost.OnUpgrade"};
    static inline Event<std::string, const ShuffleEvent&> OnShuffle{"GC_Ghost.OnShuffle"};
    static inline Event<std::string, const EventStack*> OnReverse{"GC_Ghost.OnReverse"};  // what was undone, or none
    static inline Event<std::string> OnRetry{"GC_Ghost.OnRetry"};
    static inline Event<std::string> OnFinish{"GC_Ghost.OnFinish"};
    static inline Event<std::string, const GhostData&> OnProcessData{"GC_Ghost.OnProcessData"};  // applied, all of it

    std::vector<std::string> l_IDs;  // in the order in which they came
    std::map<std::string, std::unique_ptr<GhostPlayer>> d_players;

    void Init() override;
    void Update() override;

    void CreateGhostEntry(const std::string& id);  // an empty board of the side that his character has
    void RemoveGhostEntry(const std::string& id);
    bool HasGhostEntry(const std::string& id) const { return d_players.contains(id); }
    GhostPlayer* GetPlayer(const std::string& id);  // or none

    // What its owner's client tells of a board. Of those that run here nothing is taken.
    void ReceiveGhostData(const std::string& id, const GhostData& data);
    void SyncGhostData(const std::string& id, const GhostData& data) { ReceiveGhostData(id, data); }
    void Disable_mv(const std::string& id, float seconds);  // slides and snapshots on their way are of another board
    void Restart() {}                                       // the first record of the new round brings the board

private:
    void ProcessData(GhostPlayer& player, const GhostData& data);
    void Sync(GhostPlayer& player, const GhostSync& sync);
    void Apply(GhostPlayer& player, const GhostEvent& ev);
    void Slide(GhostPlayer& player, const GhostEvent& ev);
    void Create(GhostPlayer& player, const CreateEvent& told);
    void PlaceBomb(GhostPlayer& player, const CreateEventInfo& told, std::vector<CreateEventInfo>& creates);
    void Rewind(GhostPlayer& player);
    void TakeBomb(GhostPlayer& player, Cell cell);
    void TakeStone(GhostPlayer& player, Cell cell);
    void Remove(GhostPlayer& player, const std::vector<Cell>& cells, RemoveType type);
    void Upgrade(GhostPlayer& player, Cell cell);
};

}  // namespace GC
