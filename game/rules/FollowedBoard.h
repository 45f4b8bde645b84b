#pragma once

#include "game/records/PlayerState.h"
#include "game/rules/GhostData.h"
#include "game/rules/TileMap.h"

#include <array>
#include <limits>
#include <memory>
#include <optional>
#include <string>
#include <vector>

// A player's board in a match, as the server knows it: it follows the messages of the client that runs the board, by
// the same rules as the games of the others.
//
// The messages tell everything in the order in which it happened on the board, so a snapshot must equal it. Only an
// exchange brings another board: the server knows which ones the two clients can have received.
class FollowedBoard {
public:
    // What flies to a cell and hasn't landed yet, according to the messages.
    struct Landing {
        enum class Kind { Stone, Bomb, FlaskB, FlaskC };
        Kind m_kind = Kind::Stone;
        Cell m_cell;
        int i_value = 0;       // strength of a stone, ID of a bomb, ValueOfFlask
        int i_lost = 0;        // levels that a flask C takes
        double d_since = NEW;  // when IsOverdue first saw it
        static constexpr double NEW = std::numeric_limits<double>::max();
        static constexpr double EXCUSED = std::numeric_limits<double>::infinity();  // needn't be told
        static int ValueOfFlask(int from, int stype) { return 4 * from + stype; }
    };
    // What the last slide allows its player to do to others.
    struct Earned {
        int i_skills = 0, i_throws = 0;
        int i_strength = 0;  // of thrown stones
        int i_damage = 0;    // to all stones
    };

    std::shared_ptr<PlayerState> m_player = std::make_shared<PlayerState>();  // as the games keep it
    Earned m_earned;
    std::vector<Landing> l_landings;
    int i_falls = 0;     // stones that have fallen on it by themselves
    int i_maxFalls = 0;  // can have fallen by now
    int i_explosions = 0;
    int i_damage = 0;  // that others may have done to its stones by Quiller's skill

    void Begin(const PlayerState& player, float matchStart, int seat);  // empty
    bool IsEmpty() const { return m_tiles.Count() == 0; }
    bool IsFull() const;
    bool HasCell(int x, int y) const { return m_board.HasCell(x, y); }
    // Returns false if the message can't be true.
    bool Follow(const GhostData& data);
    bool Equals(const GhostSync& sync) const { return ToLevels(sync) == Now(); }
    // Whether something that has landed should have been told long ago. Call it every second: it notes what is new.
    bool IsOverdue(double now);
    static constexpr double MAX_OMISSION = 15;  // seconds
    // Lands what nobody has told: so many stones that should have fallen by now, and what others threw before this
    // time.
    void CatchUp(int falls, double thrownBefore = Landing::EXCUSED);
    bool Build();  // what an idle player gets; false if nothing fits

    GhostSync Snapshot() const;
    void Show(const GhostSync& sync);
    bool TakeBomb(int bomb);  // passed on; false if it isn't here
    static void Exchange(FollowedBoard& caster, FollowedBoard& other);

private:
    using Levels = std::array<int8_t, GhostSync::CELLS>;
    struct Exchanged {
        std::vector<Levels> l_boards;  // one of which it receives
        double d_since = Landing::NEW;
    };

    static Levels ToLevels(const GhostSync& sync);
    Levels Now() const;
    void Remember(const Levels& board);
    bool Receive(const GhostSync& sync);
    bool Change(const GhostEvent& change);
    bool Slide(const GhostEvent& change);
    void Earn(MoveArg& arg);
    bool Place(const CreateEventInfo& info);
    bool Remove(Cell cell, int level);
    bool Land(const GhostEvent::_fl& flask);
    bool Damage(int points);
    std::optional<Landing> TakeLanding(Landing::Kind kind, Cell cell, int value);
    bool Fall(const Tile& there);

    float f_matchStart = 0;
    TileMap m_board;
    TileInstances m_tiles;
    std::vector<Levels> l_history;       // the last boards that others have seen, the newest last
    std::vector<Exchanged> l_exchanges;  // that its messages haven't told yet
    int i_hits = 0;                      // falls that hit a stone or diamond, which costs no further cell
    double d_expectedHits = 0;
};
