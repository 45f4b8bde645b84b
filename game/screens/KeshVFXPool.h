#pragma once

#include "game/board/effects/TrailVFX.h"
#include "game/ui/TweenTransformVariant.h"

#include <functional>
#include <vector>

// Flying rewards and their bursts, by kind. A taken one is the first that isn't flying; when all are, the
// pool grows by a copy. Whoever takes one plays it: the flight puts it back by itself.
//
// It lies on the interface's root and outlives every theme. Effects below a parent of the theme go with
// it; the pool then does without them.
class KeshVFXPool : public Component {
public:
    static inline Ref<KeshVFXPool> Instance;

    template <class Effect>
    struct Pool {
        std::vector<Ref<Effect>> l_effects;
        Ref<Effect> m_template;  // asleep
        void Bind(Binder& binder);
    };

    // --- below VFXParent
    Pool<TrailVFX> flyPool, endPool, buildCompletePool, missionCompletePool, scoreFlyPool;
    Pool<TrailVFX> worldMapBuild_CompletePool;
    // --- below a parent that the caller gives
    Pool<TrailVFX> worldMapBuild_FlyPool, gem_new_Pool, diamondPool, ticketPool, propPool, doubleCollectPool;
    Pool<TweenTransformVariant> buildProgressPool;

    Ref<SceneObject> VFXParent;
    Ref<TrailVFX> heartTrailGo;  // the only one of its kind

    TrailVFX* GetFlyVFX() { return Take(flyPool); }
    TrailVFX* GetEndVFX() { return Take(endPool); }
    TrailVFX* GetBuildCompleteVfx() { return Take(buildCompletePool); }
    TrailVFX* GetMissionCompleteVfx() { return Take(missionCompletePool); }
    TrailVFX* GetScoreFlyVfx() { return Take(scoreFlyPool); }
    TrailVFX* WorldMapBuildingUpgrade_GetCompleteVFX() { return Take(worldMapBuild_CompletePool); }

    // None without a parent or a template.
    TrailVFX* WorldBuildingUpgrade_GetFlyVFX(SceneObject* parent);
    TrailVFX* GetGem_NewVFX(SceneObject* parent);
    TrailVFX* GetDiamondVFX(SceneObject* parent);
    TrailVFX* GetTicketVFX(SceneObject* parent);
    TrailVFX* GetPropVFX(SceneObject* parent);
    TrailVFX* GetDoubleCollectVFX(SceneObject* parent);
    TweenTransformVariant* GetBuildProgressFlyVfx(SceneObject* parent);

    // Makes copies ahead of need, while nothing moves yet.
    void CacheTrail(SceneObject* parent);
    // To the hearts of the strip, which are redrawn at the end.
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
