#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/VisibleInstance.h"
#include "game/ui/Delivery.h"

#include <deque>
#include <functional>
#include <string>

class KeshVFXPool;
class TrailVFX;
class TweenTransformVariant;
class UITweenerAnimation;
enum class UIView;

// Animates rewards that fly to their counters. The rewards must already be granted; the callback runs on landing. A
// flight that can't be shown doesn't call its callback, unless documented otherwise. Counters add rewards granted in
// this frame when the flight lands; for rewards granted earlier, pass the Delivery created then.
//
//   Flights::Instance->DOGemTrail(chest->Position());
//
// Sources: Flights.cpp (rewards of games and screens), FlightsWorld.cpp (rewards of the world map, and the box of
// milestones).
class Flights : public Component {
public:
    using Action = std::function<void()>;

    static inline VisibleInstance<Flights> Instance;  // the instance of the visible scene

    Ref<TrailVFX> trail_gem, trail_coin, trail_store_prop, trail_item_new;
    Ref<TrailVFX> trail_heart_top, trail_ticket_top, trail_diamond_top;  // to the top bar
    Ref<SceneObject> trans_TrailMother;                                  // parent of the pooled flights
    SceneObject* GetTrailParent() const { return trans_TrailMother; }
    void CacheTrails();  // creates pooled objects in advance
    void DOGemTrail(Vec3 from, Delivery gems = Delivery(CounterKind::Gems));
    void CoinsGetVFX(Vec3 from, Delivery gems);
    void DoTopGemTrail(Vec3 from, Vec3 to, Action callback);
    void DoTopGemTrail(SceneObject* from, SceneObject* to, Action callback);
    void DoTopHeartTrail(SceneObject* from, SceneObject* to, Action callback);
    void DoTopTicketTrail(SceneObject* from, SceneObject* to, Action callback);
    void DOHeartTrail(Vec3 from, Delivery hearts = Delivery(CounterKind::Hearts));  // to the next empty heart
    void DOItemTrailNew(Vec3 from, Vec3 to);
    // Flies to the tool's button. The callback runs after its count has increased, even if nothing could fly.
    void DOWonToolTrail(Vec3 from, UFOReward tool, Action callback, Delivery goods);
    void DoPropTrail(SceneObject* from, SceneObject* to, Action callback);
    TrailVFX* DoPropTrail2(SceneObject* from, SceneObject* to, Action callback);
    void DOPropTrail(Vec3 from, Vec3 to);  // for the wheel
    void DOCoinTrail(Vec3 from);           // for matches
    void DOGemTrailNew(Vec3 from, Delivery gems = Delivery(CounterKind::Gems));
    void DOGemTrailNew2(Vec3 from) { DOGemTrailNew(from); }
    void DOLevelStarTrail(Vec3 from, Vec3 to, SceneObject* endParent, Action callback);
    void DoLevelScoreFlyOnly(Vec3 from, Vec3 to, Action callback);
    void DoLevelEndVFX(Vec3 endPos, SceneObject* endParent);

    // --- world map and milestones
    Ref<TweenTransformVariant> trail_AchiBox;  // only one exists: its flights run one after another
    Ref<SceneObject> trail_upgrade;
    float interval_achiBox = 0.5f;    // seconds from landing until it is hidden
    std::deque<Action> achiBoxQueue;  // callbacks; the first one belongs to the running flight
    void DoDoubleCollectDiamondVFX(Vec3 from, Vec3 to, Action callback);
    void DoDoubleCollectTicketVFX(Vec3 from, Vec3 to, Action callback);
    void DoDoublePropTicketVFX(SceneObject* from, SceneObject* to, Action callback);
    void DoCanCollectTrail(SceneObject* from, SceneObject* to, Action callback);
    void DoUpgradeVFX(SceneObject* where);
    void DOBuildingUpgradeTrail(SceneObject* from, SceneObject* to, SceneObject* endParent, Action callback);
    void CloseUpgradeVFX();  // after three seconds
    void CloseTween();
    void DoAchiBoxTrail(SceneObject* from, SceneObject* to, UITweenerAnimation* anim, const std::string& animName,
                        Action callback, std::function<void(bool)> lastStageCall,
                        std::function<void(bool)> curStageCall);
    void DoAchiBoxTrail_Dulplicate(SceneObject* from, SceneObject* to, Action callback);

    void OnCreate() override { Instance = this; }
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

private:
    static KeshVFXPool* Pool();  // nullptr while no stage is open
    static bool IsShowing(UIView view);
    template <class Screen>
    static bool IsShowing(const Screen& screen) {
        return screen && screen->isShowing();
    }
    bool IsTargetInSight() const;
    bool IsStageCovering() const;
    void FlyBox(const Ref<SceneObject>& from, const Ref<SceneObject>& to, Action callback,
                std::function<void(int flight)> landed);
    void LandBox(int flight, bool isFirst, const std::function<void(bool)>& curStageCall);
    void HideBox(int flight);

    int i_boxFlight = 0;
};
