#pragma once

#include "game/board/effects/TrailVFX.h"
#include "game/ui/TweenTransformVariant.h"

#include <functional>
#include <vector>

// Object pools for flying rewards and their burst effects, one pool per kind. Returns the first idle object, or a new
// copy if all are in use. The caller plays it; the object returns to the pool when its flight ends.
//
// The pool belongs to the root scene and survives a theme change. Effects whose parent belongs to the theme are
// destroyed with it and removed from the pool.
class KeshVFXPool : public Component {
public:
    static inline Ref<KeshVFXPool> Instance;

    template <class Effect>
    struct Pool {
        std::vector<Ref<Effect>> l_effects;
        Ref<Effect> m_template;  // inactive
        void Bind(Binder& binder);
    };

    // --- below VFXParent
    Pool<TrailVFX> flyPool, endPool, buildCompletePool, missionCompletePool, scoreFlyPool;
    Pool<TrailVFX> worldMapBuild_CompletePool;
    // --- below a parent given by the caller
    Pool<TrailVFX> worldMapBuild_FlyPool, gem_new_Pool, diamondPool, ticketPool, propPool, doubleCollectPool;
    Pool<TweenTransformVariant> buildProgressPool;

    Ref<SceneObject> VFXParent;
    Ref<TrailVFX> heartTrailGo;  // only one exists

    TrailVFX* GetFlyVFX() { return Take(flyPool); }
    TrailVFX* GetEndVFX() { return Take(endPool); }
    TrailVFX* GetBuildCompleteVfx() { return Take(buildCompletePool); }
    TrailVFX* GetMissionCompleteVfx() { return Take(missionCompletePool); }
    TrailVFX* GetScoreFlyVfx() { return Take(scoreFlyPool); }
    TrailVFX* WorldMapBuildingUpgrade_GetCompleteVFX() { return Take(worldMapBuild_CompletePool); }

    // Returns nullptr without a parent or a template.
    TrailVFX* WorldBuildingUpgrade_GetFlyVFX(SceneObject* parent);
    TrailVFX* GetGem_NewVFX(SceneObject* parent);
    TrailVFX* GetDiamondVFX(SceneObject* parent);
    TrailVFX* GetTicketVFX(SceneObject* parent);
    TrailVFX* GetPropVFX(SceneObject* parent);
    TrailVFX* GetDoubleCollectVFX(SceneObject* parent);
    TweenTransformVariant* GetBuildProgressFlyVfx(SceneObject* parent);

    // Creates copies in advance, while nothing is animated.
    void CacheTrail(SceneObject* parent);
    // Flies to the hearts of the top bar, which are updated at the end.
    void DOHeartTrail(Vec3 start, Vec3 end, std::function<void()> arrived);

    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    TrailVFX* Take(Pool<TrailVFX>& pool);
    template <class Effect>
    Effect* Take(Pool<Effect>& pool, SceneObject* parent, bool active = false);
    template <class Effect>
    Effect* FirstIdle(const Pool<Effect>& pool) const;
    template <class Effect>
    void Adopt(Pool<Effect>& pool, const SceneObject& parent);
    template <class Effect>
    Effect& Grow(Pool<Effect>& pool, SceneObject* parent, bool active);
    template <class Effect>
    void Cache(Pool<Effect>& pool, int count, SceneObject* parent);
};
