#pragma once

#include "game/rules/GC_TileMap.h"

#include <map>

namespace GC {

// Computer players. The room's host plays their boards, and those of disconnected players, with a pause before each
// swipe.
class GC_AI : public Abs_ {
public:
    using Abs_::Abs_;

    struct ThinkTimer {
        float timer = 0;  // seconds until the next move
        int type = 0;     // 0 to 3: preferred directions
        int aiType = 1;   // 1 swipes in any reasonable direction, 2 and 3 choose the best; each type has its own speed

        static ThinkTimer Draw();
    };
    // By player; includes all players that this client has ever controlled.
    std::map<std::string, ThinkTimer> d_thinkTimer;

    void Start_Survival();  // a match starts: places the first tiles
    void Update() override;
    // Restarts the pause; shorter during a series of merges.
    void ResetTimer(const std::string& _ID, bool _predictMulti);

    // Makes one move. Returns true if the next move can continue with the merged tile.
    bool NextMove(const std::string& _ID, int _type, int _aiType);
    const MoveEvent* Move(const std::string& _ID, MoveDirection _movDirection);  // null: no move possible

    // Chooses a direction. Optionally lists the tiles that it merges, except for aiType 1.
    static MoveDirection GetNextBestMove(const TileMap& _tileMap, int _type, int _aiType,
                                         std::vector<std::string>* _mergingIDs);
    // The value of the merges in a direction; -1 if nothing would move.
    static int GetMoveScore(const TileMap& _tileMap, MoveDirection _direction, std::vector<std::string>* _mergingIDs);

private:
    void AddFirstTile(const std::string& uID, std::vector<CreateEventInfo>& creates);
    void PublishMove(const std::string& uID, MoveDirection direction, const std::vector<CreateEventInfo>& creates);

    std::vector<std::string> _mergingIDs_nextMove, _l_ids;  // temporary lists
};

}  // namespace GC
