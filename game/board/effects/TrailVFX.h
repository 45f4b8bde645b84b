#pragma once

#include "engine/draw/ParticleSystem.h"
#include "engine/draw/Trail.h"
#include "engine/motion/Timeline.h"
#include "game/ui/TweenPositionVariant.h"
#include "game/ui/UITweenerAnimation.h"

#include <vector>

// A flying reward, or a temporary effect.
//
//   flight->Play(chest, counter, [this] { CountUp(); });   // world positions
//
// The callback runs on arrival. The trail fades for another half second before the object is deactivated and can be
// reused. If it is reused earlier, everything scheduled for the previous use is cancelled, except its callback.
class TrailVFX : public Component {
public:
    static constexpr const char* FLIGHT_ANIMATION = "Eff";

    Ref<UITweenerAnimation> anim;
    Ref<TweenPositionVariant> twn;
    Ref<SceneObject> trans_parent;  // moved to the start position
    std::vector<Ref<ParticleSystem>> ps;
    Ref<Trail> trail;
    bool isPlaying = false;
    Ref<SceneObject> trans_home;  // the pool's object, to which effects return

    void Play(Vec3 start, Vec3 end, MotionCall callback = nullptr);
    float Duration() const;
    bool IsPlaying() const { return isPlaying; }

    // Starts the effect. It stays active until one of the next two functions is called.
    void Show(Vec3 place);
    void PlayOnce(Vec3 end, float seconds);
    // Also moves it back to its pool.
    void PlayOnceWithOutTrail(Vec3 end, float seconds, MotionCall action = nullptr);

    void DisableParticle();
    void TurnSimulateSpace(bool world);
    void Active(bool on);  // the object of the first particle system

    // To check later whether it has been reused.
    int BeginUse() { return ++i_use; }
    int CurrentUse() const { return i_use; }
    bool IsLatest(int use) const { return i_use == use; }

    void Bind(Binder& binder) override;

private:
    void CacheComponents();
    void SetTrails(bool on);
    void Emit(bool on);

    int i_use = 0;
    bool b_hasGathered = false;
    std::vector<Ref<Trail>> l_trails;            // including those below
    std::vector<Ref<ParticleSystem>> l_systems;  // of ps and everything below
};
