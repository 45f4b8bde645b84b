// Rewards from buildings of the world map, and the box of milestones.

#include "engine/base/Callbacks.h"
#include "game/model/shell/DebugLog.h"
#include "game/screens/GameComponent.h"
#include "game/screens/KeshVFXPool.h"
#include "game/screens/root/Flights.h"
#include "game/screens/root/UIController.h"
#include "game/ui/TrailRendererController.h"
#include "game/ui/TweenActive.h"
#include "game/ui/TweenerUtil.h"

// --- collecting

void Flights::DoDoubleCollectDiamondVFX(Vec3 from, Vec3 to, Action callback) {
    // Needs the world map on screen as well as a pool. If either is missing, the callback isn't
    // called.
    if (!IsShowing(UIView::Kesh_WorldMapPanel) || !Pool()) return;
    TrailVFX* effect = Pool()->GetDoubleCollectVFX(GetTrailParent());
    if (!effect) return;
    effect->Object().SetActive(true);
    effect->Play(from, to, std::move(callback));
}

void Flights::DoDoubleCollectTicketVFX(Vec3 from, Vec3 to, Action callback) {
    // Tickets use the same effect as diamonds; what differs is the caller's callback.
    DoDoubleCollectDiamondVFX(from, to, std::move(callback));
}

void Flights::DoDoublePropTicketVFX(SceneObject* from, SceneObject* to, Action callback) {
    if (from && to) DoDoubleCollectDiamondVFX(from->Position(), to->Position(), std::move(callback));
}

// Follows both end points while it flies. It is busy until its trails have faded.
void Flights::DoCanCollectTrail(SceneObject* from, SceneObject* to, Action callback) {
    constexpr double FADE_SECONDS = 0.5;
    if (!IsShowing(UIView::Kesh_WorldMapPanel) || !from || !to) return;
    KeshVFXPool* pool = Pool();
    TweenTransformVariant* flight = pool ? pool->GetBuildProgressFlyVfx(GetTrailParent()) : nullptr;
    // Here the callback runs at once, so the progress is still counted. In the check above, with
    // the map hidden or an end point missing, it isn't called.
    if (!flight) {
        CallIfSet(callback);
        return DebugLog::LogError("no building progress can fly");
    }
    // Set before the flight starts and cleared after the fade, so the object also counts as busy
    // while its trails are still visible.
    flight->isPlaying = true;
    // The jump to the start happens while the trails are being reset and before the object is
    // activated, so it shouldn't draw a streak. AddTrail() follows when the flight starts.
    flight->Object().SetPosition(from->Position());
    if (auto* trails = flight->Object().Get<TrailRendererController>()) {
        trails->CollectTrail();
        trails->Block();
    }
    flight->Object().SetActive(true);
    flight->from = from;
    flight->to = to;
    flight->onStarted.Set(
        [flight] {
            flight->BloomTrail();
            flight->delayFinish = true;
            if (auto* trails = flight->Object().Get<TrailRendererController>()) trails->AddTrail();
        },
        true);
    flight->onFinished.Set(
        [flight, then = std::move(callback), start = Ref(from)] {
            CallIfSet(then);
            // The callback has run at landing; the object stays half a second longer for its
            // trails. `start` is a Ref because the source may disappear during the flight.
            Sequence().SetTarget(flight).AppendInterval(FADE_SECONDS).AppendCallback([flight, start] {
                flight->DisableTrail();
                flight->isPlaying = false;
                flight->Object().SetActive(false);
                flight->ResetToBeginning();
                flight->isPlaying = false;  // showing the start position isn't a flight
                if (start) flight->Object().SetPosition(start->Position());
            });
        },
        true);
    // End points and both handlers are set before this, so the start of the flight finds them
    // ready.
    flight->ResetToBeginning();
    flight->PlayForward();
}

// --- upgrades

void Flights::DoUpgradeVFX(SceneObject* where) {
    constexpr float SECONDS = 2.28f;
    KeshVFXPool* pool = Pool();
    TrailVFX* burst = pool ? pool->WorldMapBuildingUpgrade_GetCompleteVFX() : nullptr;
    if (!burst || !where) return;
    burst->Show(where->Position());
    // The burst is shown in place in any case, but the timed effect needs the upgrade screen.
    if (IsShowing(UIView::Kesh_BuildingUpgrade)) burst->PlayOnce(where->Position(), SECONDS);
}

void Flights::DOBuildingUpgradeTrail(SceneObject* from, SceneObject* to, SceneObject* /*endParent*/, Action callback) {
    constexpr float BURST_SECONDS = 2;
    KeshVFXPool* pool = Pool();
    // Missing objects don't hold up the upgrade: the callback runs at once, here and when the pool
    // has no effect. If the target is out of sight, it isn't called.
    if (!pool || !from || !to) return CallIfSet(callback);
    TrailVFX* burst = pool->WorldMapBuildingUpgrade_GetCompleteVFX();
    TrailVFX* effect = pool->WorldBuildingUpgrade_GetFlyVFX(GetTrailParent());
    if (!burst || !effect) {
        DebugLog::LogError("特效池关于ArrayUtility的容错仍然返回空");
        return CallIfSet(callback);
    }
    burst->Object().SetActive(false);
    burst->Object().SetPosition(from->Position());
    effect->Object().SetActive(true);
    burst->PlayOnceWithOutTrail(from->Position(), BURST_SECONDS);
    if (!IsTargetInSight()) return;
    effect->Play(from->Position(), to->Position(),
                 [then = std::move(callback), held = Ref(burst), use = burst->CurrentUse()] {
                     CallIfSet(then);
                     if (held && held->IsLatest(use)) held->Object().SetActive(true);
                 });
}

void Flights::CloseUpgradeVFX() {
    constexpr double SECONDS = 3;
    CallLater("CloseTween", SECONDS, [this] { CloseTween(); });
}

void Flights::CloseTween() {
    auto* tweener = trail_upgrade ? trail_upgrade->Get<TweenActive>() : nullptr;
    if (!tweener) return;
    tweener->ResetToBeginning();
    tweener->Play(false);
}

// --- the box of milestones

void Flights::DoAchiBoxTrail(SceneObject* from, SceneObject* to, UITweenerAnimation* anim, const std::string& animName,
                             Action callback, std::function<void(bool)> lastStageCall,
                             std::function<void(bool)> curStageCall) {
    // Must be read before the push. An empty queue means that no box is under way, so this flight
    // starts itself; otherwise LandBox starts it when its turn comes.
    const bool isFirst = achiBoxQueue.empty();
    // An entry may wait behind several flights, so it keeps Refs and not plain pointers.
    achiBoxQueue.push_back([=, this, from = Ref(from), to = Ref(to), anim = Ref(anim)] {
        // Waiting flights make this call when their turn comes. For flights A and B, A lands and
        // calls its curStageCall(true), then B calls its lastStageCall(false).
        if (!isFirst && lastStageCall) lastStageCall(false);
        const float seconds = anim ? anim->Play(animName) : 0;
        Sequence().SetTarget(this).AppendInterval(seconds).AppendCallback([=, this] {
            FlyBox(from, to, callback,
                   [this, isFirst, curStageCall](int flight) { LandBox(flight, isFirst, curStageCall); });
        });
    });
    if (isFirst) Action(achiBoxQueue.front())();  // a copy: the entry is removed on landing
}

// Callbacks run at their landing time, even if the box has started again by then.
void Flights::FlyBox(const Ref<SceneObject>& from, const Ref<SceneObject>& to, Action callback,
                     std::function<void(int flight)> landed) {
    // Numbers the flight, so that a delayed HideBox can tell whether the box has been used again.
    const int flight = ++i_boxFlight;
    Sequence way = Sequence::Make().SetTarget(this);
    // Without a box or an end point nothing moves, but the callbacks below still run. Otherwise
    // LandBox would not remove the entry and the queue would stand still.
    if (trail_AchiBox && from && to) {
        trail_AchiBox->from = from;
        trail_AchiBox->to = to;
        trail_AchiBox->Object().SetPosition(from->Position());
        trail_AchiBox->Object().SetActive(true);
        way.Append(TweenerExtension::TweenerUtil::DOUITween(*trail_AchiBox, true, true));
    }
    if (callback) way.AppendCallback(std::move(callback));
    way.AppendCallback([flight, then = std::move(landed)] { then(flight); });
}

// The box fades with the lamp to which it flies, for example when the player uses a tool or leaves the game.
void Flights::OnLateFrame() {
    if (!trail_AchiBox || !trail_AchiBox->Object().IsActiveSelf() || !trail_AchiBox->to) return;
    auto* lamp = trail_AchiBox->to->Get<Widget>();
    auto* picture = trail_AchiBox->Object().GetInChildren<Widget>();
    // The box copies the lamp's final alpha, so a lamp at 0.5 gives a box at 0.5. A disabled lamp
    // hides it.
    if (lamp && picture) picture->SetAlpha(lamp->IsActiveAndEnabled() ? lamp->FinalAlpha() : 0);
}

void Flights::HideBox(int flight) {
    if (flight != i_boxFlight || !trail_AchiBox) return;  // it has started again
    trail_AchiBox->Object().SetActive(false);
    trail_AchiBox->ResetToBeginning();
}

void Flights::LandBox(int flight, bool isFirst, const std::function<void(bool)>& curStageCall) {
    // The entry has stayed in the queue until now, which made later flights wait. `next` is chosen
    // before curStageCall runs: a flight added in there to an empty queue starts itself and must
    // not be started again below.
    achiBoxQueue.pop_front();
    const Action next = achiBoxQueue.empty() ? Action() : achiBoxQueue.front();
    if (isFirst && curStageCall) curStageCall(true);
    CallIfSet(next);
    // The next flight may take off during this wait. If flight 1 has landed and flight 2 is
    // flying, HideBox(1) finds i_boxFlight at 2 and leaves the box visible.
    Sequence().SetTarget(this).AppendInterval(interval_achiBox).AppendCallback([this, flight] { HideBox(flight); });
}

void Flights::DoAchiBoxTrail_Dulplicate(SceneObject* from, SceneObject* to, Action callback) {
    // Goes past the queue, so it must not end in LandBox, which would remove another flight's
    // entry. The box is hidden right on landing.
    FlyBox(from, to, std::move(callback), [this](int flight) { HideBox(flight); });
}
