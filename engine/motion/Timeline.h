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

// Timelines: tweens animate a value; sequences combine tweens, pauses, callbacks and other sequences.
//
//   Sequence()
//       .Append(Tween::Float(0, 1, 0.3, [this](float v) { SetAlpha(v); }).SetEase(Ease::CubicOut))
//       .AppendInterval(0.5)
//       .AppendCallback([this] { Land(); })
//       .SetId("tiles")
//       .SetTarget(this);                    // stops with this object
//
// They start automatically with the next step, which runs once per frame after the routines. A timeline built during a
// step starts in the next frame. It doesn't advance in the frame in which it was built, resumed or moved. A long frame
// runs everything it skips, in order. Main thread only.
//
// These classes are handles, cheap to copy. Finished timelines are reused; old handles then report "not active" and
// their methods do nothing.

namespace Motion {
struct Piece;
// Called with "starts" before the first value, then with each eased factor.
using Sampler = InlineCall<void(float factor, bool starts), 96>;
}  // namespace Motion

enum class Ease { Linear, QuadOut, CubicOut };
constexpr Ease DEFAULT_EASE = Ease::QuadOut;

enum class LoopKind { Restart, BackAndForth };
constexpr int ENDLESS = -1;

using MotionCall = InlineCall<void()>;

// What tweens and sequences have in common while running. One that was appended to a sequence is controlled only
// through it.
class Timeline {
public:
    bool IsActive() const;    // built and not finished; true while paused
    bool IsPlaying() const;   // active and not paused
    double Duration() const;  // including delay and loops; endless loops are infinite
    double Position() const;

    void Pause() const;
    void Play() const;
    // Jumps to a time. Skipped callbacks don't run.
    void GoTo(double seconds) const;
    // Runs everything remaining, in order, then the completion callback. An endless loop ends with its current pass.
    void Complete() const;
    // Stops without running anything more, including the completion callback.
    void Kill() const;

    bool operator==(const Timeline&) const = default;

protected:
    friend class Sequence;
    Timeline() = default;
    explicit Timeline(Motion::Piece* piece);
    Motion::Piece* Get() const;  // null when finished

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

// Settings. Each returns the handle, for chaining.
template <class Self>
class TimelineSettings : public Timeline {
public:
    // For Timelines::Kill("tiles") and similar calls.
    Self SetId(std::string_view id) { return EnsureMade().PutId(id), Me(); }
    Self SetId(const Tracked* id) { return EnsureMade().PutId(id), Me(); }
    // Stops when this object is destroyed. Also works as an id.
    Self SetTarget(const Tracked* target) { return EnsureMade().PutTarget(target), Me(); }
    Self SetDelay(double seconds) { return EnsureMade().PutDelay(seconds), Me(); }
    Self SetLoops(int count, LoopKind kind = LoopKind::Restart) { return EnsureMade().PutLoops(count, kind), Me(); }
    // Keeps running while game time is stopped.
    Self SetUnscaled(bool unscaled = true) { return EnsureMade().PutUnscaled(unscaled), Me(); }
    // Each replaces the previous callback.
    Self OnStart(MotionCall call) { return EnsureMade().PutOnStart(std::move(call)), Me(); }
    Self OnUpdate(MotionCall call) { return EnsureMade().PutOnUpdate(std::move(call)), Me(); }
    Self OnComplete(MotionCall call) { return EnsureMade().PutOnComplete(std::move(call)), Me(); }

protected:
    using Timeline::Timeline;

private:
    Self& Me() { return static_cast<Self&>(*this); }
    Self& EnsureMade() {
        Me().MakeIfNone();
        return Me();
    }
};

// Animates one value. Runs by itself unless it is appended to a sequence.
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
    // Starts at the value that the getter returns when the tween starts.
    template <class Get, class Set>
        requires(std::invocable<Get&> && std::invocable<Set&, float>)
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
        requires(std::invocable<Get&> && std::invocable<Set&, int>)
    static Tween Int(Get get, Set set, int to, double seconds) {
        return Make(seconds,
                    [get = std::move(get), set = std::move(set), from = 0, to](float factor, bool starts) mutable {
                        if (starts)
                            from = get();
                        else
                            set(Between(from, to, factor));
                    });
    }
    // Strength in degrees per axis, vibrations per second. Randomness 0 is regular, 180 fully random. Ends at the
    // original rotation.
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

// Plays pieces one after another or together. Created with its first piece or setting; until then it is an empty
// handle, so pass it by reference. Pieces can be added until the first step.
class Sequence : public TimelineSettings<Sequence> {
public:
    Sequence() = default;
    static Sequence Make();  // creates it immediately, without pieces

    Sequence Append(const Timeline& piece);
    Sequence AppendInterval(double seconds);
    Sequence AppendCallback(MotionCall call);
    // Starts at the same time as the piece added last.
    Sequence Join(const Timeline& piece);
    Sequence Insert(double at, const Timeline& piece);
    Sequence InsertCallback(double at, MotionCall call);

private:
    friend class TimelineSettings<Sequence>;
    using TimelineSettings::TimelineSettings;
    void MakeIfNone();
    Motion::Piece* Open();  // null when no more pieces can be added
};

// Functions for all timelines.
namespace Timelines {

// Reserves memory for that many.
void Reserve(int tweens, int sequences);

// Advances all timelines, by the frame's time or the given one.
void Step();
void StepBy(double seconds, double unscaledSeconds);

// By id, text or object; a target counts as an id. Doesn't find pieces of sequences.
void Pause(std::string_view id);
void Play(std::string_view id);
void Complete(std::string_view id);
void Kill(std::string_view id);
void Pause(const Tracked* idOrTarget);
void Play(const Tracked* idOrTarget);
void Complete(const Tracked* idOrTarget);
void Kill(const Tracked* idOrTarget);

// Completes all running timelines, then stops the rest: paused ones and those created meanwhile.
void CompleteAllAndClear();
void KillAll();

int CountActive();  // top-level ones

}  // namespace Timelines
