#include "game/screens/DebugTestUIPowerBtn.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/motion/Timeline.h"
#include "game/model/sound/AudioSet.h"
#include "game/ui/MyAnimationCurvePreset.h"
#include "game/ui/SimpleTweeners.h"
#include "game/ui/TweenPosition.h"
#include "game/ui/TweenScale.h"
#include "game/ui/TweenUtils.h"

REGISTER_COMPONENT(DebugTestUIPowerBtn);

namespace {

constexpr float BUTTON_FADE_SECONDS = 0.2f;

void EaseAlpha(SceneObject& object, float alpha) {
    TweenAlpha::Begin(object, BUTTON_FADE_SECONDS, alpha)->animationCurve =
        MyAnimationTool::MyAnimationCurvePreset::Get("ease out");
}

}  // namespace

void DebugTestUIPowerBtn::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(btn);
    FIELD(spr);
    FIELD(go_cost);
    FIELD(lbl_cost);
    FIELD(go_free);
    FIELD(lbl_free);
    FIELD(go_more);
    FIELD(lbl_name);
    FIELD(go_lock);
    FIELD(banByLogic, {.readOnly = true});
}

void DebugTestUIPowerBtn::OnCreate() {
    if (go_cost) go_cost->SetActive(false);
    if (go_free) go_free->SetActive(true);
    Counter* count = FindCounter();
    if (!count) return;
    count->OnShown.Add(this, &DebugTestUIPowerBtn::ShowMore);
    count->OnLanded.Add(this, &DebugTestUIPowerBtn::Hop);
}

void DebugTestUIPowerBtn::Active(bool on) {
    if (btn) btn->SetPressable(on);
}

void DebugTestUIPowerBtn::UpdateUI() {
    if (Counter* count = FindCounter()) count->ShowNow();
}

void DebugTestUIPowerBtn::ShowMore(int count) {
    if (go_more) go_more->SetActive(count == 0);
    lbl_free->SetAlpha(count == 0 ? 0 : 1);
}

void DebugTestUIPowerBtn::Hop() {
    if (auto* hop = lbl_free->Object().Get<TweenPosition>()) Tarvik::Utils::ResetAndPlay(*hop, true);
}

void DebugTestUIPowerBtn::ShowPrice(int price, const Colour& colour) {
    if (!lbl_cost) return;
    lbl_cost->SetColour(colour);
    if (std::exchange(i_price, price) != price) lbl_cost->SetText(Format::Number(price, "N0"));
}

void DebugTestUIPowerBtn::ResetUI() {
    Timelines::Kill(this);  // otherwise a scheduled lock would still appear
    banByLogic = false;
    const std::string& name = Object().Name();
    if (Ensure(spr, "{} spr is empty", name)) spr->SetSpriteName(EN_SPR_NAME);
    if (Ensure(btn, "{} btn is empty", name)) btn->SetPressable(true);
    if (Ensure(go_lock, "{} go_lock is empty", name)) go_lock->SetActive(false);
    if (Ensure(go_free, "go_free is empty")) go_free->SetActive(true);
    // The tween of a lock may still run.
    if (Ensure(lbl_name, "find no lbl_name")) TweenAlpha::Begin(lbl_name->Object(), 0, 1);
}

void DebugTestUIPowerBtn::BanToolItemLogic() {
    Active(false);
    banByLogic = true;
}

void DebugTestUIPowerBtn::BanToolItemAnim(float startDelay) {
    constexpr float LOCK_DELAY = 0.3f;
    if (!go_lock || !lbl_free || !lbl_name) return;
    Active(false);
    lbl_name->SetAlpha(1);
    Sequence()
        .AppendInterval(static_cast<double>(startDelay + LOCK_DELAY))
        .AppendCallback([this] { ShowLock(); })
        .SetTarget(this);
}

void DebugTestUIPowerBtn::ShowLock() {
    constexpr float FROM_SCALE = 5, FALL_SECONDS = 0.25f;
    AudioSet::playSFX("appear_disableItem");
    go_lock->SetActive(true);
    if (go_free) go_free->SetActive(false);
    go_lock->SetLocalScale(FROM_SCALE);
    TweenScale::Begin(*go_lock, FALL_SECONDS, Vec3{1, 1, 1})->animationCurve =
        MyAnimationTool::MyAnimationCurvePreset::Get("ease out");
    EaseAlpha(*go_lock, 1);
    if (spr) spr->SetSpriteName(DIS_SPR_NAME);
    EaseAlpha(lbl_name->Object(), 0);
    BanToolItemLogic();
}
