#include "game/screens/HeartComponent.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(HeartComponent);

void HeartComponent::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(spr_bg);
    FIELD(spr_heart);
    FIELD(spr_heart_break);
    FIELD(anim);
    binder.Method("d_SetNoUse", this, &HeartComponent::SetFull);
    binder.Method("d_SetUse", this, &HeartComponent::SetEmpty);
    binder.Method("d_PlayAnim", this, &HeartComponent::PlayAnimConsume);
}

void HeartComponent::Set(bool isFull) {
    if (anim) anim->StopAll();
    if (anim) anim->SetEnabled(false);
    if (spr_bg) spr_bg->SetEnabled(!isFull);
    if (spr_heart) spr_heart->SetEnabled(isFull);
    if (spr_heart_break) spr_heart_break->SetEnabled(false);
}

void HeartComponent::PlayAnimConsume() {
    if (spr_bg) spr_bg->SetEnabled(true);
    if (!anim) return;
    anim->SetEnabled(true);
    anim->Reset("consumeHeart", false);
    anim->Play("consumeHeart");
}
