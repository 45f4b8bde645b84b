#pragma once

#include "engine/draw/ParticleSystem.h"
#include "engine/draw/Trail.h"
#include "engine/motion/Timeline.h"
#include "game/ui/TweenPositionVariant.h"
#include "game/ui/UITweenerAnimation.h"

#include <vector>

// A reward in flight, or a burst that only shows for a while.
//
//   flight->Play(chest, counter, [this] { CountUp(); });   // world places
//
// The callback runs on arrival. What the flight left in the air fades for half a second more; only then
// does the object go to sleep and count as free. Used again sooner, it belongs to its newest use: nothing
// that an older one had planned for it happens any more. Callbacks still come, each once, at their time.
class TrailVFX : public Component {
public:
    static constexpr const char* EFF = "Eff";  // the tween set that is the flight

    Ref<UITweenerAnimation> anim;
    Ref<TweenPositionVariant> twn;
    Ref<SceneObject> trans_parent;  // what is put at the start
    std::vector<Ref<ParticleSystem>> ps;
    Ref<Trail> trail;
    bool isPlaying = false;
    Ref<SceneObject> trans_home;  // a pool's object, to which bursts return

    void Play(Vec3 start, Vec3 end, MotionCall callback = nullptr);
    float Duration() const;
    bool IsPlaying() const { return isPlaying; }

    // A burst, from its beginning. It stays on until one of the next two ends it.
    void Show(Vec3 place);
    void PlayOnce(Vec3 end, float seconds);
    // Besides, it goes home then, free of wherever it was put.
    void PlayOnceWithOutTrail(Vec3 end, float seconds, MotionCall action = nullptr);

    void DisableParticle();
    void TurnSimulateSpace(bool world);
    void Active(bool on);  // the first particles' object

    // For what is planned for later: is it still the same use?
    int BeginUse() { return ++i_use; }
    int Use() const { return i_use; }
    bool IsLatest(int use) const { return i_use == use; }

    void Bind(Binder& binder) override;

private:
    void Gather();
    void SetTrails(bool on);
    void Emit(bool on);

    int i_use = 0;
    bool b_hasGathered = false;
    std::vector<Ref<Trail>> l_trails;            // all below
    std::vector<Ref<ParticleSystem>> l_systems;  // those of ps and below
};
