// The daily deals and their countdown.

#include "engine/data/DateTime.h"
#include "engine/data/Format.h"
#include "game/model/economy/DealsOfTheDay.h"
#include "game/model/player/PlayerData.h"
#include "game/screens/economy/shop/ShopComponent.h"
#include "game/ui/WidgetUtils.h"

// Refresh leaves these cards alone, so they are replaced here. There are always RefreshCount of
// them, however many deals exist; ShowDeals hides the surplus.
void ShopComponent::initDailyDealsView() {
    for (const auto& card : btnAd) {
        if (!card) continue;
        card->Object().SetActive(false);
        card->Object().Destroy();
    }
    btnAd.clear();
    for (int i = 0; i < RefreshCount; ++i) {
        ShopDailyDealsBtn& card = Tarvik::Utils::InstantiateTo(grid_daily->Object(), *btnDailyDeals, true);
        btnAd.emplace_back(&card);
        AddButton(card.btn);
    }
    if (goDailyDeals) goDailyDeals->SetActive(false);
    grid_daily->Reposition();
}

void ShopComponent::RefeshDailyDeals() {
    // Read before PickIfDue, so it holds the state from before a possible new draw.
    bRefesh = PlayerData::Instance().bRefeshDailyDeals;
    DealsOfTheDay::PickIfDue(RefreshCount);  // they may not have been drawn yet today
    ShowDeals();
}

void ShopComponent::ShowDeals() {
    const std::vector<DailyDeals>& today = DealsOfTheDay::Today();
    for (size_t i = 0; i < btnAd.size(); ++i) {
        if (!btnAd[i]) continue;
        // With three cards and two deals, the third card is hidden. Deals beyond the number of
        // cards are not shown.
        btnAd[i]->Object().SetActive(i < today.size());
        if (i < today.size()) btnAd[i]->Init(today[i]);
    }
    go_DailyDeals->SetActive(!today.empty());
}

void ShopComponent::RefreshEndTime() { DealsOfTheDay::SetEnd(); }

void ShopComponent::RefreshDailyData() {
    DealsOfTheDay::Begin(RefreshCount);
    if (isShowing())
        TurnDealsOver();
    else
        ShowDeals();
}

Routine ShopComponent::updateTime() {
    while (true) {
        // An end time of 0 means that none has been set, so it is set before the remaining time is
        // read.
        if (PlayerData::Instance().tickes_dailyDealsEndTime == 0) RefreshEndTime();
        const int64_t left = DealsOfTheDay::TicksLeft();
        if (isShowing()) ShowTimeLeft(left / DateTime::TICKS_PER_SECOND);
        if (left == 0) RefreshDailyData();
        co_await RealSeconds{1};
    }
}

void ShopComponent::ShowTimeLeft(int64_t seconds) {
    constexpr int64_t MINUTE = 60, HOUR = 60 * MINUTE;
    // 3725 seconds give 3725 / 3600 = 1, 62 % 60 = 2 and 3725 % 60 = 5, shown as 01:02:05.
    countDown->SetText(
        Format::Text("{0:D2}:{1:D2}:{2:D2}", seconds / HOUR, seconds / MINUTE % MINUTE, seconds % MINUTE));
}
