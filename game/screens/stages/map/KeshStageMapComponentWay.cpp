// The player's progress on the map, and the extension of the road after a win.

#include "engine/base/Log.h"
#include "game/model/player/PlayerData.h"
#include "game/screens/TopBarBaseController.h"
#include "game/screens/root/UIController.h"
#include "game/screens/stages/StageDirector.h"
#include "game/screens/stages/map/KeshStageMapComponent.h"
#include "game/screens/stages/map/StageMotion.h"
#include "game/screens/world/globe/Earth.h"
#include "game/screens/world/globe/GeoPointSystem.h"
#include "game/session/GameController.h"

namespace {

constexpr int MAX_ANIMATED_STAGES = 3;  // maximum number of new stages that are animated

UITweener& Growth(const SceneObject& point) { return *point.Child(0)->Get<UITweener>(); }

}  // namespace

void KeshStageMapComponent::UpdateUI() {
    if (!Ensure(prefab_StageItem, "KeshStageMapComponent.prefab_StageItem is empty")) return;
    if (!Ensure(parent_stageitem, "KeshStageMapComponent.parent_stage is empty")) return;
    BuildRoad();
    BuildItems();

    const int cur = GetCurIndex(), last = LastCurIndex();
    // If many stages are new, for example after loading progress from the server, only the last ones are animated.
    const int lineIndex = last < 1 || cur < last ? cur : std::max(last, cur - MAX_ANIMATED_STAGES);
    Timelines::Kill(this);
    nextStageAnim = nullptr;
    ShowReachedStages(lineIndex, cur);
    UpdateBadges();
    if (lineIndex == cur) return items[static_cast<size_t>(cur) - 1]->PlayTipAnim(0.5f);

    nextStageAnim = [this, lineIndex, cur] { PlayNewStages(lineIndex, cur); };
    const UIStageItem& won = *items[static_cast<size_t>(lineIndex) - 1];
    // The world map shows a building as soon as its stage is reached, so the player may have seen it.
    const BuildingInfo* building = won.GetWorldBuildingInfo();
    const bool isSeen = building && !building->CanPlayTweenBuilding();
    if (won.HasWorldBuilding() && !isSeen) return Congratulate(won);
    std::exchange(nextStageAnim, nullptr)();
}

// The star of the stage won last is shown at once; the others appear with the road.
void KeshStageMapComponent::ShowReachedStages(int lineIndex, int cur) {
    for (const Ref<UIStageItem>& item : items) {
        item->curIndex = item->myIndex == lineIndex && lineIndex != cur ? lineIndex + 1 : lineIndex;
        item->UpdateUI();
        item->StopAnim();
    }
    const int shown = ItemIndex2LineCount(lineIndex);
    int i = 0;
    for (const SceneObject* point : trs_line) {
        StageMotion::Stop(Growth(*point));
        point->Child(0)->SetLocalScale(i++ < shown ? 1.0f : 0.0f);
    }
}

void KeshStageMapComponent::UpdateItems() {
    const int last = LastCurIndex(), cur = last < 1 ? GetCurIndex() : std::min(GetCurIndex(), last);
    for (const Ref<UIStageItem>& item : items) {
        item->curIndex = cur;
        item->UpdateUI();
    }
}

void KeshStageMapComponent::UpdateBadges() {
    UIController::Instance->ShowEarthBadges(go_earth_notify, go_earth_upgrateNotify, tweener_earth_upgrade);
}

// --- extending the road

void KeshStageMapComponent::After(float seconds, void (KeshStageMapComponent::*action)()) {
    Sequence().SetId(this).SetTarget(this).AppendInterval(seconds).AppendCallback(
        [this, action] { (this->*action)(); });
}

void KeshStageMapComponent::PlayNewStages(int from, int to) {
    constexpr float WON_STAGE_DELAY = 1, FIRST_STONES_DELAY = 1.15f, STONES_INTERVAL = 0.15f, FIRST_STAGE_DELAY = 1.1f,
                    TIP_DELAY = 0.5f;  // seconds
    const int reached = ItemIndex2LineCount(from);
    for (int i = reached; i < ItemIndex2LineCount(to); ++i) {
        StageMotion::PlayLater(Growth(*trs_line[static_cast<size_t>(i)]),
                               FIRST_STONES_DELAY + STONES_INTERVAL * static_cast<float>(i - reached));
    }
    float delay = WON_STAGE_DELAY;
    for (int stage = from; stage <= to; ++stage) {
        if (stage > from)
            delay = FIRST_STAGE_DELAY + STONES_INTERVAL * static_cast<float>(ItemIndex2LineCount(stage) - reached);
        After(delay, &KeshStageMapComponent::UpdateItems);
        items[static_cast<size_t>(stage) - 1]->PlayUnlockAnim(delay);
    }
    items[static_cast<size_t>(to) - 1]->PlayTipAnim(delay + TIP_DELAY);
    if (b_followsVictory) After(delay + TIP_DELAY, &KeshStageMapComponent::NextStage);
}

void KeshStageMapComponent::NextStage() {
    const GenericMenuViewComponent* worldMap = UIController::Instance->FindScreen(UIView::Kesh_WorldMapPanel);
    if (!isShowing() || (worldMap && worldMap->isShowing())) return;
    if (TopBarBaseController::Instance && !TopBarBaseController::Instance->canGoToShop()) return;
    UIController::Instance->RemoveAllViews(UIView::IAP);
    StageDirector::Instance->NextStage(GameController::Instance->LevelId + 1, 1);
}

// --- a new building on the world map

void KeshStageMapComponent::Congratulate(const UIStageItem& won) {
    auto& countries = PlayerData::Instance().countryBuildingData;
    if (countries) countries->CalculateUnlock();
    congTweenTransOpen->from = congTweenTransClose->to = won.tr_congBegin;
    std::string name, icon;
    won.GetWorldBuildingInfo(name, icon);
    const std::string country = won.GetBuildingCountryName();
    showingCongratulation = true;
    FillKeyboardMenu();
    onInitGlobalUI(country, won.GetBuildIndex(), won.GetWorldBuildingInfo());
    congratulation->Init(name, icon, country);
    congratulation->OnClose = [this] { CloseCongratulation(true); };
    go_congratulation->SetActive(true);
    anim->Play("congratulation");
}

void KeshStageMapComponent::CloseCongratulation(bool animated) {
    if (!showingCongratulation) return;
    showingCongratulation = false;
    FillKeyboardMenu();
    congratulation->OnClose = nullptr;
    anim->Stop("congratulation");
    const auto end = [this] { go_congratulation->SetActive(showingCongratulation); };
    if (animated)
        anim->Play("closeCong", true, end);
    else
        end();
    if (GeoPointSystem::Instance) GeoPointSystem::Instance->AllowAllEffects();
    if (Earth::Instance) Earth::Instance->AllowEffects();
    if (const auto grow = std::exchange(nextStageAnim, nullptr)) grow();
}
