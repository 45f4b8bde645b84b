// Runs the timelines: finds the next event and executes it.

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/motion/Piece.h"
#include "engine/scene/Frame.h"

#include <exception>
#include <limits>

namespace Motion {
namespace {

// In the order in which they were built. Empty entries are removed after each step.
std::vector<Piece*> l_topLevelPieces;
bool b_hasGaps = false;
int i_iterationDepth = 0;  // while positive, indices of l_topLevelPieces must not change

// A callback may do anything to the timeline that runs it, even end it. The loop keeps the piece's memory and stops
// after a callback that gave a command.
class LoopGuard {
public:
    explicit LoopGuard(Piece& root) : m_root(root), i_commandCount(root.i_commandCount) { ++m_root.i_activeLoops; }
    // Release leaves a piece alone while loops use it, so the last guard to go has to recycle it.
    ~LoopGuard() {
        if (--m_root.i_activeLoops == 0 && !m_root.b_isAlive) Recycle(m_root);
    }
    LoopGuard(const LoopGuard&) = delete;
    LoopGuard& operator=(const LoopGuard&) = delete;

    // GoTo and CompleteNow raise the count before they create their own guard, so they stop the
    // loops around them but not themselves.
    bool CanContinue() const { return m_root.b_isAlive && m_root.i_commandCount == i_commandCount; }

private:
    Piece& m_root;
    int i_commandCount;
};

// An exception in one callback must not stop other timelines.
template <class Call, class... Args>
void RunGuarded(Call& call, Args... args) {
    try {
        call(args...);
    } catch (const std::exception& error) {
        Log::Error("timelines: a callback failed: {}", error.what());
    } catch (...) {
        Log::Error("timelines: a callback failed");
    }
}

// The callback may replace itself while it runs.
void Run(const Piece& piece, MotionCall& place) {
    if (!place || piece.m_target.IsGone()) return;
    // Moved out first, so that a callback that assigns a new one to this place doesn't destroy
    // itself while it runs.
    MotionCall call = std::move(place);
    RunGuarded(call);
    // Put back for later updates and passes, unless the callback has set a successor.
    if (!place) place = std::move(call);
}

void Sample(Piece& piece, double local) {
    if (!piece.m_target.IsGone()) RunGuarded(piece.m_sample, piece.FactorAt(local), false);
}

// --- finding the next event

struct Next {
    Piece* m_piece = nullptr;
    double d_time = std::numeric_limits<double>::infinity();

    // At equal times the piece added first comes first.
    void Offer(Piece& piece, double time) {
        // A later offer wins only if it is more than a microsecond earlier: against 1.0, an offer
        // of 0.9999995 is refused. An infinite time is never accepted, so an endless tween has no
        // end event.
        if (time >= d_time - TOLERANCE) return;
        m_piece = &piece;
        d_time = time;
    }
};

// Begin is the time at which the piece starts, including its delay, measured from the start of the
// root. Each level adds its own delay, passes and child offsets on the way down.
void FindNext(Piece& piece, double begin, Next& next) {
    if (piece.m_phase == Phase::Done) return;
    const double start = begin + piece.LeadingDelay();
    // The children of a waiting sequence are not searched, because their phases are stale until
    // BeginPass resets them.
    if (piece.m_phase == Phase::Waiting) return next.Offer(piece, start);
    if (piece.m_kind == PieceKind::Tween || piece.m_phase == Phase::Completing) {
        return next.Offer(piece, start + piece.PlayDuration());
    }
    const double pass = start + piece.i_pass * piece.d_duration;
    for (Piece* child = piece.m_first; child; child = child->m_next) {
        FindNext(*child, pass + child->StartTimeIn(piece), next);
    }
    // Offered after the children, so that those ending together with the pass are finished before
    // the next pass resets them.
    next.Offer(piece, pass + piece.d_duration);
}

// --- executing it

// Resets a loop to its first value before it restarts.
void Rewind(Piece& piece) {
    // Goes from last to first, so that when several tweens change the same value, the one added
    // first writes last and its first value remains.
    for (Piece* child = piece.m_last; child; child = child->m_previous) {
        if (child->m_kind == PieceKind::Sequence) Rewind(*child);
        if (child->m_kind == PieceKind::Tween && child->b_hasStartValue) Sample(*child, 0);
    }
}

void BeginPass(Piece& piece, int pass) {
    // Must be set before IsPassReversed, which reads it.
    piece.i_pass = pass;
    const bool reversed = piece.IsPassReversed();
    for (Piece* child = piece.m_first; child; child = child->m_next) {
        child->m_phase = Phase::Waiting;
        child->b_isReversed = reversed;
    }
    // A pass that goes back and forth begins where the previous one ended, so only a restart needs
    // the rewind.
    if (pass > 0 && piece.m_loopKind == LoopKind::Restart) Rewind(piece);
}

// The start value is read once and then kept for later passes and jumps.
void ReadStartValue(Piece& piece) {
    if (piece.b_hasStartValue || piece.m_target.IsGone()) return;
    piece.b_hasStartValue = true;
    RunGuarded(piece.m_sample, 0.0f, true);
}

void Start(Piece& piece) {
    // Phases are set before the callback, which may call GoTo on this timeline; a phase written
    // afterwards would overwrite those of the jump.
    piece.m_phase = Phase::Running;
    // A callback piece has no duration and no end event; its callback is m_onStart, run below.
    if (piece.m_kind == PieceKind::Call) piece.m_phase = Phase::Done;
    if (piece.m_kind == PieceKind::Tween) ReadStartValue(piece);
    if (piece.m_kind == PieceKind::Sequence) BeginPass(piece, 0);
    Run(piece, piece.m_onStart);
}

void ReachEnd(Piece& piece) {
    if (piece.m_kind == PieceKind::Sequence) {
        const bool isEndless = piece.i_loops == ENDLESS && piece.PlayDuration() > 0;
        // With 3 loops, passes 0 and 1 begin another one and pass 2 goes on to the completion.
        if (isEndless || piece.i_pass + 1 < piece.i_loops) return BeginPass(piece, piece.i_pass + 1);
    }
    // Completion is an event of its own at the same time, so a command given in m_onUpdate can
    // still stop the loop before m_onComplete runs.
    piece.m_phase = Phase::Completing;
    // Samples the exact end, even if the frame reaches beyond it.
    if (piece.m_kind == PieceKind::Tween) Sample(piece, piece.LeadingDelay() + piece.PlayDuration());
    Run(piece, piece.m_onUpdate);
}

void Finish(Piece& piece) {
    piece.m_phase = Phase::Done;
    // A child stays in its parent after it finished, because a further pass may play it again.
    if (piece.m_parent) return Run(piece, piece.m_onComplete);
    // Marked as finished before its completion callback runs, which may start a new timeline in the same handle.
    MotionCall call = std::move(piece.m_onComplete);
    const bool isSilent = piece.m_target.IsGone();
    Release(piece);
    if (call && !isSilent) RunGuarded(call);
}

void AdvancePhase(Piece& piece) {
    switch (piece.m_phase) {
        case Phase::Waiting: return Start(piece);
        case Phase::Running: return ReachEnd(piece);
        case Phase::Completing: return Finish(piece);
        case Phase::Done: return;
    }
}

// Runs everything up to that time, in order. Returns false if the loop was stopped.
bool RunEvents(Piece& root, double until, const LoopGuard& guard) {
    // Searches anew after each event, because its callback may have changed the timeline. A long
    // frame can thus finish one tween and start its successor in the same step.
    while (true) {
        Next next;
        FindNext(root, 0, next);
        if (!next.m_piece || next.d_time > until + TOLERANCE) return true;
        // While an event runs, the position is the event's time and not the end of the step. It
        // never moves back for an event that lies slightly before it.
        root.d_position = std::max(root.d_position, next.d_time);
        AdvancePhase(*next.m_piece);
        if (!guard.CanContinue()) return false;
        if (root.m_target.IsGone()) return Release(root), false;
    }
}

void Update(Piece& piece, double local, const LoopGuard& guard) {
    if (piece.m_phase != Phase::Running || !guard.CanContinue()) return;
    if (piece.m_kind == PieceKind::Tween) Sample(piece, local);
    // Time within the current pass: at local 4.5, with a delay of 1 and a duration of 2, pass 1
    // has played 4.5 - 1 - 2 = 1.5 seconds.
    const double pass = local - piece.LeadingDelay() - piece.i_pass * piece.d_duration;
    for (Piece* child = piece.m_first; child; child = child->m_next) {
        Update(*child, pass - child->StartTimeIn(piece), guard);
    }
    // Runs after the children, so the callback sees their new values.
    if (guard.CanContinue()) Run(piece, piece.m_onUpdate);
}

void Advance(Piece& root, double seconds) {
    const LoopGuard guard(root);
    root.b_hasStepped = true;
    const double until = root.d_position + seconds;
    if (!RunEvents(root, until, guard)) return;
    // RunEvents may already have gone beyond this time by up to TOLERANCE.
    root.d_position = std::max(root.d_position, until);
    Update(root, root.d_position, guard);
}

// --- jumps

// Everything before the new time counts as done, everything at or after it is pending.
void SetPhases(Piece& piece, double local) {
    const double played = local - piece.LeadingDelay();
    piece.m_phase = Phase::Waiting;
    if (played <= TOLERANCE) return;
    piece.m_phase = Phase::Done;
    // A piece that is exactly at its end stays running, so its end and completion still happen in
    // the next step.
    if (piece.m_kind == PieceKind::Call || played > piece.PlayDuration() + TOLERANCE) return;
    piece.m_phase = Phase::Running;
    if (piece.m_kind == PieceKind::Tween) return ReadStartValue(piece);

    // The tolerance assigns a boundary to the pass before it: 4 seconds into passes of 2 seconds
    // is the end of pass 1. The duration can't be 0 here, because such a piece was already set to
    // Done above.
    piece.i_pass = static_cast<int>((played - TOLERANCE) / piece.d_duration);
    if (piece.i_loops != ENDLESS) piece.i_pass = std::min(piece.i_pass, piece.i_loops - 1);
    const bool reversed = piece.IsPassReversed();
    for (Piece* child = piece.m_first; child; child = child->m_next) {
        // Must be set before the recursion, because StartTimeIn and LeadingDelay depend on it.
        child->b_isReversed = reversed;
        SetPhases(*child, played - piece.i_pass * piece.d_duration - child->StartTimeIn(piece));
    }
}

// Makes the current pass the last one.
void EndLoop(Piece& piece) {
    const double played = piece.d_position - piece.d_delay;
    piece.i_loops = 1;
    if (played > 0 && piece.d_duration > 0) {
        // At 5 seconds, with passes of 2 seconds and no delay, this gives 1 + 2 = 3 loops.
        piece.i_loops += static_cast<int>((played - TOLERANCE) / piece.d_duration);
    }
    // At 4 seconds the line above gives 2 loops, but if pass 2 has already begun, 3 are needed.
    piece.i_loops = std::max(piece.i_loops, piece.i_pass + 1);
}

// --- all timelines

template <class Action>
void ForEach(Action action) {
    // Uses indices, because an action may add pieces and so move the vector's memory. Pieces that
    // end meanwhile leave a null entry, which is skipped.
    ++i_iterationDepth;
    const size_t count = l_topLevelPieces.size();  // excludes those created meanwhile
    for (size_t i = 0; i < count; ++i) {
        if (l_topLevelPieces[i]) action(*l_topLevelPieces[i]);
    }
    --i_iterationDepth;
}

void CloseGaps() {
    if (!std::exchange(b_hasGaps, false)) return;
    std::erase(l_topLevelPieces, nullptr);
    // Detach finds its entry by i_index, so the indices must follow the moved entries.
    for (size_t i = 0; i < l_topLevelPieces.size(); ++i) l_topLevelPieces[i]->i_index = static_cast<int>(i);
}

// An empty id matches nothing, so a command with one doesn't reach all timelines without an id.
bool Matches(const Piece& piece, std::string_view id) { return !id.empty() && piece.s_id == id; }
bool Matches(const Piece& piece, const Tracked* id) {
    return id && (piece.m_idObject.Get() == id || piece.m_target.Get() == id);
}

// Initialising this constant registers the step with Frame; its value is only there to have
// something to initialise.
const bool b_hasItsStep = (Frame::GetSteps().m_stepTimelines = Timelines::Step, true);

template <class Id, class Action>
void ForEachWith(Id id, Action action) {
    ForEach([&](Piece& piece) {
        if (Matches(piece, id)) action(piece);
    });
}

}  // namespace

void Attach(Piece& piece) {
    piece.i_index = static_cast<int>(l_topLevelPieces.size());
    piece.i_sinceFrame = Clock::FrameCount();
    l_topLevelPieces.push_back(&piece);
}

void Detach(Piece& piece) {
    if (piece.i_index < 0) return;
    // The entry is emptied, not erased, because a ForEach may be running over the indices.
    l_topLevelPieces[static_cast<size_t>(piece.i_index)] = nullptr;
    b_hasGaps = true;
    piece.i_index = -1;
}

void Pause(Piece& piece) {
    // A repeated command changes nothing and so doesn't stop a running loop either.
    if (piece.b_isPaused) return;
    piece.b_isPaused = true;
    ++piece.i_commandCount;
}

void Play(Piece& piece) {
    if (!piece.b_isPaused) return;
    piece.b_isPaused = false;
    piece.i_sinceFrame = Clock::FrameCount();
    ++piece.i_commandCount;
}

void GoTo(Piece& piece, double seconds) {
    ++piece.i_commandCount;
    piece.b_isPaused = false;
    piece.b_hasStepped = true;
    piece.i_sinceFrame = Clock::FrameCount();
    // Negative numbers and NaN fail the comparison and become 0.
    piece.d_position = seconds > 0 ? std::min(seconds, piece.TotalDuration()) : 0;
    // SetPhases may call samplers to read start values, and the guard keeps the piece's memory if
    // one of them ends the timeline.
    const LoopGuard guard(piece);
    SetPhases(piece, piece.d_position);
}

void CompleteNow(Piece& piece) {
    if (piece.m_target.IsGone()) return Release(piece);
    ++piece.i_commandCount;
    piece.b_hasStepped = true;
    // An endless timeline has no end to run to until its current pass is made the last.
    if (piece.i_loops == ENDLESS) EndLoop(piece);
    const LoopGuard guard(piece);
    RunEvents(piece, piece.TotalDuration(), guard);
}

}  // namespace Motion

namespace Timelines {

using namespace Motion;

void Reserve(int tweens, int sequences) {
    Motion::Reserve(tweens + sequences);
    l_topLevelPieces.reserve(static_cast<size_t>(tweens + sequences));
}

void Step() { StepBy(Clock::FrameTime(), Clock::UnscaledFrameTime()); }

void StepBy(double seconds, double unscaledSeconds) {
    // CloseGaps below moves entries, which would shift the indices under an outer ForEach.
    if (!Ensure(i_iterationDepth == 0, "timelines: a step cannot begin within another")) return;
    ForEach([&](Piece& piece) {
        if (piece.m_target.IsGone()) return Release(piece);
        if (piece.b_isPaused) return;
        const bool gainsTime = piece.i_sinceFrame != Clock::FrameCount();
        const double frameTime = piece.b_isUnscaled ? unscaledSeconds : seconds;
        // With 0 seconds the timeline still runs the events that are due at its current position,
        // so a new one without delay starts in its first step.
        Advance(piece, gainsTime ? frameTime : 0);
    });
    CloseGaps();
}

void Pause(std::string_view id) { ForEachWith(id, Motion::Pause); }
void Play(std::string_view id) { ForEachWith(id, Motion::Play); }
void Complete(std::string_view id) { ForEachWith(id, CompleteNow); }
void Kill(std::string_view id) { ForEachWith(id, Release); }
void Pause(const Tracked* idOrTarget) { ForEachWith(idOrTarget, Motion::Pause); }
void Play(const Tracked* idOrTarget) { ForEachWith(idOrTarget, Motion::Play); }
void Complete(const Tracked* idOrTarget) { ForEachWith(idOrTarget, CompleteNow); }
void Kill(const Tracked* idOrTarget) { ForEachWith(idOrTarget, Release); }

void CompleteAllAndClear() {
    // Chosen before any callback runs, so a callback that pauses or resumes another timeline
    // doesn't change which ones are completed.
    ForEach([](Piece& piece) { piece.b_mustComplete = !piece.b_isPaused; });
    ForEach([](Piece& piece) {
        if (piece.b_mustComplete) CompleteNow(piece);
    });
    // Ends the paused timelines and those that the callbacks have started, without completing
    // them.
    KillAll();
}

void KillAll() { ForEach(Release); }

// Includes paused timelines; children of sequences are not counted.
int CountActive() {
    int count = 0;
    ForEach([&count](Piece&) { ++count; });
    return count;
}

}  // namespace Timelines
