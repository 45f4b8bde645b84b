#pragma once

#include "game/rules/GC_TileMap.h"

#include <map>

namespace GC {

// Computer opponents. The host of the room plays their boards, and those of people who lost their connection: as a
// player would, with a pause for thought before each swipe.
class GC_AI : public Abs_ {
public:
    using Abs_::Abs_;

    struct ThinkTimer {
        float timer = 0;  // seconds until the next move
        int type = 0;     // 0 to 3: which directions it likes
        int aiType = 1;   // 1 swipes any way that looks good, 2 and 3 take the best; each has a pace of its own

        static ThinkTimer Draw();
    };
    std::map<std::string, ThinkTimer> d_thinkTimer;  // by player; of all that this client has ever played

    void Start_Survival();  // a match begins: the first tiles of the boards that it plays
    void Update() override;
    void ResetTimer(const std::string& _ID, bool _predictMulti);  // thinks anew; shortly when a chain is under way

    // One move. True: the next one goes on with what this one merged.
    bool NextMove(const std::string& _ID, int _type, int _aiType);
    const MoveEvent* Move(const std::string& _ID, MoveDirection _movDirection);  // none: the board is stuck

    // With a list: the tiles that the chosen direction merges, but for aiType 1.
    static MoveDirection GetNextBestMove(const TileMap& _tileMap, int _type, int _aiType,
                                         std::vector<std::string>* _mergingIDs);
    // What its merges are worth; -1 when nothing would move.
    static int GetMoveScore(const TileMap& _tileMap, MoveDirection _direction, std::vector<std::string>* _mergingIDs);

private:
    void AddTile(const std::string& uID, std::vector<CreateEventInfo>& creates);
    void TellMove(const std::string& uID, MoveDirection direction, const std::vector<CreateEventInfo>& creates);

    std::vector<std::string> _mergingIDs_nextMove, _l_ids;  // scratch
};

}  // namespace GC
