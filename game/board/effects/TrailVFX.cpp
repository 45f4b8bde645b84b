/*
 * Runs reusable effects: flights from one point to another with particles and trails, and bursts
 * that stay in one place until a delay has passed. Each start takes a new use number, and delayed
 * steps compare theirs with the latest before they touch the object. So an effect can be started
 * again while steps of its previous use are still pending.
 */
#include "game/board/effects/TrailVFX.h"

#include "engine/data/Binder.h"
#include "game/ui/TweenerUtil.h"

REGISTER_COMPONENT(TrailVFX);

using TweenerExtension::TweenerExtensions;
using TweenerExtension::TweenerUtil;

void TrailVFX::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(anim);
    FIELD(twn);
    FIELD(trans_parent);
    FIELD(ps);
    FIELD(trail);
    FIELD(isPlaying, {.readOnly = true});
    binder.Method("Duration", this, &TrailVFX::Duration);
}

// --- flights

void TrailVFX::Play(Vec3 start, Vec3 end, MotionCall callback) {
    constexpr double FADE_SECONDS = 0.5;
    // If this is use 5 and Show then begins use 6, the delayed steps below find 5 outdated and
    // leave the object alone.
    const int use = BeginUse();
    isPlaying = true;
    CacheComponents();
    twn->worldSpace = true;
    twn->from = start;
    twn->to = end;
    SetTrails(false);  // no line from its last position
    trans_parent->SetPosition(start);

    Sequence flight = Sequence::Make().SetTarget(this);
    flight.AppendCallback([this] {
        Emit(true);
        SetTrails(true);
    });
    // The steps run in sequence: particles and trails on, the flight, particles off, the callback,
    // the fade, and finally the cleanup.
    TweenerExtensions::Append(flight, TweenerUtil::DOEnableAndPlayTweenAnimation(anim, FLIGHT_ANIMATION, true, true));
    flight.AppendCallback([this, use] {
        if (IsLatest(use)) Emit(false);
    });
    // Not tied to the use number: a caller's follow-up, such as counting up a reward, must happen
    // even if the effect has been reused.
    if (callback) flight.AppendCallback(std::move(callback));
    flight.AppendInterval(FADE_SECONDS);
    flight.AppendCallback([this, use, start] {
        if (!IsLatest(use)) return;
        SetTrails(false);
        isPlaying = false;
        trans_parent->SetPosition(start);
        Object().SetActive(false);
    });
}

float TrailVFX::Duration() const { return anim ? anim->Duration(FLIGHT_ANIMATION) : 0; }

// Cached, so that pooled flights don't allocate. Includes inactive objects, because the whole effect may still be
// inactive.
void TrailVFX::CacheComponents() {
    // True from the second call on, so trails and particle systems added below the object later
    // are not picked up.
    if (std::exchange(b_hasGathered, true)) return;
    for (Trail* found : Object().GetAllInChildren<Trail>(true)) l_trails.push_back(found);
    for (const Ref<ParticleSystem>& top : ps) {
        if (!top) continue;
        for (ParticleSystem* found : top->Object().GetAllInChildren<ParticleSystem>(true)) l_systems.push_back(found);
    }
}

void TrailVFX::SetTrails(bool on) {
    for (const Ref<Trail>& one : l_trails) {
        if (one) one->SetEnabled(on);
    }
}

void TrailVFX::Emit(bool on) {
    for (const Ref<ParticleSystem>& system : l_systems) {
        if (system) on ? system->Play(false) : system->Stop(false);
    }
}

// --- bursts

void TrailVFX::Show(Vec3 place) {
    // Outdates a pending PlayOnce or flight, which could otherwise deactivate the effect just
    // shown.
    BeginUse();
    Object().SetActive(false);  // restarts an effect that is still active
    Object().SetPosition(place);
    Object().SetActive(true);
}

void TrailVFX::PlayOnce(Vec3 /*end*/, float seconds) {
    // Takes a new use number, so of several calls in a row the last one decides when the effect
    // ends.
    Sequence().SetTarget(this).AppendInterval(seconds).AppendCallback([this, use = BeginUse()] {
        if (IsLatest(use)) Object().SetActive(false);
    });
}

void TrailVFX::PlayOnceWithOutTrail(Vec3 /*end*/, float seconds, MotionCall action) {
    // Taken before the action, which runs at once and not after the delay. If the action starts
    // this effect again, the cleanup below is skipped.
    const int use = BeginUse();
    if (action) action();
    Sequence().SetTarget(this).AppendInterval(seconds).AppendCallback([this, use] {
        if (!IsLatest(use)) return;
        Object().SetActive(false);
        if (trans_home) Object().SetParent(trans_home);
        // Must follow SetParent, because the position is relative to the new parent.
        Object().SetLocalPosition({});
        // Undoes a caller's switch to local space, so that the next user of the pooled effect
        // finds world space.
        TurnSimulateSpace(true);
    });
}

// --- particles

void TrailVFX::DisableParticle() {
    // The systems found stay in ps, so TurnSimulateSpace and Active work on them from then on.
    if (ps.empty()) {
        for (ParticleSystem* found : Object().GetAllInChildren<ParticleSystem>()) ps.push_back(found);
    }
    for (const Ref<ParticleSystem>& system : ps) {
        if (system) system->Stop();
    }
}

void TrailVFX::TurnSimulateSpace(bool world) {
    for (const Ref<ParticleSystem>& system : ps) {
        if (system) system->SetWorldSpace(world);
    }
}

void TrailVFX::Active(bool on) {
    if (!ps.empty() && ps.front()) ps.front()->Object().SetActive(on);
}
