/*
 * Sells one pack at a time and answers through the callback given to Sell. Sell opens the dialog,
 * Confirm checks price, ownership and purse and takes the payment, and End hands over the result.
 * s_pack, m_shownPrice and a_done describe the current sale. End empties a_done, so when the
 * dialog closes after a completed sale, the Cancel that follows has nothing left to answer.
 */
#include "game/screens/economy/GemPackStore.h"

#include "engine/base/Build.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "game/model/economy/IAPController.h"
#include "game/model/economy/PackPrices.h"
#include "game/model/player/GameUtils.h"
#include "game/model/player/PlayerData.h"
#include "game/model/player/Purse.h"
#include "game/screens/economy/Kesh_SpecialOffer.h"
#include "game/screens/economy/PackReports.h"
#include "game/screens/economy/shop/PopupPackageComponent.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/root/UIController.h"

REGISTER_COMPONENT(GemPackStore);

namespace {

// Tickets are checked first. The ticket popup gets the full price, the gem popup only the missing
// part: a price of 100 with 30 owned gives 70.
void ShowNotEnoughPopup(const PackPrices::Price& price) {
    if (!PopupManager::Instance) return;
    const PlayerData& player = PlayerData::Instance();
    if (player.i_Ticket < price.i_tickets)
        PopupManager::Instance->PopNotEnoughTicket(price.i_tickets);
    else
        PopupManager::Instance->NewNotEnoughGemPopup(price.i_gems - player.i_coins);
}

}  // namespace

void GemPackStore::Bind(Binder& binder) {
    Component::Bind(binder);
    if (!Build::IsDevelopment()) return;
    binder.Field("nextOutcome", s_nextOutcome);
    binder.Field("nextSeconds", f_nextSeconds);
    binder.Method("Buy", this, &GemPackStore::Buy);
    binder.Method("Confirm", this, &GemPackStore::Confirm);
}

void GemPackStore::OnFirstFrame() { Listen(UIViews::OnFinishedHideView, &GemPackStore::OnHidden); }

// --- offers

std::optional<PackStore::Offer> GemPackStore::FindOffer(std::string_view id) const {
    const auto price = PackPrices::Of(id);
    if (!price) return std::nullopt;
    Offer offer{.b_isOwned = PackPrices::IsOwned(id), .b_isAffordable = Purse::Has(*price)};
    // Tickets take precedence if a price has both. A count of 0 is shown as "free" and sets no
    // icon.
    const int count = price->i_tickets > 0 ? price->i_tickets : price->i_gems;
    offer.s_price = count > 0 ? Format::Number(count, "N0") : Texts::Get("free");
    if (count > 0) offer.s_icon = price->i_tickets > 0 ? "icon_ticket" : "icon_gem";
    return offer;
}

void GemPackStore::Sell(const std::string& id, SaleCallback done) {
    // Ends a sale still in progress while s_pack names its pack, because End uses s_pack for the
    // report.
    Cancel();
    s_pack = id;
    a_done = std::move(done);
    if (!s_nextOutcome.empty()) {
        constexpr auto NAMES = NamesOf(Outcome{});
        const auto found = std::ranges::find(NAMES, std::exchange(s_nextOutcome, {}));
        // The position in NAMES serves as the enum value; an unknown name counts as Cancelled. The
        // exchanges clear both settings, so they affect one sale only.
        const auto outcome = found == NAMES.end() ? Outcome::Cancelled : static_cast<Outcome>(found - NAMES.begin());
        StartRoutine(SimulateResult({.m_outcome = outcome, .s_reason = "simulated"}, std::exchange(f_nextSeconds, 0)));
        return;
    }
    PopupPackageComponent* dialog = PopupPackageComponent::Instance;
    if (!UIController::Instance || !dialog) return Cancel();
    const auto cancel = [this] {
        UIController::Instance->RemoveAllViews(UIView::Popup_Bundle);
        Cancel();
    };
    if (!dialog->Init(id, [this] { Confirm(); }, cancel)) return Cancel();
    m_shownPrice = PackPrices::Of(id);
    PackReports::ReportShown(id);
    UIController::Instance->AddViewOnTop(UIView::Popup_Bundle);
}

void GemPackStore::Buy(std::string pack) { IAPController::Purchase(pack); }

// --- completing a sale

void GemPackStore::Confirm() {
    const auto price = PackPrices::Of(s_pack);
    if (price && m_shownPrice && *price != *m_shownPrice) {  // the player pays the price that they saw
        // The sale stays open. After a change from 100 to 80 the dialog shows 80, and the next
        // press compares 80 with 80 and goes on.
        m_shownPrice = price;
        return PopupPackageComponent::Instance->ShowPrice(s_pack);
    }
    UIController::Instance->RemoveAllViews(UIView::Popup_Bundle);
    if (!a_done) return;
    if (!price || PackPrices::IsOwned(s_pack)) return End({.m_outcome = Outcome::Refused, .s_reason = "not for sale"});
    if (!Purse::Has(*price)) {
        End({.m_outcome = Outcome::Refused, .s_reason = "not enough"});
        return ShowNotEnoughPopup(*price);
    }

    // The batch lives until the method returns, so the payment and what the callback in End saves
    // belong to the same write.
    const PlayerData::SaveBatch together;
    // The special offer is granted before the payment, so an invalid configuration costs the
    // player nothing.
    if (s_pack == "special_offer" && !Kesh_SpecialOffer::GrantPack())
        return End({.m_outcome = Outcome::Refused, .s_reason = "config error"});
    Purse::Take(*price, Purse::Saving::ByCaller);
    GameUtils::SaveAndReportG();
    End({.m_outcome = Outcome::Bought});
}

void GemPackStore::End(const SaleResult& result) {
    // Emptied before the call, so the callback can start a new sale without End clearing it
    // afterwards.
    const SaleCallback done = std::exchange(a_done, nullptr);
    if (!done) return;
    PackReports::ReportOutcome(s_pack, result.m_outcome);
    done(result);
}

// Cancels the sale whenever its dialog closes, for example because of a scene change.
void GemPackStore::OnHidden(UIView view) {
    if (view == UIView::Popup_Bundle) Cancel();
}

Routine GemPackStore::SimulateResult(SaleResult result, float seconds) {
    if (seconds > 0 && UIController::Instance) {
        UIController::Instance->AddViewOnTop(UIView::Connecting);
        co_await RealSeconds{seconds};
        if (UIController::Instance) UIController::Instance->RemoveAllViews(UIView::Connecting);
    } else {
        // Waits a frame so that the callback doesn't run while Sell is still being called.
        co_await NextFrame{};
    }
    End(result);
}
