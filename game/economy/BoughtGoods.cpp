/*
 * Reacts to the store's purchase events from the first frame until the component is destroyed. A
 * success is reported, then the top bar is refreshed, a sound played and the goods announced; a
 * failure is only reported. PackGrants raises the success event after handing the pack to the
 * player's data. The announcement carries a callback that closes the popup and lets the goods fly.
 */
#include "game/economy/BoughtGoods.h"

#include "engine/data/Texts.h"
#include "game/economy/model/IAPController.h"
#include "game/services/VantorController.h"
#include "game/sound/AudioSet.h"
#include "game/ui/screens/GameComponent.h"
#include "game/ui/screens/PopupGemComponent.h"
#include "game/ui/screens/TopBarBaseController.h"
#include "game/ui/screens/root/Flights.h"
#include "game/ui/screens/root/Questions.h"
#include "game/ui/screens/root/UIController.h"

REGISTER_COMPONENT(BoughtGoods);

namespace {

constexpr std::string_view HEARTS = "heartsPack", GEMS = "coinPack";

// Packs of one kind by size, from 1, as they are reported.
void Report(const std::string& id, const char* result) {
    // The size is what follows the prefix: "coinPack3" is reported as "3".
    if (id.starts_with(GEMS)) VantorController::ReportShopGemBuy(result, id.substr(GEMS.size()));
    const std::string size = id.starts_with(HEARTS) ? id.substr(HEARTS.size()) : "";
    // "heartsPack10" is reported as "1", "heartsPack50" as "2" and any other size as "3". Packs of
    // other kinds have an empty size here and are skipped.
    if (!size.empty()) VantorController::ReportStageBuyHeart(result, size == "10" ? "1" : size == "50" ? "2" : "3");
}

// From the button that was pressed, once the announcement is gone.
auto FlyFromButton(void (Flights::*fly)(Vec3 from)) {
    return [fly] {
        // Read before the views are removed, while the button still has its place on the screen.
        const Vec3 from = PopupGemComponent::Instance->btn_ok->Object().Position();
        UIController::Instance->RemoveAllViews(UIView::Popup_Gem);
        if (Flights::Instance) (Flights::Instance.Get()->*fly)(from);
    };
}

}  // namespace

void BoughtGoods::OnFirstFrame() {
    IAPController::OnPurchaseSuccess.Add(this, &BoughtGoods::_onPurchaseSuccess);
    IAPController::OnPurchaseFail.Add(this, &BoughtGoods::_onPurchaseFail);
}

// The events outlive this component, so its handlers have to go with it.
void BoughtGoods::OnDestroy() {
    IAPController::OnPurchaseSuccess.Remove(this);
    IAPController::OnPurchaseFail.Remove(this);
}

void BoughtGoods::AnnounceGems(int count) {
    // Without Questions, both the popup and the flight are left out, as the flight only starts
    // from the popup's callback.
    if (!Questions::Instance) return;
    Questions::Instance->NewGemPopup(count, Texts::Get("got_gems"), Texts::Get("confirm"),
                                     FlyFromButton(&Flights::DOGemTrail));
}

void BoughtGoods::AnnounceHearts(int count) {
    if (!Questions::Instance) return;
    Questions::Instance->Kesh_AcquireHeartsPopup(count, Texts::Get("got_gems"), Texts::Get("confirm"),
                                                 FlyFromButton(&Flights::DOHeartTrail));
}

void BoughtGoods::_onPurchaseSuccess(const InAppPurchaseInfo& info) {
    Report(info.ID, "1");
    if (TopBarBaseController* strip = TopBarBaseController::Instance) {  // what was paid; goods fly there later
        // A coin pack leaves the diamonds as they are for now, since its gems have yet to fly
        // there.
        if (!info.ID.starts_with("coin")) strip->UpdateDiamonds(true);
        strip->UpdateTicket(false);
    }
    AudioSet::playSFX("got_new_item");
    // A pack without an amount gets no popup, but it has still been reported and heard.
    if (info.amount > 0 && info.ID.starts_with("hearts")) AnnounceHearts(info.amount);
    if (info.amount > 0 && info.ID.starts_with("coin")) AnnounceGems(info.amount);
    if (GameComponent* game = GameComponent::Instance; game && game->isShowing()) game->UpdatePower();
}

// Failures are reported as "2", successes as "1"; the reason isn't passed on.
void BoughtGoods::_onPurchaseFail(const std::string& id, const std::string& /*reason*/) { Report(id, "2"); }
