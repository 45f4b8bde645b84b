/*
 * Shows one building on the world map with its lock, stars, storage, production time and upgrade
 * badge, and opens its dialog when tapped. Init binds the building's data and fills the display;
 * OnFrame then reads the data again in each frame in which the progress label is visible. Between
 * frames lastCollectNum remembers the stored amount, which tells when something new was produced
 * and whether the storage is full. The pictures are set when the object is enabled and removed
 * when it is disabled.
 */
#include "game/screens/world/map/WorldMapBuilding.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/Text.h"
#include "engine/widgets/Collider.h"
#include "game/model/player/PlayerData.h"
#include "game/model/shell/ResourceController.h"
#include "game/model/world/CountryBuildDataBuilder.h"
#include "game/model/world/WorldMapState.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/root/UIController.h"
#include "game/screens/world/globe/GeoCamController.h"
#include "game/screens/world/map/BuildingDetailDialog.h"
#include "game/screens/world/map/BuildingLook.h"
#include "game/session/StageProgress.h"
#include "game/ui/TweenUtils.h"

REGISTER_COMPONENT(WorldMapBuilding);

void WorldMapBuilding::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(go_locked);
    FIELD(go_unlocked);
    FIELD(lbl_stage);
    FIELD(lbl_stageConst);
    FIELD(lbl_comingsoon);
    FIELD(gos_stars);
    FIELD(trans_stars);
    FIELD(spr_shore);
    FIELD(spr_ground);
    FIELD(spr_building);
    FIELD(spr_outline);
    FIELD(spr_rim);
    FIELD(lbl_time);
    FIELD(lbl_progress);
    FIELD(sp_rewardIcon);
    FIELD(sp_iconProgress);
    FIELD(sp_barProgress);
    FIELD(tweener_bar);
    FIELD(trans_progress);
    FIELD(go_upgrade);
    FIELD(tweener_upgrade);
    FIELD(btn_building);
    FIELD(btn_ui);
    FIELD(btn_upgrade);
    FIELD(btn_locked);
    FIELD(detailOpenTransform);
    FIELD(detailCloseTransform);
    FIELD(anim);
    FIELD(twn_pop);
    FIELD(delayTime);
}

// --- lifetime

void WorldMapBuilding::OnCreate() {
    CheckReferences();
    for (const Ref<GenericMenuViewBtn>& button : {btn_building, btn_ui, btn_upgrade}) {
        // The house, the panel and the badge all open the same dialog, and TouchAreas has to list
        // the same three buttons.
        if (button) button->SetCallback([this] { Btn_OnClick(); });
    }
    if (btn_locked) btn_locked->SetCallback([this] { ShowUnlockCondition(); });
    GeoCamController::afterFoucusOver.Add(this, &WorldMapBuilding::TweenProgressBar);
    WorldMapState::backAction.Add(this, &WorldMapBuilding::ResetFillProgress);
}

void WorldMapBuilding::OnDestroy() { GeoCamController::beforeFoucus.Remove(this); }

void WorldMapBuilding::CheckReferences() const {
    const auto expect = [](const auto& reference, const char* problem) { Ensure(reference, "world: {}", problem); };
    expect(go_locked, "no go_locked");
    expect(go_unlocked, "no go_unlocked");
    expect(lbl_stage, "no lbl_stage");
    expect(lbl_time, "no lbl_time");
    expect(lbl_progress, "no lbl_process");
    for (size_t i = 0; i < gos_stars.size(); ++i) Ensure(gos_stars[i], "world: no gos_stars[{}]", i);
    expect(sp_rewardIcon, "no sp_rewardIcon");
    expect(sp_iconProgress, "no sp_iconProgress");
    expect(sp_barProgress, "no sp_barProgress");
}

void WorldMapBuilding::OnEnable() {
    ShowPictures(true);
    ShowLockState();
    // Takes over what was produced while the object was disabled, so that the next frame doesn't
    // treat it as new.
    CopyValueFromCurrent();
    Reset();
}

void WorldMapBuilding::OnDisable() {
    StopUnveiling();
    Reset();
    // Clears the sprites of all five pictures; OnEnable looks them up again.
    ShowPictures(false);
}

// --- display

void WorldMapBuilding::Init(BuildingInfo* data) {
    if (!Ensure(data, "data is null")) return;
    // Set before the object is activated below, because ShowPictures and the other steps of
    // OnEnable do nothing without data.
    _data = data;
    ShowLockState();

    std::string country;
    int index = 0;
    CountryBuildingData::GetCountryAndIndex(*data, country, index);
    // The country must be in the map, or at() throws. The index isn't checked, so it must lie
    // within that country's list.
    ConfigStageText(CountryBuildDataBuilder::stageBuildLvMap().at(country)[static_cast<size_t>(index)]);
    ShowStars();
    BuildingLook::ShowIcon(*sp_rewardIcon, data->giftType);
    Object().SetActive(true);
    // Comes before ShowTime, which compares lastCollectNum with the storage limit.
    CopyValueFromCurrent();
    const int remain = data->CurrentCollectTimeRemain();
    ShowRing(remain);
    ShowTime(remain);
}

void WorldMapBuilding::ShowLockState() {
    if (!_data) return;
    // A building that is already unlocked keeps its locked look as long as its unveiling can still
    // be played.
    const bool isVeiled = _data->IsBuildLock() || _data->CanPlayTweenBuilding();
    go_locked->SetActive(isVeiled);
    go_unlocked->SetActive(!isVeiled);
}

void WorldMapBuilding::ShowUnlockCondition() const {
    if (!_data || !_data->IsBuildLock() || WorldMapState::IsGeoTweening()) return;
    // i_stage comes from ConfigStageText, so the popup and the label agree on what is still to
    // come.
    const bool isComing = i_stage > LevelModeProcess::LevelMaxCount;
    PopupManager::Instance->NewPopup(
        isComing ? Texts::Get("comingSoon") : Format::Text(Texts::Get("building_locked"), i_stage), TextAlign::Centre);
}

void WorldMapBuilding::ConfigStageText(int lvl) {
    i_stage = lvl;
    const bool isComing = lvl > LevelModeProcess::LevelMaxCount;
    lbl_stage->Object().SetActive(!isComing);
    if (lbl_stageConst) lbl_stageConst->Object().SetActive(!isComing);
    lbl_comingsoon->Object().SetActive(isComing);
    if (isComing)
        lbl_comingsoon->SetText(Texts::Get("comingSoon"));
    else
        lbl_stage->SetText(std::to_string(lvl));
}

void WorldMapBuilding::ShowPictures(bool on) {
    const ResourceController* pictures = ResourceController::Instance;
    if (!pictures || !_data) return;
    const std::string country = _data->countryName();
    const Sprite* building = on ? pictures->GetBuildingSprite(country, _data->buildLevel) : nullptr;
    const Sprite* ground = on ? pictures->GetTileSprite(country, _data->buildLevel) : nullptr;
    // The shore shares the sprite of the ground, and the outline and rim share that of the
    // building, so each group changes together with the level.
    const std::array<std::pair<Sprite2DWidget*, const Sprite*>, 5> parts{{{spr_shore, ground},
                                                                          {spr_ground, ground},
                                                                          {spr_building, building},
                                                                          {spr_outline, building},
                                                                          {spr_rim, building}}};
    for (const auto& [picture, sprite] : parts) {
        picture->SetSprite(sprite);
        // Without a sprite there is no natural size to take, so the old size is kept.
        if (sprite) picture->UseNaturalSize();
    }
    if (building) PlaceStars(*building);
}

void WorldMapBuilding::PlaceStars(const Sprite& building) {
    constexpr float ABOVE_ROOF = 12, MAX_STARS_Y = 146;
    constexpr float MIN_STARS_Y = 108;  // above the upgrade badge
    const SceneObject& house = spr_building->Object();
    // The sprite's top is scaled and moved with the house, which gives the roof's height in the
    // space of the house's parent.
    const float roof = house.LocalPosition().y + building.VisiblePart().Top() * house.LocalScale().y;
    // A roof at 120 puts the stars at 132. One at 90 would give 102 and is raised to 108; one at
    // 150 is held at 146.
    trans_stars->SetLocalPosition({0, std::clamp(roof + ABOVE_ROOF, MIN_STARS_Y, MAX_STARS_Y)});
}

void WorldMapBuilding::ShowStars() {
    // A star level of 2 lights the objects 0 and 1.
    for (size_t i = 0; i < gos_stars.size(); ++i) gos_stars[i]->SetActive(static_cast<int>(i) < _data->starLevel);
}

void WorldMapBuilding::CopyValueFromCurrent() {
    if (!_data) return;
    lastCollectNum = _data->CurrentCollectNum();
    ShowStorage(lastCollectNum);
}

void WorldMapBuilding::ShowStorage(int count) {
    lbl_progress->SetText(Format::Number(count, "N0") + "/" + Format::Number(_data->storeLimit, "N0"));
}

float WorldMapBuilding::FillFraction(int count) const {
    // Whole numbers would give 0 until the storage is full; as floats, 30 of 120 gives 0.25. The
    // limit must not be 0.
    return static_cast<float>(count) / static_cast<float>(_data->storeLimit);
}

void WorldMapBuilding::ShowRing(int remain) {
    // With a generateTime of 60 and 15 seconds remaining, the ring is at 45 / 60 = 0.75. No
    // remaining time gives exactly 1, which OnFrame tests for.
    sp_iconProgress->SetFillAmount((_data->generateTime - static_cast<float>(remain)) / _data->generateTime);
}

// No remaining time means that the storage is full: the last second before production shows "00:00".
void WorldMapBuilding::ShowTime(int remain) {
    // lastCollectNum must already hold the current amount, or the text would be wrong for a frame
    // after the storage fills up or is emptied.
    const bool isFull = lastCollectNum == _data->storeLimit;
    // -1 becomes "00:00" in TimeStr, while 0 stays for a full storage and becomes "--:--".
    lbl_time->SetText(BuildingLook::TimeStr(remain == 0 && !isFull ? -1 : remain));
}

void WorldMapBuilding::ShowUpgrade() {
    if (!go_upgrade) return;
    const bool isPaid = _data->CanUpgradeStar() || _data->CanUpgradeLevel();
    // The badge can be visible without moving: MergeEnough() is enough to show it, but its
    // animation runs only if an upgrade is possible.
    go_upgrade->SetActive(_data->MergeEnough() || _data->CanUpgradeLevel());
    // The reset below is meant for a change of state. Done in each frame, it would hold the
    // animation at its start.
    if (!tweener_upgrade || tweener_upgrade->IsEnabled() == isPaid) return;
    Tarvik::Utils::ResetTween(*tweener_upgrade, 0);
    tweener_upgrade->SetEnabled(isPaid);
}

// --- every frame

void WorldMapBuilding::OnFrame() {
    if (!_data || !lbl_progress->Object().IsActiveInHierarchy()) return;
    const int count = _data->CurrentCollectNum(), remain = _data->CurrentCollectTimeRemain();
    ShowStorage(count);
    // Needs the amount of the previous frame, so lastCollectNum is updated only afterwards. A
    // drop, as after collecting, plays nothing.
    if (count > lastCollectNum && playedFillTween) PlayCollectVFX();
    lastCollectNum = count;
    // Until playedFillTween is set, the bar and the ring are left alone here, while the texts
    // already follow the data.
    if (playedFillTween) {
        sp_barProgress->SetFillAmount(FillFraction(count));
        ShowRing(remain);
    }
    // The flag is taken back only when the ring is full, so one tap leads to at most one save, at
    // the next full ring.
    if (sp_iconProgress->FillAmount() == 1 && std::exchange(saveFlag, false)) PlayerData::SaveAndWrite();
    ShowStars();
    ShowTime(remain);
    ShowUpgrade();
}

// --- its dialog

void WorldMapBuilding::Btn_OnClick() {
    // Set ahead of the checks, so a tap that opens no dialog also requests the save in OnFrame.
    saveFlag = true;
    BuildingDetailDialog* dialog = BuildingDetailDialog::Instance;
    if (!dialog || !_data || _data->IsBuildLock() || WorldMapState::IsGeoTweening()) return;
    // All buildings share one dialog, so its animation is pointed at this building before the view
    // is opened.
    dialog->tweenTransformOpen->from = detailOpenTransform;
    dialog->tweenTransformClose->to = detailCloseTransform;
    UIController::Instance->AddViewOnTop(UIView::Kesh_BuildingUpgrade);
    dialog->Init(_data.Get());
    // Passes the areas in world space, as Avoid expects them.
    if (dialog->priceSide) dialog->priceSide->Avoid(TouchAreas());
}

std::vector<Rect> WorldMapBuilding::TouchAreas() const {
    std::vector<Rect> areas;
    for (const Ref<GenericMenuViewBtn>& button : {btn_building, btn_ui, btn_upgrade}) {
        const Collider* area = button ? button->Object().Get<Collider>() : nullptr;
        // A button that is hidden or disabled can't have received the tap, so its area doesn't
        // matter.
        if (area && area->IsActiveAndEnabled()) areas.push_back(area->WorldBounds());
    }
    return areas;
}
