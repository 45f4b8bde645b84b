#include "game/board/effects/EffectObjects.h"

#include "engine/data/Binder.h"
#include "engine/motion/Timeline.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(CoinVFX);
REGISTER_COMPONENT(StoneMinusVFX);
REGISTER_COMPONENT(StoneReduceVFX);
REGISTER_COMPONENT(FlaskAVFX);
REGISTER_COMPONENT(FlaskBVFX);
REGISTER_COMPONENT(FlaskCVFX);

// --- merges that earn gems

void CoinVFX::Init(int number, Colour gem) {
    constexpr int GEMS_PER_SERIES = 6;  // number of gems that arrive one after the other
    constexpr float GEM_INTERVAL = 0.02f;
    anim->init();
    for (const Ref<UITweener>& tweener : l_afterDelay)
        tweener->delay += GEM_INTERVAL * static_cast<float>(number % GEMS_PER_SERIES);
    if (number % 2 == 1) {
        Range_Float& bow = twn_flight->var_right;
        bow = {-bow.to, -bow.from};
    }
    for (const Ref<Drawable>& part : l_gemColoured) part->SetColour(gem);
}

void CoinVFX::Play(const SceneObject* counter) {
    go_gem->SetActive(counter);
    if (counter) {
        twn_flight->from = Object().Position();
        twn_flight->to = counter->Position();
    }
    anim->Play(PLAY);
    trail->Clear();  // no line from its last position
}

void CoinVFX::ResetPosition() {
    Object().SetLocalPosition({});
    trail->Clear();  // no line while it is moved
}

void CoinVFX::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(anim);
    FIELD(go_gem);
    FIELD(twn_flight);
    FIELD(trail);
    binder.Field("afterDelay", l_afterDelay);
    binder.Field("gemColoured", l_gemColoured);
}

// --- stones

void StoneMinusVFX::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(lbl);
    FIELD(anim);
}

void StoneReduceVFX::OnFrame() {
    if (tran_target && tran_parent) tran_parent->SetPosition(tran_target->Position());
}

void StoneReduceVFX::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(tran_parent);
    FIELD(tran_target);
    FIELD(ps);
}

// --- flasks

// The particles are below it and scale with it.
void FlaskVFX::SetScale(float scale) { trans_parent->SetLocalScale(scale); }

void FlaskVFX::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(trans_parent);
    FIELD(ps);
}

void FlaskAVFX::Play(Vec3 position, float time) {
    trans_parent->SetPosition(position);
    ps->Stop();
    ps->Play();
    Sequence().AppendInterval(time).SetTarget(this).AppendCallback([this, use = ++i_uses] {
        if (use == i_uses) ps->Stop();  // otherwise it is in use for another cell
    });
}
