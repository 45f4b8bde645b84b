#include "game/board/effects/EffectsContainer.h"

#include "engine/base/Clock.h"
#include "game/board/TileViewController.h"
#include "game/board/ViewController.h"
#include "game/model/player/PlayerData.h"
#include "game/model/shell/ResourceController.h"
#include "game/model/themes/ThemeController.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/themes/UIGradientAnimation.h"
#include "game/ui/TweenerUtil.h"

REGISTER_COMPONENT(EffectsContainer);

using TweenerExtension::TweenerUtil;

namespace {

void Restart(ParticleSystem& particles) {
    particles.Stop();
    particles.Play();
}

float ScaleFor(int seat) { return seat == 0 ? 1 : EffectsContainer::OTHERS_SCALE; }

template <class Flask>
void PlayFlask(EffectRing<Flask>& ring, int seat, const SceneObject& tran) {
    Flask* vfx = ring.Take().m_vfx;
    if (!vfx) return;
    vfx->Object().SetActive(true);
    vfx->SetScale(ScaleFor(seat));
    vfx->trans_parent->SetPosition(tran.Position());
    Restart(*vfx->ps);
}

}  // namespace

void EffectsContainer::OnCreate() {
    coin.Fill();
    combine.Fill();
    dust.Fill();
    sparkle.Fill();
    stoneMinus.Fill();
    stoneCombine.Fill();
    stoneCombine2.Fill();
    flaskA.ps_flaskA_self.Fill();
    flaskA.ps_flaskA.Fill();
    flaskB.Fill();
    flaskC.Fill();
}

// --- merges

void EffectsContainer::Coin::Init() {
    const ResourceController* resources = ResourceController::Instance;
    const Colour gem = resources ? resources->GetGemTrailColor(ThemeController::GetTheme()) : Colour();
    for (size_t i = 0; i < l_vfx.size(); ++i) l_vfx[i]->Init(static_cast<int>(i), gem);
}

void EffectsContainer::Coin::Play(Vec3 position) {
    const Handle handle = Take();
    if (!handle.m_vfx) return;
    SceneObject& item = handle.m_vfx->Object();
    item.SetPosition(position);
    item.SetActive(true);
    const SceneObject* counter = trans_target;
    handle.m_vfx->Play(counter && counter->IsActiveInHierarchy() ? counter : nullptr);

    for (Cleanup& former : l_cleanup) {
        if (former._index == handle.i_index) former._timer = -1;
    }
    const auto free = std::ranges::find_if(l_cleanup, [](const Cleanup& slot) { return slot._timer <= 0; });
    if (free != l_cleanup.end()) *free = {handle.i_index, handle.m_vfx->anim->Duration(CoinVFX::PLAY)};
}

void EffectsContainer::Coin::UpdateCleanup() {
    for (Cleanup& slot : l_cleanup) {
        if (slot._timer <= 0) continue;
        slot._timer -= Clock::FrameTime();
        if (slot._timer > 0) continue;
        l_vfx[static_cast<size_t>(slot._index)]->ResetPosition();
    }
}

void EffectsContainer::Combine::Play(const SceneObject& tran) {
    const Handle handle = Take();
    if (!handle.m_vfx) return;
    handle.m_vfx->Object().SetActive(true);
    handle.m_vfx->Object().SetPosition(tran.Position());
    TweenerUtil::DOPlayTweenAnimation(handle.m_vfx, "Play", true, true, false)
        .SetTarget(handle.m_vfx)
        .AppendCallback([this, handle] {
            if (IsLatest(handle)) handle.m_vfx->Object().SetActive(false);
        });
}

// --- stones

void EffectsContainer::StoneMinus::Play(int n, const SceneObject& tran) {
    const Handle handle = Take();
    if (!handle.m_vfx) return;
    SceneObject& item = handle.m_vfx->Object();
    item.SetPosition(tran.Position());
    item.SetActive(true);
    handle.m_vfx->lbl->SetText(fmt::format("{}", n));
    TweenerUtil::DOPlayTweenAnimation(handle.m_vfx->anim, "Play", true, true, false)
        .SetTarget(handle.m_vfx)
        .AppendCallback([this, handle] {
            if (!IsLatest(handle)) return;
            handle.m_vfx->Object().SetActive(false);
            handle.m_vfx->anim->Reset("Play", false);
        });
}

void EffectsContainer::StoneCombine::Play(SceneObject& tran) {
    StoneReduceVFX* vfx = Take().m_vfx;
    if (!vfx) return;
    vfx->Object().SetActive(true);
    vfx->tran_target = &tran;
    vfx->OnFrame();
    Restart(*vfx->ps);
}

// --- a match

void EffectsContainer::Bomb::Play(int seat, Vec3 position) {
    ParticleSystem* bomb = ps_bombs[static_cast<size_t>(seat)];
    if (!bomb) return;
    bomb->Object().SetPosition(position);
    Restart(*bomb);
}

void EffectsContainer::FlaskA::Play(int seat, Vec3 centre, float duration, const std::vector<Vec3>& neighbours) {
    const auto play = [seat, duration](EffectRing<FlaskAVFX>& ring, Vec3 position) {
        FlaskAVFX* vfx = ring.Take().m_vfx;
        if (!vfx) return;
        vfx->Object().SetActive(true);
        vfx->SetScale(ScaleFor(seat));
        vfx->Play(position, duration);
    };
    play(ps_flaskA_self, centre);
    for (const Vec3 neighbour : neighbours) play(ps_flaskA, neighbour);
}

void EffectsContainer::FlaskB::Play(int seat, const SceneObject& tran) { PlayFlask(*this, seat, tran); }
void EffectsContainer::FlaskC::Play(int seat, const SceneObject& tran) { PlayFlask(*this, seat, tran); }

// --- night

void EffectsContainer::Bloom::Update() {
    constexpr float MAX_BLOOM_BRIGHTNESS = 0.9f, BLOOM_FADE_RANGE = 0.2f;
    const ViewController* view = ViewController::Instance;
    const UIGradientAnimation* sky = view && view->tileView_self ? view->tileView_self->lights.sky.Get() : nullptr;
    if (!bloom) return;
    if (!sky) return bloom->SetEnabled(false);

    const auto peak = [](const Colour& colour) { return std::max({colour.r, colour.g, colour.b}); };
    v = peak(sky->currentBlend);
    const DebugSettings& settings = DebugSettings::Instance();
    // White walls have the brightness of the tiles' tint. Only light sources are brighter.
    bloom->f_threshold = std::clamp(std::max(v, peak(sky->currentTint)), settings.f_bloomThreshold, 1.0f);
    bloom->f_intensity = settings.f_bloomIntensity * Maths::Clamp01((MAX_BLOOM_BRIGHTNESS - v) / BLOOM_FADE_RANGE);
    bloom->f_size = settings.f_bloomSize;
    bloom->i_iterations = settings.i_bloomIteration;
    bloom->SetEnabled(PlayerData::Instance().b_quality() && v < MAX_BLOOM_BRIGHTNESS);
}

// --- data

void EffectsContainer::Coin::Bind(Binder& binder) {
    EffectRing::Bind(binder);
    binder.Field("target", trans_target);
}

void EffectsContainer::FlaskA::Bind(Binder& binder) {
    FIELD(ps_flaskA_self);
    FIELD(ps_flaskA);
}

void EffectsContainer::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(coin);
    binder.Field("bloom", bloom.bloom);
    binder.Field("ps_bombs", bomb.ps_bombs);
    FIELD(combine);
    FIELD(dust);
    FIELD(sparkle);
    FIELD(stoneMinus);
    FIELD(stoneCombine);
    FIELD(stoneCombine2);
    FIELD(flaskA);
    FIELD(flaskB);
    FIELD(flaskC);
    FIELD(rocket);
}
