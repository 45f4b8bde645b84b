#pragma once

#include "engine/draw/ParticleSystem.h"
#include "engine/draw/Trail.h"
#include "engine/widgets/Label.h"
#include "game/ui/TweenPositionVariant.h"
#include "game/ui/UITweenerAnimation.h"

#include <vector>

// Components of the effect objects. EffectsContainer creates and plays them.

// A merge that earns gems: a flash on the cell, and a gem that flies to the counter.
class CoinVFX : public Component {
public:
    static constexpr const char* PLAY = "Play";

    Ref<UITweenerAnimation> anim;

    // The number varies the flights: every second one curves to the left, and several gems arrive one after the other.
    void Init(int number, Colour gem);
    // Without a counter only the flash is shown.
    void Play(const SceneObject* counter);
    void ResetPosition();
    void Bind(Binder& binder) override;

private:
    Ref<SceneObject> go_gem;  // the flying object
    Ref<TweenPositionVariant> twn_flight;
    Ref<Trail> trail;
    std::vector<Ref<UITweener>> l_afterDelay;  // the flight and everything after it
    std::vector<Ref<Drawable>> l_gemColoured;
};

// The strength lost by a stone, floating above it.
class StoneMinusVFX : public Component {
public:
    Ref<Label> lbl;
    Ref<UITweenerAnimation> anim;
    void Bind(Binder& binder) override;
};

// Follows its tile until it is reused.
class StoneReduceVFX : public Component {
public:
    Ref<SceneObject> tran_parent, tran_target;
    Ref<ParticleSystem> ps;
    void OnFrame() override;
    void Bind(Binder& binder) override;
};

// Particles of a flask on a cell, smaller on the other players' boards.
class FlaskVFX : public Component {
public:
    Ref<SceneObject> trans_parent;
    Ref<ParticleSystem> ps;
    void SetScale(float scale);
    void Bind(Binder& binder) override;
};
class FlaskAVFX : public FlaskVFX {
public:
    void Play(Vec3 position, float time);  // hides the cell for that time

private:
    int i_uses = 0;
};
class FlaskBVFX : public FlaskVFX {};
class FlaskCVFX : public FlaskVFX {};
