// Animations of collecting. The rewards are already granted; they fly from the dialog to the top bar or to the tools.
// Doubled rewards first come from the video button.

#include "engine/base/Callbacks.h"
#include "engine/base/Log.h"
#include "engine/motion/Timeline.h"
#include "game/board/effects/TrailVFX.h"
#include "game/model/player/PlayerData.h"
#include "game/model/world/MapReward.h"
#include "game/screens/TopBarBaseController.h"
#include "game/screens/root/Flights.h"
#include "game/screens/world/map/BuildingLook.h"
#include "game/screens/world/map/MapRewardItem.h"
#include "game/screens/world/map/TotalYieldPanel.h"
#include "game/screens/world/map/WorldMapPanel.h"
#include "game/ui/Delivery.h"

namespace {

using Action = std::function<void()>;

// If nothing can fly, the dialog can be closed at once.
void InCaseFunc(const Action& vfxCallBack) {
    CallIfSet(vfxCallBack);
    WorldMapPanel* map = WorldMapPanel::Instance;
    if (!map) return;
    if (map->totalYield) map->totalYield->tweeningReward = false;
}

SceneObject* TrayOf(const WorldMapPanel& map, WorldMapReward kind) {
    switch (kind) {
        case WorldMapReward::Renew: return map.renewTrans;
        case WorldMapReward::Rewind: return map.rewindTrans;
        case WorldMapReward::Remove: return map.removeTrans;
        case WorldMapReward::Upgrade: return map.upgradeTrans;
        case WorldMapReward::Diamond:
        case WorldMapReward::Ticket: break;
    }
    return nullptr;
}

void Landed(const Ref<TotalYieldPanel>& dialog) {
    if (dialog) dialog->tweeningReward = false;
}

CounterKind CounterOf(WorldMapReward kind) {
    switch (kind) {
        case WorldMapReward::Ticket: return CounterKind::Tickets;
        case WorldMapReward::Renew: return CounterKind::Renew;
        case WorldMapReward::Rewind: return CounterKind::Rewind;
        case WorldMapReward::Remove: return CounterKind::Remove;
        case WorldMapReward::Upgrade: return CounterKind::Upgrade;
        case WorldMapReward::Diamond: break;
    }
    return CounterKind::Gems;
}

void Fly(WorldMapReward kind, SceneObject* from, SceneObject* tray, const Ref<TotalYieldPanel>& dialog,
         const Delivery& goods) {
    const TopBarBaseController* strip = TopBarBaseController::Instance;
    Flights* flights = Flights::Instance;
    if (!flights || !strip) return Landed(dialog);
    const auto land = [dialog, goods] {
        Landed(dialog);
        goods.Land();
    };
    if (kind == WorldMapReward::Diamond) return flights->DoTopGemTrail(from, &strip->lbl_diamonds->Object(), land);
    if (kind == WorldMapReward::Ticket)
        return flights->DoTopTicketTrail(from, &strip->lbl_flightTicket->Object(), land);
    Landed(dialog);
    flights->DoPropTrail(from, tray, land);
}

// Returns nullptr and logs an error if a required object is missing.
WorldMapPanel* FindMapPanel(const Merger_RewardMap& info) {
    WorldMapPanel* map = WorldMapPanel::Instance;
    const bool isThere =
        Ensure(!info.giftType.empty() && info.rewardItem, "world: a reward without kind or item") &&
        Ensure(TopBarBaseController::Instance && Flights::Instance, "world: no strip to fly to") &&
        Ensure(map && map->totalYield && map->totalYield->trans_AdBtn(), "world: no dialog to fly from");
    return isThere ? map : nullptr;
}

}  // namespace

void BuildingInfo::Collect_WithOutLogic(const Merger_RewardMap& info, bool isDouble, Action vfxCallBack) {
    WorldMapPanel* map = FindMapPanel(info);
    if (!map) return InCaseFunc(vfxCallBack);
    const std::optional<WorldMapReward> kind = BuildingLook::KindOf(info.giftType);
    if (!Ensure(kind, "wrong giftType: inCountryBuildingData")) return;

    const Ref<TotalYieldPanel> dialog = map->totalYield;
    const Ref<SceneObject> from = &info.rewardItem->sprite_reward->Object();
    const Ref<SceneObject> tray = TrayOf(*map, *kind);
    if (*kind != WorldMapReward::Diamond && *kind != WorldMapReward::Ticket && !tray) return;
    const Action fly = [kind, from, tray, dialog, goods = Delivery(CounterOf(*kind))] {
        Fly(*kind, from, tray, dialog, goods);
    };
    if (!isDouble) {
        Sequence().AppendInterval(dialog->dur_singleValue).AppendCallback(fly).SetTarget(dialog);
        return;
    }
    Flights::Instance->DoDoublePropTicketVFX(dialog->trans_AdBtn(), from, [dialog, fly, leap = std::move(vfxCallBack)] {
        if (!dialog) return;
        Sequence()
            .AppendInterval(dialog->dur_doubleValueA)
            .AppendCallback([leap] { CallIfSet(leap); })
            .AppendInterval(dialog->dur_doubleValueB)
            .AppendCallback(fly)
            .SetTarget(dialog);
    });
}

void BuildingInfo::Collect(MapRewardItem* rewardItem, const Action& rewardCallBack, Action vfxCallBack, bool isDouble) {
    if (!CanCollect()) return;
    CallIfSet(rewardCallBack);
    ClearSkipFullReward();
    RestartTiming();
    PlayerData::SaveAndWrite();
    Collect_WithOutLogic({rewardItem, giftType}, isDouble, std::move(vfxCallBack));
}
