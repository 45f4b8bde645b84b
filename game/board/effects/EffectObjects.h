#pragma once

#include "engine/draw/ParticleSystem.h"
#include "engine/draw/Trail.h"
#include "engine/widgets/Label.h"
#include "game/ui/TweenPositionVariant.h"
#include "game/ui/UITweenerAnimation.h"

#include <vector>

// What sits on the effect objects themselves. EffectsContainer fills and plays them.

// A merge that pays: a burst of light on the cell, and a gem that hops out of it and flies to the counter.
class CoinVFX : public Component {
public:
    static constexpr const char* PLAY = "Play";

    Ref<UITweenerAnimation> anim;

    // The number parts their flights: every other one bows to the left, and several gems arrive as a
    // string, not as a lump.
    void Init(int number, Colour gem);
    // Without a counter the burst plays alone.
    void Play(const SceneObject* counter);
    void GoHome();
    void Bind(Binder& binder) override;

private:
    Ref<SceneObject> go_gem;  // what flies
    Ref<TweenPositionVariant> twn_flight;
    Ref<Trail> trail;
    std::vector<Ref<UITweener>> l_afterDelay;  // the flight and what follows it
    std::vector<Ref<Drawable>> l_gemColoured;
};

// The charge that a stone lost, floating over it.
class StoneMinusVFX : public Component {
public:
    Ref<Label> lbl;
    Ref<UITweenerAnimation> anim;
    void Bind(Binder& binder) override;
};

// Follows the tile on which it played until it gets another.
class StoneReduceVFX : public Component {
public:
    Ref<SceneObject> tran_parent, tran_target;
    Ref<ParticleSystem> ps;
    void OnFrame() override;
    void Bind(Binder& binder) override;
};

// Particles of a flask on one cell, smaller on the boards of the others.
class FlaskVFX : public Component {
public:
    Ref<SceneObject> trans_parent;
    Ref<ParticleSystem> ps;
    void SetScale(float scale);
    void Bind(Binder& binder) override;
};
class FlaskAVFX : public FlaskVFX {
public:
    void Play(Vec3 position, float time);  // hides the cell for so long

private:
    int i_uses = 0;
};
class FlaskBVFX : public FlaskVFX {};
class FlaskCVFX : public FlaskVFX {};
