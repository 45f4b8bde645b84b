// Rewards of play and of screens: gems, hearts, tickets, items, stars. See UIController.h.

#include "engine/data/Binder.h"
#include "game/core/GameController.h"
#include "game/data/PlayerDataController.h"
#include "game/multiplayer/screens/MPComponent_Top.h"
#include "game/shell/DebugLog.h"
#include "game/shell/ResourceController.h"
#include "game/stage/KeshGiftComponent.h"
#include "game/stage/KeshStageGameComponent.h"
#include "game/stage/KeshStageMapComponent.h"
#include "game/themes/ThemeController.h"
#include "game/ui/framework/TweenUtils.h"
#include "game/ui/screens/GameComponent.h"
#include "game/ui/screens/TopBarBaseController.h"
#include "game/ui/screens/root/UIController.h"
#include "game/ui/screens/root/UIController_Global.h"
#include "game/world/BuildingDetailDialog.h"

#include <charconv>

namespace {

constexpr float BURST_SECONDS = 2;

UIController_Global* Root() { return UIController_Global::Instance; }

template <class Screen>
bool IsShowing(const Ref<Screen>& screen) {
    // A screen that isn't there counts as not showing, so callers needn't test the Ref first.
    return screen && screen->isShowing();
}

// The callback is dropped together with the flight when the effect or either end is missing, so
// nothing a caller depends on may hang on it alone.
void Fly(TrailVFX* effect, const SceneObject* from, const SceneObject* to, UIController::Action callback) {
    if (effect && from && to) effect->Play(from->Position(), to->Position(), std::move(callback));
}

// Effects may have been switched off when their last flight landed, as FlyNewGem and DoPropTrail2
// do, so they are switched on before each Play. The caller has already made sure that the effect
// exists.
void FlySwitchedOn(TrailVFX& effect, Vec3 from, Vec3 to, UIController::Action callback) {
    effect.Object().SetActive(true);
    effect.Play(from, to, std::move(callback));
}

// False: there is nothing to colour.
bool ColourFirstParticles(const Ref<TrailVFX>& effect, const std::string& theme) {
    if (!effect || effect->ps.empty() || !effect->ps.front()) return false;
    // Without a ResourceController the effect still flies, in the colour it already has.
    if (!ResourceController::Instance) return true;
    ParticleSettings& settings = effect->ps.front()->m_settings;
    settings.m_colour = ResourceController::Instance->GetGemTrailColor(theme);
    // A second colour left from earlier settings would otherwise stay beside the new one.
    settings.m_colourTo.reset();
    return true;
}

}  // namespace

void UIController::BindTrails(Binder& binder) {
    binder.Field("trail_gem", trail_gem);
    binder.Field("trail_coin", trail_coin);
    binder.Field("trail_store_prop", trail_store_prop);
    binder.Field("trail_item_new", trail_item_new);
    binder.Field("trail_heart_top", trail_heart_top);
    binder.Field("trail_ticket_top", trail_ticket_top);
    binder.Field("trail_diamond_top", trail_diamond_top);
    binder.Field("trail_AchiBox", trail_AchiBox);
    binder.Field("trail_upgrade", trail_upgrade);
    binder.Field("trans_TrailMother", trans_TrailMother);
    binder.Field("interval_achiBox", interval_achiBox);
}

void UIController::CacheTrails() {
    if (comp_StageGame() && comp_StageGame()->vfxPool) comp_StageGame()->vfxPool->CacheTrail();
}

// --- counters

void UIController::HoldGems(const TrailVFX& effect) const {
    // Sets the interval to the length of this flight. It overwrites and doesn't add up: after
    // flights of 1 s and then 2 s are started, the value is 2.
    if (comp_game) comp_game->f_nonGemAutoUpdateInterval = effect.Duration();
}

// From what the strip shows to what the player has.
void UIController::CountGemsUp() const {
    const TopBarBaseController* strip = comp_sharedTopBar();
    if (!strip || !strip->lbl_diamonds || !strip->twn_sharedTopBar) return;
    const std::string& text = strip->lbl_diamonds->Text();
    int shown = 0;
    // The whole label must be a plain number. "1250" counts from 1250, while "1,250" stops at the
    // comma, and an empty label gives an error; both then count from 0.
    const auto [end, problem] = std::from_chars(text.data(), text.data() + text.size(), shown);
    if (problem != std::errc{} || end != text.data() + text.size()) shown = 0;
    TweenLabel& count = *strip->twn_sharedTopBar;
    count.from = shown;
    // The goal is read now, so the gems must already be in i_coins when this is called, or the
    // count stops short.
    count.to = PlayerData::Instance().i_coins;
    Tarvik::Utils::ResetAndPlay(count, true);
}

// --- gems

void UIController::DOGemTrail(Vec3 from) {
    // trail_gem decides whether anything happens and for how long the counter is held. The flight
    // itself goes through CoinsGetVFX, which plays trail_diamond_top.
    if (!ColourFirstParticles(trail_gem, GameController::sceneTheme)) return;
    if (!comp_game || !Root() || !Root()->comp_map) return;
    HoldGems(*trail_gem);
    CoinsGetVFX(from);
}

void UIController::CoinsGetVFX(Vec3 from) {
    const TopBarBaseController* strip = comp_sharedTopBar();
    if (!strip || !strip->trans_diamond) return;
    // The label starts to count when the flight calls back. The goal's position is read once, at
    // the start, so a strip that moves meanwhile isn't followed.
    DoTopGemTrail(from, strip->trans_diamond->Position(), [this] { CountGemsUp(); });
}

void UIController::DoTopGemTrail(Vec3 from, Vec3 to, Action callback) {
    if (trail_diamond_top) trail_diamond_top->Play(from, to, std::move(callback));
}

void UIController::DoTopGemTrail(SceneObject* from, SceneObject* to, Action callback) {
    Fly(trail_diamond_top, from, to, std::move(callback));
}

// This one leaves the label alone; DOGemTrailNew2 also counts it up on landing.
void UIController::DOGemTrailNew(Vec3 from) { FlyNewGem(from, false); }
void UIController::DOGemTrailNew2(Vec3 from) { FlyNewGem(from, true); }

// Takes an effect from the stage's pool and aims it at the gift screen's diamond. Each early
// return comes before the flight, so with countsUp set the label isn't counted up either.
void UIController::FlyNewGem(Vec3 from, bool countsUp) {
    if (!comp_StageGame() || !comp_StageGame()->vfxPool) return;
    TrailVFX* effect = comp_StageGame()->vfxPool->GetGem_NewVFX(GetTrailParent());
    if (!effect) return DebugLog::LogError("trail is null");
    const KeshGiftComponent* gift = Root()->comp_gift;
    if (!gift || !gift->go_Diamond_E) return DebugLog::LogError("comp_gift = null");
    // The lambda holds a Ref and tests it on landing, because the effect may be gone by then. It
    // is switched off only while the gift screen still shows, whereas the count runs either way.
    FlySwitchedOn(*effect, from, gift->go_Diamond_E->Position(), [this, held = Ref(effect), countsUp] {
        if (held && Root() && IsShowing(Root()->comp_gift)) held->Object().SetActive(false);
        if (countsUp) CountGemsUp();
    });
}

// --- hearts, tickets, coins

void UIController::DoTopHeartTrail(SceneObject* from, SceneObject* to, Action callback) {
    Fly(trail_heart_top, from, to, std::move(callback));
}

void UIController::DoTopTicketTrail(SceneObject* from, SceneObject* to, Action callback) {
    Fly(trail_ticket_top, from, to, std::move(callback));
}

void UIController::DOHeartTrail(Vec3 from) {
    const TopBarBaseController* strip = comp_sharedTopBar();
    const PlayerDataController* player = PlayerDataController::Instance;
    if (!strip || !player || !comp_StageGame() || !comp_StageGame()->vfxPool) return;
    // The goal depends on the number of hearts at this moment, so whether the new heart is added
    // before or after the call changes where it lands.
    comp_StageGame()->vfxPool->DOHeartTrail(from, strip->GetHeartTrailPosition(player->GetCurtHeartsCount()));
}

void UIController::DOCoinTrail(Vec3 from) {
    if (!IsShowing(comp_mp_top) || !trail_coin || !comp_mp_top->lbl_mpCoin) return;
    // The coin label belongs to the multiplayer strip, so the interval is set there and not on the
    // board through HoldGems.
    comp_mp_top->f_nonGemAutoUpdateInterval = trail_coin->Duration();
    trail_coin->Play(from, comp_mp_top->lbl_mpCoin->Object().Position());
}

// --- items

void UIController::DOItemTrailNew(Vec3 from, Vec3 to) {
    if (!trail_item_new) return DebugLog::LogError("trail is null");
    FlySwitchedOn(*trail_item_new, from, to, nullptr);
}

void UIController::DoPropTrail(SceneObject* from, SceneObject* to, Action callback) {
    // For callers that have no use for the effect that flies; its pointer is dropped.
    DoPropTrail2(from, to, std::move(callback));
}

// The shared trail_item_new is used first; while it is still flying, a further prop takes one from
// the stage's pool. Two props sent at once therefore fly as one shared and one pooled effect. Null
// means that nothing flies and that the callback won't be called.
TrailVFX* UIController::DoPropTrail2(SceneObject* from, SceneObject* to, Action callback) {
    if (!trail_item_new) {
        DebugLog::LogError("trail is null");
        return nullptr;
    }
    if (!from || !to) return nullptr;
    if (!trail_item_new->IsPlaying()) {
        // The shared effect is switched off before the caller's callback runs, so a callback that
        // starts the next prop isn't undone by this line.
        FlySwitchedOn(*trail_item_new, from->Position(), to->Position(), [this, then = std::move(callback)] {
            if (trail_item_new) trail_item_new->Object().SetActive(false);
            if (then) then();
        });
        return trail_item_new;
    }
    KeshVFXPool* pool = comp_StageGame() ? comp_StageGame()->vfxPool.Get() : nullptr;
    TrailVFX* effect = pool ? pool->GetPropVFX(GetTrailParent()) : nullptr;
    if (!effect) return nullptr;
    // Only the pooled flight holds the gem counter, and its callback is passed on as it is,
    // without switching the effect off afterwards.
    HoldGems(*effect);
    FlySwitchedOn(*effect, from->Position(), to->Position(), std::move(callback));
    return effect;
}

void UIController::DOPropTrail(Vec3 from, Vec3 to) {
    // The colour follows the current theme and is set even if neither of the two screens below
    // shows and nothing is played.
    if (!ColourFirstParticles(trail_store_prop, ThemeController::GetTheme())) return;
    if (IsShowing(comp_wheel) || (Root() && IsShowing(Root()->comp_newAchi))) trail_store_prop->Play(from, to);
}

// --- aims of a stage. Its entry and its result cover the board: nothing flies over them.

bool UIController::IsStageCovering() const {
    // A missing stage or pool counts as covering. Callers that get false may therefore use
    // comp_StageGame()->vfxPool without testing it again.
    return !comp_StageGame() || !comp_StageGame()->vfxPool || comp_StageGame()->isShowing();
}

bool UIController::IsTargetInSight() const {
    return IsShowing(comp_game) || (Root() && (IsShowing(Root()->comp_map) || IsShowing(Root()->comp_detailDialog)));
}

void UIController::DOLevelStarTrail(Vec3 from, Vec3 to, SceneObject* /*endParent*/, Action callback) {
    if (IsStageCovering()) return;
    TrailVFX* star = comp_StageGame()->vfxPool->GetFlyVFX();
    TrailVFX* burst = comp_StageGame()->vfxPool->GetBuildCompleteVfx();
    // Star and burst go together: if the pool lacks one of them, neither is shown.
    if (!star || !burst) return;
    star->Object().SetActive(true);
    burst->Show(from);
    // With no target in sight the star stays where it is and the callback is dropped.
    if (!IsTargetInSight()) return;
    HoldGems(*star);
    star->Play(from, to, std::move(callback));
    burst->PlayOnceWithOutTrail(from, BURST_SECONDS);
}

void UIController::DoLevelScoreFlyOnly(Vec3 from, Vec3 to, Action callback) {
    if (IsStageCovering()) return;
    // Narrower than IsTargetInSight: an open building dialog alone isn't enough for the score to
    // fly.
    if (!IsShowing(comp_game) && !IsShowing(Root()->comp_map)) return;
    TrailVFX* score = comp_StageGame()->vfxPool->GetScoreFlyVfx();
    if (!score) return;
    HoldGems(*score);
    FlySwitchedOn(*score, from, to, std::move(callback));
}

void UIController::DoLevelEndVFX(Vec3 endPos, SceneObject* endParent) {
    if (IsStageCovering()) return;
    TrailVFX* end = comp_StageGame()->vfxPool->GetEndVFX();
    TrailVFX* mission = comp_StageGame()->vfxPool->GetMissionCompleteVfx();
    // Only the first effect sets the interval; the mission burst doesn't change it.
    if (end) HoldGems(*end);
    // Either effect may be missing, and the other still plays.
    for (TrailVFX* burst : {end, mission}) {
        if (!burst) continue;
        burst->Show(endPos);
        // endParent is kept as a bare pointer until the burst calls back, so it must live at least
        // that long. Without one the burst keeps its parent and only its simulation space is
        // turned.
        burst->PlayOnceWithOutTrail(endPos, BURST_SECONDS, [burst, endParent] {
            if (endParent) burst->Object().SetParent(endParent);
            burst->TurnSimulateSpace(false);
        });
    }
}
