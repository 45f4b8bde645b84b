// Rewards of games and screens: gems, hearts, tickets, items, stars.

#include "game/screens/root/Flights.h"
#include "engine/data/Binder.h"
#include "engine/motion/Timeline.h"
#include "game/model/shell/DebugLog.h"
#include "game/model/shell/ResourceController.h"
#include "game/model/sound/AudioSet.h"
#include "game/model/themes/ThemeController.h"
#include "game/screens/GameComponent.h"
#include "game/screens/KeshVFXPool.h"
#include "game/screens/TopBarBaseController.h"
#include "game/screens/matches/MPComponent_Top.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"
#include "game/ui/TweenUtils.h"

REGISTER_COMPONENT(Flights);

namespace {

constexpr float BURST_SECONDS = 2;

// Both positions are read once, at the start, so the flight doesn't follow objects that move
// later. If the effect or an end point is missing, the callback is dropped.
void Fly(TrailVFX* effect, const SceneObject* from, const SceneObject* to, Flights::Action callback) {
    if (effect && from && to) effect->Play(from->Position(), to->Position(), std::move(callback));
}

// Switches the object on first, since an earlier flight may have left it inactive, as the
// callbacks in DOGemTrailNew and DoPropTrail2 do. Callers check the effect for null.
void ActivateAndPlay(TrailVFX& effect, Vec3 from, Vec3 to, Flights::Action callback) {
    effect.Object().SetActive(true);
    effect.Play(from, to, std::move(callback));
}

// Returns false if the object has nothing to colour.
bool ColourFirstParticles(const Ref<TrailVFX>& effect, const std::string& theme) {
    if (!effect || effect->ps.empty() || !effect->ps.front()) return false;
    // Without the controller there is no theme colour to fetch; the result is still true, so the
    // flight goes ahead in the colours it has.
    if (!ResourceController::Instance) return true;
    // A reference: the colours stay on the effect for later flights too.
    ParticleSettings& settings = effect->ps.front()->m_settings;
    settings.m_colour = ResourceController::Instance->GetGemTrailColor(theme);
    // With the second colour cleared, m_colour is the one that counts.
    settings.m_colourTo.reset();
    return true;
}

}  // namespace

void Flights::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(trail_gem);
    FIELD(trail_coin);
    FIELD(trail_store_prop);
    FIELD(trail_item_new);
    FIELD(trail_heart_top);
    FIELD(trail_ticket_top);
    FIELD(trail_diamond_top);
    FIELD(trail_AchiBox);
    FIELD(trail_upgrade);
    FIELD(trans_TrailMother);
    FIELD(interval_achiBox);
}

KeshVFXPool* Flights::Pool() { return KeshVFXPool::Instance; }

bool Flights::IsShowing(UIView view) {
    const UIController* screens = UIController::Instance;
    // A missing controller or a screen that isn't found counts as not showing.
    const GenericMenuViewComponent* screen = screens ? screens->FindScreen(view) : nullptr;
    return screen && screen->isShowing();
}

void Flights::CacheTrails() {
    if (Pool()) Pool()->CacheTrail(GetTrailParent());
}

// --- gems

void Flights::DOGemTrail(Vec3 from, Delivery gems) {
    if (!ColourFirstParticles(trail_gem, GameController::sceneTheme)) return;
    CoinsGetVFX(from, std::move(gems));
}

void Flights::CoinsGetVFX(Vec3 from, Delivery gems) {
    const TopBarBaseController* strip = TopBarBaseController::Instance;
    if (!strip || !strip->trans_diamond) return;
    // The Delivery moves into the callback, so the counter is told when the gems arrive and not
    // when they start.
    DoTopGemTrail(from, strip->trans_diamond->Position(), [gems = std::move(gems)] { gems.Land(); });
}

void Flights::DoTopGemTrail(Vec3 from, Vec3 to, Action callback) {
    if (trail_diamond_top) trail_diamond_top->Play(from, to, std::move(callback));
}

void Flights::DoTopGemTrail(SceneObject* from, SceneObject* to, Action callback) {
    Fly(trail_diamond_top, from, to, std::move(callback));
}

void Flights::DOGemTrailNew(Vec3 from, Delivery gems) {
    if (!Pool()) return;
    TrailVFX* effect = Pool()->GetGem_NewVFX(GetTrailParent());
    if (!effect) return DebugLog::LogError("trail is null");
    const TopBarBaseController* strip = TopBarBaseController::Instance;
    if (!strip || !strip->trans_diamond) return;
    // The callback holds a Ref and tests it, because the pooled effect may be gone by the time of
    // landing. The gems land in either case.
    ActivateAndPlay(*effect, from, strip->trans_diamond->Position(), [held = Ref(effect), gems = std::move(gems)] {
        if (held && IsShowing(UIView::Kesh_Gift)) held->Object().SetActive(false);
        gems.Land();
    });
}

// --- hearts, tickets, coins

void Flights::DoTopHeartTrail(SceneObject* from, SceneObject* to, Action callback) {
    Fly(trail_heart_top, from, to, std::move(callback));
}

void Flights::DoTopTicketTrail(SceneObject* from, SceneObject* to, Action callback) {
    Fly(trail_ticket_top, from, to, std::move(callback));
}

void Flights::DOHeartTrail(Vec3 from, Delivery hearts) {
    const TopBarBaseController* strip = TopBarBaseController::Instance;
    if (!strip || !Pool()) return;
    // The number of hearts shown serves as the index of the target. Counted from 0, three hearts
    // fill places 0 to 2, and index 3 is the next empty one.
    Pool()->DOHeartTrail(from, strip->GetHeartTrailPosition(strip->hearts->ShownNumber()),
                         [hearts = std::move(hearts)] { hearts.Land(); });
}

void Flights::DOCoinTrail(Vec3 from) {
    // IsShowing() is false for a null instance, so the later conditions may dereference it.
    if (!IsShowing(MPComponent_Top::Instance) || !trail_coin || !MPComponent_Top::Instance->lbl_mpCoin) return;
    // The Delivery is created here and not by the caller, so call this in the frame in which the
    // coins are granted.
    trail_coin->Play(from, MPComponent_Top::Instance->lbl_mpCoin->Object().Position(),
                     [coins = Delivery(CounterKind::MatchCoins)] { coins.Land(); });
}

// --- items

void Flights::DOItemTrailNew(Vec3 from, Vec3 to) {
    if (!trail_item_new) return DebugLog::LogError("trail is null");
    ActivateAndPlay(*trail_item_new, from, to, nullptr);
}

void Flights::DOWonToolTrail(Vec3 from, UFOReward tool, Action callback, Delivery goods) {
    constexpr float USUAL_SECONDS = 1, SEEN_SECONDS = 0.5f;
    const GameComponent* game = GameComponent::Instance;
    const SceneObject* count = game ? game->CountLabelOf(tool) : nullptr;
    AudioSet::playSFX("achievement_claim");
    // Without a game or a label nothing flies, but the sequence below runs all the same and keeps
    // the promise about the callback.
    if (count) DOItemTrailNew(from, count->Position());
    // The wait stands in for the flight's own callback. Without a trail the goods land after 1 s
    // and the callback follows at 1.5 s; otherwise the trail's duration replaces the first second.
    Sequence()  // no target object: code that waits for its end may outlive this theme
        .AppendInterval(trail_item_new ? trail_item_new->Duration() : USUAL_SECONDS)
        .AppendCallback([goods = std::move(goods)] { goods.Land(); })
        .AppendInterval(SEEN_SECONDS)
        .AppendCallback([then = std::move(callback)] {
            if (then) then();
        });
}

void Flights::DoPropTrail(SceneObject* from, SceneObject* to, Action callback) {
    DoPropTrail2(from, to, std::move(callback));
}

// Uses the scene's own trail while that is idle and takes one from the pool while it is busy, so
// several props can fly at once. Returns the effect that flies, or nullptr if nothing does; then
// the callback isn't called.
TrailVFX* Flights::DoPropTrail2(SceneObject* from, SceneObject* to, Action callback) {
    if (!trail_item_new) {
        DebugLog::LogError("trail is null");
        return nullptr;
    }
    if (!from || !to) return nullptr;
    if (!trail_item_new->IsPlaying()) {
        // The trail is hidden before the callback runs. In the other order, a callback that starts
        // the next flight with this trail would see it switched off again.
        ActivateAndPlay(*trail_item_new, from->Position(), to->Position(), [this, then = std::move(callback)] {
            if (trail_item_new) trail_item_new->Object().SetActive(false);
            if (then) then();
        });
        return trail_item_new;
    }
    KeshVFXPool* pool = Pool();
    TrailVFX* effect = pool ? pool->GetPropVFX(GetTrailParent()) : nullptr;
    if (!effect) return nullptr;
    ActivateAndPlay(*effect, from->Position(), to->Position(), std::move(callback));
    return effect;
}

void Flights::DOPropTrail(Vec3 from, Vec3 to) {
    // A result of true also means that trail_store_prop isn't null, which the next line relies on.
    if (!ColourFirstParticles(trail_store_prop, ThemeController::GetTheme())) return;
    if (IsShowing(UIView::Wheel) || IsShowing(UIView::Kesh_NewAchiDialog)) trail_store_prop->Play(from, to);
}

// --- goals of a stage; nothing flies while the stage's card or result covers the board

bool Flights::IsStageCovering() const { return !Pool() || IsShowing(UIView::Kesh_Stage); }

// Shared with DOBuildingUpgradeTrail. DoLevelScoreFlyOnly has a narrower test of its own, without
// the upgrade screen.
bool Flights::IsTargetInSight() const {
    return IsShowing(GameComponent::Instance) ||
           (IsShowing(UIView::Kesh_StageMap) || IsShowing(UIView::Kesh_BuildingUpgrade));
}

void Flights::DOLevelStarTrail(Vec3 from, Vec3 to, SceneObject* /*endParent*/, Action callback) {
    // Also returns when there is no pool, so Pool() can be dereferenced below.
    if (IsStageCovering()) return;
    TrailVFX* star = Pool()->GetFlyVFX();
    TrailVFX* burst = Pool()->GetBuildCompleteVfx();
    if (!star || !burst) return;
    star->Object().SetActive(true);
    burst->Show(from);
    // The burst has been placed at the start by now. If the target can't be seen, neither the
    // flight nor the timed burst begins, and the callback isn't called.
    if (!IsTargetInSight()) return;
    star->Play(from, to, std::move(callback));
    burst->PlayOnceWithOutTrail(from, BURST_SECONDS);
}

void Flights::DoLevelScoreFlyOnly(Vec3 from, Vec3 to, Action callback) {
    if (IsStageCovering()) return;
    if (!IsShowing(GameComponent::Instance) && !IsShowing(UIView::Kesh_StageMap)) return;
    TrailVFX* score = Pool()->GetScoreFlyVfx();
    if (!score) return;
    ActivateAndPlay(*score, from, to, std::move(callback));
}

void Flights::DoLevelEndVFX(Vec3 endPos, SceneObject* endParent) {
    if (IsStageCovering()) return;
    TrailVFX* end = Pool()->GetEndVFX();
    TrailVFX* mission = Pool()->GetMissionCompleteVfx();
    // The two bursts are handled separately, so a missing one doesn't hold back the other.
    for (TrailVFX* burst : {end, mission}) {
        if (!burst) continue;
        burst->Show(endPos);
        // After two seconds the burst is hung below endParent, if one was given, and
        // TurnSimulateSpace(false) is called whether or not it got a new parent.
        burst->PlayOnceWithOutTrail(endPos, BURST_SECONDS, [burst, endParent] {
            if (endParent) burst->Object().SetParent(endParent);
            burst->TurnSimulateSpace(false);
        });
    }
}
