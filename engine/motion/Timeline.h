#pragma once

#include "engine/base/Curve.h"
#include "engine/base/Maths.h"
#include "engine/base/Tracked.h"
#include "engine/motion/InlineCall.h"

#include <concepts>
#include <cstdint>
#include <string_view>
#include <type_traits>

class SceneObject;

// Timelines: tweens move a value, sequences line up tweens, pauses, calls and other sequences.
//
//   Sequence()
//       .Append(Tween::Float(0, 1, 0.3, [this](float v) { SetAlpha(v); }).SetEase(Ease::CubicOut))
//       .AppendInterval(0.5)
//       .AppendCallback([this] { Land(); })
//       .SetId("tiles")
//       .SetTarget(this);                    // ends silently with this object
//
// They start by themselves with the library's next step, once a frame behind the routines. Those
// built within that step start in the next frame. A timeline gains only the frame times after the
// frame in which it was built, resumed or moved; what one long frame passes runs in order, nothing
// is lost. Main thread only.
//
// These classes are handles, cheap to copy. A finished timeline is used again for another one; old
// handles then read "not active", and all they do has no effect.

namespace Motion {
struct Piece;
// Called once with "starts" before the first sample, then with each shaped factor.
using Sampler = InlineCall<void(float factor, bool starts), 96>;
}  // namespace Motion

enum class Ease { Linear, QuadOut, CubicOut };
constexpr Ease DEFAULT_EASE = Ease::QuadOut;

enum class LoopKind { Restart, BackAndForth };
constexpr int ENDLESS = -1;

using MotionCall = InlineCall<void()>;

// What tweens and sequences have in common once they run. An appended one obeys its parent alone.
class Timeline {
public:
    bool IsActive() const;    // built, not yet ended; pausing changes nothing
    bool IsPlaying() const;   // active and not paused
    double Duration() const;  // as built so far, with delay and loops; endless ones are infinite
    double Position() const;

    void Pause() const;
    void Play() const;
    // Goes on from there. What is jumped over does not run.
    void GoTo(double seconds) const;
    // Runs all that is still ahead, in order, then the completion call. An endless loop ends with
    // its present pass.
    void Complete() const;
    // Drops everything that is pending, the completion call too.
    void Kill() const;

    bool operator==(const Timeline&) const = default;

protected:
    friend class Sequence;
    Timeline() = default;
    explicit Timeline(Motion::Piece* piece);
    Motion::Piece* Get() const;  // none when it has ended

    void PutId(std::string_view id) const;
    void PutId(const Tracked* id) const;
    void PutTarget(const Tracked* target) const;
    void PutDelay(double seconds) const;
    void PutLoops(int count, LoopKind kind) const;
    void PutUnscaled(bool unscaled) const;
    void PutOnStart(MotionCall call) const;
    void PutOnUpdate(MotionCall call) const;
    void PutOnComplete(MotionCall call) const;

    Motion::Piece* m_piece = nullptr;
    uint32_t i_generation = 0;
};

// The settings, each giving the handle back for the next one.
template <class Self>
class TimelineSettings : public Timeline {
public:
    // For Timelines::Kill("tiles") and its like.
    Self SetId(std::string_view id) { return Did().PutId(id), Me(); }
    Self SetId(const Tracked* id) { return Did().PutId(id), Me(); }
    // Ends silently when this object is gone; serves as an id too.
    Self SetTarget(const Tracked* target) { return Did().PutTarget(target), Me(); }
    Self SetDelay(double seconds) { return Did().PutDelay(seconds), Me(); }
    Self SetLoops(int count, LoopKind kind = LoopKind::Restart) { return Did().PutLoops(count, kind), Me(); }
    // Runs on while the game's time stands still.
    Self SetUnscaled(bool unscaled = true) { return Did().PutUnscaled(unscaled), Me(); }
    // Each replaces the one before.
    Self OnStart(MotionCall call) { return Did().PutOnStart(std::move(call)), Me(); }
    Self OnUpdate(MotionCall call) { return Did().PutOnUpdate(std::move(call)), Me(); }
    Self OnComplete(MotionCall call) { return Did().PutOnComplete(std::move(call)), Me(); }

protected:
    using Timeline::Timeline;

private:
    Self& Me() { return static_cast<Self&>(*this); }
    Self& Did() {
        Me().MakeIfNone();
        return Me();
    }
};

// Moves one value. Runs by itself unless it is appended to a sequence.
class Tween : public TimelineSettings<Tween> {
public:
    Tween() = default;

    template <class Set>
        requires std::invocable<Set&, float>
    static Tween Float(float from, float to, double seconds, Set set) {
        return Make(seconds, [from, to, set = std::move(set)](float factor, bool) mutable {
            set(from * (1 - factor) + to * factor);
        });
    }
    // From what the getter gives when the tween starts.
    template <class Get, class Set>
        requires(std::invocable<Get&>&& std::invocable<Set&, float>)
    static Tween Float(Get get, Set set, float to, double seconds) {
        return Make(seconds,
                    [get = std::move(get), set = std::move(set), from = 0.0f, to](float factor, bool starts) mutable {
                        if (starts)
                            from = get();
                        else
                            set(from * (1 - factor) + to * factor);
                    });
    }
    template <class Set>
        requires std::invocable<Set&, int>
    static Tween Int(int from, int to, double seconds, Set set) {
        return Make(seconds,
                    [from, to, set = std::move(set)](float factor, bool) mutable { set(Between(from, to, factor)); });
    }
    template <class Get, class Set>
        requires(std::invocable<Get&>&& std::invocable<Set&, int>)
    static Tween Int(Get get, Set set, int to, double seconds) {
        return Make(seconds,
                    [get = std::move(get), set = std::move(set), from = 0, to](float factor, bool starts) mutable {
                        if (starts)
                            from = get();
                        else
                            set(Between(from, to, factor));
                    });
    }
    // Degrees to each side for each axis, so many swings a second. Randomness 0 swings evenly, 180
    // wildly. Ends where the object stood.
    static Tween ShakeRotation(SceneObject& object, double seconds, Vec3 strength, int vibrato = 10,
                               float randomness = 90, bool fadeOut = true);

    Tween SetEase(Ease ease);
    Tween SetEase(const Curve& curve);

private:
    friend class TimelineSettings<Tween>;
    using TimelineSettings::TimelineSettings;
    static Tween Make(double seconds, Motion::Sampler sampler);
    static int Between(int from, int to, float factor) {
        return Maths::RoundToInt(from + (static_cast<double>(to) - from) * static_cast<double>(factor));
    }
    void MakeIfNone() {}
};

// Pieces in a row or side by side. Comes into being with its first piece or setting; until then it
// is none, as a member that has not run yet. So hand it on by reference while it may still be none.
// Pieces may be added until the first step.
class Sequence : public TimelineSettings<Sequence> {
public:
    Sequence() = default;
    static Sequence Make();  // at once, though empty

    Sequence Append(const Timeline& piece);
    Sequence AppendInterval(double seconds);
    Sequence AppendCallback(MotionCall call);
    // Starts together with the piece that was added last.
    Sequence Join(const Timeline& piece);
    Sequence Insert(double at, const Timeline& piece);
    Sequence InsertCallback(double at, MotionCall call);

private:
    friend class TimelineSettings<Sequence>;
    using TimelineSettings::TimelineSettings;
    void MakeIfNone();
    Motion::Piece* Open();  // none when no piece can be added any more
};

// All of them.
namespace Timelines {

// Room for so many before the pools have to grow.
void Reserve(int tweens, int sequences);

// One step, by the frame's times or by given ones.
void Step();
void StepBy(double seconds, double unscaledSeconds);

// By text or object; a target counts as an id. Appended ones are not found.
void Pause(std::string_view id);
void Play(std::string_view id);
void Complete(std::string_view id);
void Kill(std::string_view id);
void Pause(const Tracked* idOrTarget);
void Play(const Tracked* idOrTarget);
void Complete(const Tracked* idOrTarget);
void Kill(const Tracked* idOrTarget);

// Completes all that run, then drops the rest: paused ones and what the calls built meanwhile.
void CompleteAllAndClear();
void KillAll();

int CountActive();  // without appended ones

}  // namespace Timelines
