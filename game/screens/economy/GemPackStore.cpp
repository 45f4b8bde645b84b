#include "game/screens/economy/GemPackStore.h"

#include "engine/base/Build.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "game/model/economy/IAPController.h"
#include "game/model/economy/PackPrices.h"
#include "game/model/player/GameUtils.h"
#include "game/model/player/PlayerData.h"
#include "game/screens/economy/Kesh_SpecialOffer.h"
#include "game/screens/economy/PackReports.h"
#include "game/screens/economy/shop/PopupPackageComponent.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/root/UIController.h"

REGISTER_COMPONENT(GemPackStore);

namespace {

bool IsAffordable(const PackPrices::Price& price) {
    const PlayerData& player = PlayerData::Instance();
    return player.i_coins >= price.i_gems && player.i_Ticket >= price.i_tickets;
}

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
    binder.Field("nextEnding", s_nextEnding);
    binder.Field("nextSeconds", f_nextSeconds);
    binder.Method("Buy", this, &GemPackStore::Buy);
    binder.Method("Confirm", this, &GemPackStore::Confirm);
}

void GemPackStore::OnFirstFrame() { Listen(UIViews::OnFinishedHideView, &GemPackStore::OnHidden); }

// --- offers

std::optional<PackStore::Offer> GemPackStore::FindOffer(std::string_view id) const {
    const auto price = PackPrices::Of(id);
    if (!price) return std::nullopt;
    Offer offer{.b_isOwned = PackPrices::IsOwned(id), .b_isAffordable = IsAffordable(*price)};
    const int count = price->i_tickets > 0 ? price->i_tickets : price->i_gems;
    offer.s_price = count > 0 ? Format::Number(count, "N0") : Texts::Get("free");
    if (count > 0) offer.s_sign = price->i_tickets > 0 ? "icon_ticket" : "icon_gem";
    return offer;
}

void GemPackStore::Sell(const std::string& id, SaleCallback answered) {
    Cancel();
    s_asked = id;
    a_answered = std::move(answered);
    if (!s_nextEnding.empty()) {
        constexpr auto NAMES = NamesOf(Outcome{});
        const auto found = std::ranges::find(NAMES, std::exchange(s_nextEnding, {}));
        const auto ending = found == NAMES.end() ? Outcome::Cancelled : static_cast<Outcome>(found - NAMES.begin());
        StartRoutine(SimulateAnswer({.m_ending = ending, .s_reason = "simulated"}, std::exchange(f_nextSeconds, 0)));
        return;
    }
    PopupPackageComponent* dialog = PopupPackageComponent::Instance;
    if (!UIController::Instance || !dialog) return Cancel();
    const auto cancel = [this] {
        UIController::Instance->RemoveAllViews(UIView::Popup_Bundle);
        Cancel();
    };
    if (!dialog->Init(
            id, [this] { Confirm(); }, cancel))
        return Cancel();
    m_shownPrice = PackPrices::Of(id);
    PackReports::ReportShown(id);
    UIController::Instance->AddViewOnTop(UIView::Popup_Bundle);
}

void GemPackStore::Buy(std::string pack) { IAPController::Purchase(pack); }

// --- completing a sale

void GemPackStore::Confirm() {
    const auto price = PackPrices::Of(s_asked);
    if (price && m_shownPrice && *price != *m_shownPrice) {  // the player pays the price that they saw
        m_shownPrice = price;
        return PopupPackageComponent::Instance->ShowPrice(s_asked);
    }
    UIController::Instance->RemoveAllViews(UIView::Popup_Bundle);
    if (!a_answered) return;
    if (!price || PackPrices::IsOwned(s_asked)) return End({.m_ending = Outcome::Refused, .s_reason = "not for sale"});
    if (!IsAffordable(*price)) {
        End({.m_ending = Outcome::Refused, .s_reason = "not enough"});
        return ShowNotEnoughPopup(*price);
    }

    const PlayerData::SaveBatch together;
    if (s_asked == "special_offer" && !Kesh_SpecialOffer::GrantPack())
        return End({.m_ending = Outcome::Refused, .s_reason = "config error"});
    PlayerData& player = PlayerData::Instance();
    player.i_coins -= price->i_gems;
    player.i_Ticket -= price->i_tickets;
    GameUtils::SaveAndReportG();
    End({.m_ending = Outcome::Bought});
}

void GemPackStore::End(const SaleResult& answer) {
    const SaleCallback answered = std::exchange(a_answered, nullptr);
    if (!answered) return;
    PackReports::ReportEnded(s_asked, answer.m_ending);
    answered(answer);
}

// Cancels the sale whenever its dialog closes, for example because of a scene change.
void GemPackStore::OnHidden(UIView view) {
    if (view == UIView::Popup_Bundle) Cancel();
}

Routine GemPackStore::SimulateAnswer(SaleResult answer, float seconds) {
    if (seconds > 0 && UIController::Instance) {
        UIController::Instance->AddViewOnTop(UIView::Connecting);
        co_await RealSeconds{seconds};
        if (UIController::Instance) UIController::Instance->RemoveAllViews(UIView::Connecting);
    } else {
        co_await NextFrame{};
    }
    End(answer);
}
