#pragma once

#include "engine/base/Event.h"
#include "game/core/rules/Abs_.h"
#include "game/core/rules/GhostPlayer.h"

#include <map>
#include <memory>

struct GhostData;

namespace GC {

// The boards of the other participants of a match. Records of others aren't replayed yet.
class GC_Ghost : public Abs_ {
public:
    // Whose board, and what changed on it, whoever changed it.
    static inline Event<std::string, const MoveEvent&> OnMove{"GC_Ghost.OnMove"};
    static inline Event<std::string, const CreateEvent&> OnCreate{"GC_Ghost.OnCreate"};
    static inline Event<std::string, const RemoveEvent&> OnRemove{"GC_Ghost.OnRemove"};
    static inline Event<std::string, const UpgradeEvent&> OnUpgrade{"GC_Ghost.OnUpgrade"};

    std::map<std::string, std::unique_ptr<GhostPlayer>> d_players;

    void Init() override { d_players.clear(); }
    void CreateGhostEntry(const std::string& id);  // of the side that his character has
    void RemoveGhostEntry(const std::string& id) { d_players.erase(id); }
    bool HasGhostEntry(const std::string& id) const { return d_players.contains(id); }
    GhostPlayer* GetPlayer(const std::string& id);  // or none
    void ReceiveGhostData(const std::string& /*id*/, const GhostData& /*data*/) {}
    void SyncGhostData(const std::string& /*id*/, const GhostData& /*data*/) {}
    void Disable_mv(const std::string& /*id*/, float /*seconds*/) {}  // it takes no slides and snapshots
    void Restart() {}
};

}  // namespace GC
