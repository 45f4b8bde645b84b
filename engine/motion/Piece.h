#pragma once

#include "engine/motion/Timeline.h"

#include <string>

// The implementation of timelines: pooled pieces and the player that runs them. Used only within engine/motion.
namespace Motion {

enum class PieceKind : uint8_t { Call, Tween, Sequence };

// The states of a piece during one pass of its parent.
enum class Phase : uint8_t {
    Waiting,
    Running,
    Completing,  // a tween that has shown its final value, before its completion call
    Done,
};

// State that is reset each time a piece is taken from the pool.
struct PieceState {
    PieceKind m_kind = PieceKind::Call;
    Phase m_phase = Phase::Waiting;
    LoopKind m_loopKind = LoopKind::Restart;
    Ease m_ease = DEFAULT_EASE;
    bool b_hasCurve = false;
    bool b_isReversed = false;     // plays backwards in the current pass of the parent
    bool b_hasStartValue = false;  // the start value is known
    bool b_isUnscaled = false;
    bool b_isPaused = false;
    bool b_hasStepped = false;  // no more pieces can be added
    bool b_isAlive = false;
    bool b_mustComplete = false;  // was running when all timelines were completed
    int i_loops = 1;
    int i_pass = 0;
    int i_sinceFrame = 0;    // doesn't advance in the frame in which it was built or resumed
    int i_activeLoops = 0;   // number of loops using it; can't be reused meanwhile
    int i_commandCount = 0;  // incremented by each command from outside, which stops a running loop

    double d_startTime = 0;  // start time within a pass of the parent
    double d_delay = 0;
    double d_duration = 0;       // of one pass
    double d_position = 0;       // only for top-level pieces
    double d_lastStartTime = 0;  // start time of the piece added last

    Piece* m_parent = nullptr;
    Piece* m_first = nullptr;  // children in the order in which they were added
    Piece* m_last = nullptr;
    Piece* m_next = nullptr;  // next sibling, or next in the free list
    Piece* m_previous = nullptr;
    int i_index = -1;  // index among the top-level pieces

    Ref<const Tracked> m_target;
    Ref<const Tracked> m_idObject;
};

struct Piece : PieceState {
    uint32_t i_generation = 0;
    Sampler m_sample;
    MotionCall m_onStart;  // for a callback piece: the callback itself
    MotionCall m_onUpdate;
    MotionCall m_onComplete;
    std::string s_id;  // this and the curve keep their memory when the piece is reused
    Curve m_curve{std::vector<Curve::Key>{}};

    double PlayDuration() const;  // all passes, without the delay
    double TotalDuration() const { return d_delay + PlayDuration(); }
    double LeadingDelay() const { return b_isReversed ? 0 : d_delay; }
    bool IsPassReversed() const;
    double StartTimeIn(const Piece& parent) const;  // within the current pass of the parent
    float FactorAt(double local) const;             // with easing
};

// Times within a microsecond count as equal, so that rounding errors don't cost a frame.
constexpr double TOLERANCE = 1e-6;

// --- the pool
Piece& Acquire(PieceKind kind);  // active and without a parent
void Release(Piece& piece);      // clears handles immediately; the memory is reused when no loop needs it
void Recycle(Piece& piece);      // only for loops that held the piece
void Reserve(int pieces);

// --- top-level pieces
void Attach(Piece& piece);
void Detach(Piece& piece);

// --- commands, safe to call from any callback
void Pause(Piece& piece);
void Play(Piece& piece);
void CompleteNow(Piece& piece);
void GoTo(Piece& piece, double seconds);

}  // namespace Motion
