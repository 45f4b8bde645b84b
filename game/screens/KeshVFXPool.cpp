#include "game/screens/KeshVFXPool.h"

#include "engine/data/Binder.h"
#include "game/model/shell/DebugLog.h"

REGISTER_COMPONENT(KeshVFXPool);

namespace {

// Maps "ps_buildFly(Clone) " to "ps_buildFly".
std::string_view TemplateNameOf(const SceneObject& object) {
    constexpr std::string_view COPY_SUFFIX = "(Clone)", WHITESPACE = " \t";
    std::string_view name = object.Name();
    const size_t first = name.find_first_not_of(WHITESPACE);
    name.remove_prefix(first == std::string_view::npos ? name.size() : first);
    while (!name.empty() && (WHITESPACE.find(name.back()) != std::string_view::npos || name.ends_with(COPY_SUFFIX)))
        name.remove_suffix(name.ends_with(COPY_SUFFIX) ? COPY_SUFFIX.size() : 1);
    return name;
}

}  // namespace

template <class Effect>
void KeshVFXPool::Pool<Effect>::Bind(Binder& binder) {
    binder.Field("template", m_template);
    binder.Field("effects", l_effects);
}

void KeshVFXPool::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(flyPool);
    FIELD(endPool);
    FIELD(buildCompletePool);
    FIELD(missionCompletePool);
    FIELD(scoreFlyPool);
    FIELD(worldMapBuild_CompletePool);
    FIELD(worldMapBuild_FlyPool);
    FIELD(gem_new_Pool);
    FIELD(buildProgressPool);
    FIELD(diamondPool);
    FIELD(ticketPool);
    FIELD(propPool);
    FIELD(doubleCollectPool);
    FIELD(VFXParent);
    FIELD(heartTrailGo);
}

// Adds the scene's own objects with these names to the pools.
void KeshVFXPool::OnCreate() {
    Instance = this;
    const std::pair<std::string_view, Pool<TrailVFX>*> NAMED_POOLS[] = {{"ps_buildFly", &flyPool},
                                                                        {"ps_buildEnd", &endPool},
                                                                        {"ps_buildComplete", &buildCompletePool},
                                                                        {"ps_missionComplete", &missionCompletePool},
                                                                        {"ps_buildFly_Score", &scoreFlyPool}};
    for (TrailVFX* effect : Object().GetAllInChildren<TrailVFX>()) {
        for (const auto& [name, pool] : NAMED_POOLS) {
            if (TemplateNameOf(effect->Object()) != name) continue;
            effect->Object().SetActive(false);
            effect->trans_home = &Object();
            pool->l_effects.push_back(effect);
        }
    }
}

// --- getting an effect

template <class Effect>
Effect* KeshVFXPool::FirstIdle(const Pool<Effect>& pool) const {
    for (const Ref<Effect>& effect : pool.l_effects) {
        if (effect && !effect->IsPlaying()) return effect;
    }
    return nullptr;
}

template <class Effect>
Effect& KeshVFXPool::Grow(Pool<Effect>& pool, SceneObject* parent, bool active) {
    Effect& effect = *pool.m_template->Object().Copy(parent, false, active).template Get<Effect>();
    if constexpr (std::is_same_v<Effect, TrailVFX>) effect.trans_home = &Object();
    pool.l_effects.push_back(&effect);
    return effect;
}

// Adds copies that other code has placed there.
template <class Effect>
void KeshVFXPool::Adopt(Pool<Effect>& pool, const SceneObject& parent) {
    constexpr bool SLEEPING_TOO = !std::is_same_v<Effect, TrailVFX>;
    const std::string_view kind = TemplateNameOf(pool.m_template->Object());
    for (Effect* effect : parent.GetAllInChildren<Effect>(SLEEPING_TOO)) {
        const bool isKnown =
            std::ranges::any_of(pool.l_effects, [effect](const Ref<Effect>& known) { return known == effect; });
        if (!isKnown && TemplateNameOf(effect->Object()) == kind) pool.l_effects.push_back(effect);
    }
}

TrailVFX* KeshVFXPool::Take(Pool<TrailVFX>& pool) {
    if (TrailVFX* idle = FirstIdle(pool)) return idle;
    if (pool.m_template) return &Grow(pool, VFXParent, false);
    DebugLog::LogError("KeshVFXPool: a template is missing");
    return nullptr;
}

template <class Effect>
Effect* KeshVFXPool::Take(Pool<Effect>& pool, SceneObject* parent, bool active) {
    if (!pool.m_template || !parent) {
        DebugLog::LogError("KeshVFXPool: a template or its parent is missing");
        return nullptr;
    }
    if (Effect* idle = FirstIdle(pool)) return idle;
    Adopt(pool, *parent);
    Effect* adopted = FirstIdle(pool);
    return adopted ? adopted : &Grow(pool, parent, active);
}

TrailVFX* KeshVFXPool::WorldBuildingUpgrade_GetFlyVFX(SceneObject* parent) {
    return Take(worldMapBuild_FlyPool, parent, true);
}
TrailVFX* KeshVFXPool::GetGem_NewVFX(SceneObject* parent) { return Take(gem_new_Pool, parent); }
TrailVFX* KeshVFXPool::GetDiamondVFX(SceneObject* parent) { return Take(diamondPool, parent); }
TrailVFX* KeshVFXPool::GetTicketVFX(SceneObject* parent) { return Take(ticketPool, parent); }
TrailVFX* KeshVFXPool::GetPropVFX(SceneObject* parent) { return Take(propPool, parent); }
TrailVFX* KeshVFXPool::GetDoubleCollectVFX(SceneObject* parent) { return Take(doubleCollectPool, parent); }
TweenTransformVariant* KeshVFXPool::GetBuildProgressFlyVfx(SceneObject* parent) {
    return Take(buildProgressPool, parent);
}

// --- creation in advance

void KeshVFXPool::CacheTrail(SceneObject* parent) {
    Cache(buildProgressPool, 6, parent);
    Cache(worldMapBuild_FlyPool, 8, parent);
    Cache(propPool, 6, parent);
    Cache(gem_new_Pool, 6, parent);
}

template <class Effect>
void KeshVFXPool::Cache(Pool<Effect>& pool, int count, SceneObject* parent) {
    constexpr size_t ENOUGH_EFFECTS = 5;
    if (!pool.l_effects.empty() && !pool.l_effects.front()) pool.l_effects.clear();  // destroyed with their scene
    if (pool.l_effects.size() > ENOUGH_EFFECTS || !pool.m_template || !parent) return;
    for (int i = 0; i < count; ++i) {
        Effect& effect = Grow(pool, parent, false);
        if constexpr (std::is_same_v<Effect, TrailVFX>) {
            if (&pool == &worldMapBuild_FlyPool) effect.DisableParticle();
        }
    }
}

// --- hearts

void KeshVFXPool::DOHeartTrail(Vec3 start, Vec3 end, std::function<void()> arrived) {
    if (!heartTrailGo) return;
    heartTrailGo->Object().SetActive(true);
    Sequence().SetTarget(this).AppendCallback([this, start, end, arrived = std::move(arrived)] {
        TrailVFX& heart = *heartTrailGo;
        heart.Play(start, end);
        const int use = heart.BeginUse();  // hide the heart at the end of this use only
        Sequence().SetTarget(&heart).AppendInterval(heart.Duration()).AppendCallback([&heart, use, start, arrived] {
            if (heart.IsLatest(use)) {
                heart.isPlaying = false;
                heart.Object().SetActive(false);
                heart.Object().SetPosition(start);
            }
            if (arrived) arrived();
        });
    });
}
