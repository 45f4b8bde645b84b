// Animations of a building on the world map: its bar, and its unlocking.

#include "engine/motion/Timeline.h"
#include "game/model/shell/TimeController.h"
#include "game/model/sound/AudioSet.h"
#include "game/model/world/WorldMapState.h"
#include "game/screens/root/Flights.h"
#include "game/screens/world/globe/GeoCamController.h"
#include "game/screens/world/map/BuildingDetailDialog.h"
#include "game/screens/world/map/WorldMapBuilding.h"
#include "game/ui/TweenUtils.h"

// --- the bar

void WorldMapBuilding::AddCamCallBack() {
    GeoCamController::beforeFoucus.Remove(this);
    GeoCamController::beforeFoucus.Add(this, &WorldMapBuilding::Reset);
}

void WorldMapBuilding::Reset() {
    if (!sp_barProgress) return;
    playedFillTween = false;
    sp_barProgress->SetFillAmount(0);
    GeoCamController::beforeFoucus.Remove(this);
}

void WorldMapBuilding::ResetFillProgress() {
    if (!lbl_progress->Object().IsActiveInHierarchy()) return;
    playedFillTween = false;
    sp_barProgress->SetFillAmount(0);
}

// Every building receives this event; those of other countries ignore it.
void WorldMapBuilding::TweenProgressBar() {
    if (!_data || !sp_barProgress || !Object().IsActiveInHierarchy()) return;
    if (!_data->IsBuildLock() && !go_unlocked->IsActiveInHierarchy()) PlayUnlockBuildingTween();
    if (sp_barProgress->Object().IsActiveInHierarchy()) {
        sp_barProgress->SetFillAmount(0);
        if (_data->CanCollect())
            FillBar(0, [this] { playedFillTween = true; });
        else
            playedFillTween = true;
    }
    ShowUpgrade();
}

void WorldMapBuilding::FillBar(float from, std::function<void()> then) {
    if (!tweener_bar) return;
    tweener_bar->SetOnFinished(std::move(then));
    tweener_bar->duration = 0.7f;
    tweener_bar->from = from;
    tweener_bar->to = FillFraction(_data->CurrentCollectNum());
    Tarvik::Utils::ResetAndPlay(*tweener_bar, true);
}

void WorldMapBuilding::PlayCollectVFX() {
    constexpr float BAR_WIDTH = 156;
    const bool isCovered =
        WorldMapState::yieldOpening || (BuildingDetailDialog::Instance && BuildingDetailDialog::Instance->isShowing());
    if (isCovered) return;
    playedFillTween = false;
    const float from = FillFraction(_data->LastColelctNum());
    trans_progress->SetLocalPosition({from * BAR_WIDTH, 0});
    const auto grow = [this, from] { FillBar(from, [this] { playedFillTween = true; }); };
    // Without the time service, the bar grows without the effect.
    const bool isClockSure = TimeController::Instance && TimeController::Instance->b_isAvailable;
    if (isClockSure && Flights::Instance)
        Flights::Instance->DoCanCollectTrail(&lbl_time->Object(), trans_progress, grow);
    else
        grow();
}

// --- unlocking

void WorldMapBuilding::PlayUnlockBuildingTween() {
    if (!_data->CanPlayTweenBuilding()) return;
    _data->SetTweenedBuilding();
    if (!anim) return;
    const auto unveil = [this] {
        go_unlocked->SetActive(true);
        AudioSet::playSFX("upgrade");
        anim->Play("UnLockBuild", true, [this] {
            go_locked->SetActive(false);
            TweenProgressBar();
        });
    };
    Sequence()
        .AppendInterval(delayTime)
        .AppendCallback([this, unveil] {
            go_locked->SetActive(true);
            anim->Play("TweenBuild", true, unveil);
        })
        .SetTarget(this);
}

// The player left during the animation: it counts as seen.
void WorldMapBuilding::StopUnveiling() {
    Timelines::Kill(this);
    if (!anim) return;
    anim->Finish("TweenBuild", false);
    anim->Finish("UnLockBuild", true);
}

void WorldMapBuilding::PopIn(float delay) {
    if (!twn_pop) return;
    twn_pop->delay = delay;
    Tarvik::Utils::ResetAndPlay(*twn_pop, true);
}
