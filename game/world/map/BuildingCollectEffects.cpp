// The effects of a collect. They show what the player already has: goods fly from the dialog to the strip
// above or to the tray of tools; doubled ones first come from the video's button, and leap.

#include "engine/base/Log.h"
#include "engine/motion/Timeline.h"
#include "game/board/effects/TrailVFX.h"
#include "game/data/PlayerData.h"
#include "game/ui/screens/GameComponent.h"
#include "game/ui/screens/ToolTray.h"
#include "game/ui/screens/TopBarBaseController.h"
#include "game/ui/screens/root/Flights.h"
#include "game/world/map/BuildingLook.h"
#include "game/world/map/MapRewardItem.h"
#include "game/world/map/TotalYieldPanel.h"
#include "game/world/map/WorldMapPanel.h"
#include "game/world/model/MapReward.h"

namespace {

using Action = std::function<void()>;

void Run(const Action& action) {
    if (action) action();
}

// What can't fly is at least counted, and the dialog can be closed.
void InCaseFunc(const Action& vfxCallBack) {
    Run(vfxCallBack);
    WorldMapPanel* map = WorldMapPanel::Instance;
    if (!map) return;
    map->RefreshTopUIData();
    if (map->totalYield) map->totalYield->tweeningReward = false;
}

SceneObject* TrayOf(const WorldMapPanel& map, WorldMapReward kind) {
    switch (kind) {
        case WorldMapReward::Renew: return map.renewTrans;
        case WorldMapReward::Rewind: return map.rewindTrans;
        case WorldMapReward::Remove: return map.removeTrans;
        case WorldMapReward::Upgrade: return map.upgradeTrans;
        default: return nullptr;
    }
}

void Landed(const Ref<TotalYieldPanel>& dialog) {
    if (dialog) dialog->tweeningReward = false;
}

void FlyGems(SceneObject* from, const Ref<TotalYieldPanel>& dialog) {
    Flights& flights = *Flights::Instance;
    if (GameComponent::Instance && flights.trail_gem) {
        GameComponent::Instance->f_nonGemAutoUpdateInterval += flights.trail_gem->Duration();
    }
    flights.DoTopGemTrail(from, &TopBarBaseController::Instance->lbl_diamonds->Object(), [dialog] {
        Landed(dialog);
        if (TopBarBaseController::Instance) TopBarBaseController::Instance->UpdateDiamonds(true);
    });
}

void FlyTickets(SceneObject* from, const Ref<TotalYieldPanel>& dialog) {
    Flights::Instance->DoTopTicketTrail(from, &TopBarBaseController::Instance->lbl_flightTicket->Object(), [dialog] {
        Landed(dialog);
        if (TopBarBaseController::Instance) TopBarBaseController::Instance->UpdateTicket(true);
    });
}

void FlyTool(SceneObject* from, SceneObject* to, const Ref<TotalYieldPanel>& dialog) {
    Landed(dialog);
    Flights::Instance->DoPropTrail(from, to, [] {
        if (WorldMapPanel::Instance) WorldMapPanel::Instance->tray->ShowCounts();
    });
}

// None, with an error, when something that takes part is missing.
WorldMapPanel* StageOf(const Merger_RewardMap& info) {
    WorldMapPanel* map = WorldMapPanel::Instance;
    const bool isThere =
        Ensure(!info.giftType.empty() && info.rewardItem, "world: a reward without kind or item") &&
        Ensure(TopBarBaseController::Instance && Flights::Instance, "world: no strip to fly to") &&
        Ensure(map && map->totalYield && map->totalYield->trans_AdBtn(), "world: no dialog to fly from");
    return isThere ? map : nullptr;
}

}  // namespace

void BuildingInfo::Collect_WithOutLogic(const Merger_RewardMap& info, bool isDouble, Action vfxCallBack) {
    WorldMapPanel* map = StageOf(info);
    if (!map) return InCaseFunc(vfxCallBack);
    const std::optional<WorldMapReward> kind = BuildingLook::KindOf(info.giftType);
    if (!Ensure(kind, "wrong giftType: inCountryBuildingData")) return;

    const Ref<TotalYieldPanel> dialog = map->totalYield;
    const Ref<SceneObject> from = &info.rewardItem->sprite_reward->Object();
    const Ref<SceneObject> tray = TrayOf(*map, *kind);
    if (*kind != WorldMapReward::Diamond && *kind != WorldMapReward::Ticket && !tray) return;
    const Action fly = [kind, from, tray, dialog] {
        if (!Flights::Instance || !TopBarBaseController::Instance) return Landed(dialog);
        if (kind == WorldMapReward::Diamond) return FlyGems(from, dialog);
        if (kind == WorldMapReward::Ticket) return FlyTickets(from, dialog);
        FlyTool(from, tray, dialog);
    };
    if (!isDouble) {
        Sequence().AppendInterval(dialog->dur_singleValue).AppendCallback(fly).SetTarget(dialog);
        return;
    }
    Flights::Instance->DoDoublePropTicketVFX(dialog->trans_AdBtn(), from, [dialog, fly, leap = std::move(vfxCallBack)] {
        if (!dialog) return;
        Sequence()
            .AppendInterval(dialog->dur_doubleValueA)
            .AppendCallback([leap] { Run(leap); })
            .AppendInterval(dialog->dur_doubleValueB)
            .AppendCallback(fly)
            .SetTarget(dialog);
    });
}

void BuildingInfo::Collect(MapRewardItem* rewardItem, const Action& rewardCallBack, Action vfxCallBack, bool isDouble) {
    if (!CanCollect()) return;
    Run(rewardCallBack);
    ClearSkipFullReward();
    RestartTiming();
    PlayerData::SaveAndWrite();
    Collect_WithOutLogic({rewardItem, giftType}, isDouble, std::move(vfxCallBack));
}
