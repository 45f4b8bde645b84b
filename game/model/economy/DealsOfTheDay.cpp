/*
 * Draws random deals from the dailydeals configuration, keeps them with their end time in the
 * player's record and sells them for gems. Begin sets the end and the flag bRefeshDailyDeals;
 * PickIfDue draws only while that flag is set, then clears it and saves. Rows that fail IsValid
 * are never drawn. Buy marks the deal it is given as sold, so its argument must be an element of
 * Today(), not a copy.
 */
#include "game/model/economy/DealsOfTheDay.h"

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/Json.h"
#include "game/model/player/DraveloData.h"
#include "game/model/player/GameUtils.h"
#include "game/model/player/PlayerData.h"
#include "game/model/player/Purse.h"
#include "game/model/shell/TimeController.h"

namespace {

constexpr std::string_view TICKET = "Ticket";
// Buy hands out TICKET as tickets and passes the other names to ParseUFOReward, so a new name must
// be known there.
constexpr std::array<std::string_view, 5> GOODS{"Rewind", "Remove", "Renew", "Upgrade", TICKET};

// The price per item rises by one step with each item: 1 + 2 + ... + count steps.
int64_t PriceOf(const DailyDeals& deal, int64_t count) { return deal.Value * count * (count + 1) / 2; }

}  // namespace

std::vector<DailyDeals>& DealsOfTheDay::Today() { return PlayerData::Instance().RandomResult; }

// --- drawing

bool DealsOfTheDay::IsValid(const DailyDeals& deal) {
    constexpr int MAX_ITEMS = 1000;  // items in one deal; also keeps the price in range
    const bool isKnown = std::ranges::find(GOODS, deal.Item) != GOODS.end();
    // Max itself is drawn only if it equals Min, so the dearest deal otherwise has Max - 1 items:
    // Min 2 and Max 5 test the price of 4, Min and Max 3 that of 3.
    const bool isSound = isKnown && deal.Min >= 0 && deal.Max >= deal.Min && deal.Max <= MAX_ITEMS && deal.Value >= 0 &&
                         PriceOf(deal, std::max(deal.Min, deal.Max - 1)) <= std::numeric_limits<int>::max();
    return Ensure(isSound, "dailydeals: invalid deal number {} ({})", deal.Index, deal.Item);
}

std::vector<DailyDeals> DealsOfTheDay::Candidates() {
    std::vector<DailyDeals> deals;
    Json::Read(DraveloData::getConfig("dailydeals"), deals);
    std::erase_if(deals, [](const DailyDeals& deal) { return !IsValid(deal); });
    return deals;
}

void DealsOfTheDay::PickIfDue(int count) {
    PlayerData& player = PlayerData::Instance();
    if (!player.bRefeshDailyDeals) return;

    std::vector<DailyDeals> candidates = Candidates();
    player.RandomResult.clear();
    Random& chance = Random::Shared();
    while (static_cast<int>(player.RandomResult.size()) < count && !candidates.empty()) {
        const auto picked = candidates.begin() + chance.Int(0, static_cast<int>(candidates.size()));
        DailyDeals deal = std::move(*picked);
        // Removed so that a row is drawn at most once; with fewer rows than count the list stays
        // shorter.
        candidates.erase(picked);
        deal.Times = deal.Max > deal.Min ? chance.Int(deal.Min, deal.Max) : deal.Min;
        // Value 10 and 3 items cost 10 + 20 + 30 = 60.
        deal.Price = static_cast<int>(PriceOf(deal, deal.Times));
        player.RandomResult.push_back(std::move(deal));
    }
    // Saved together with the deals, so a restart shows the same ones instead of drawing again.
    player.bRefeshDailyDeals = false;
    PlayerData::SaveAndWrite();
}

// --- time

void DealsOfTheDay::SetEnd() {
    PlayerData::Instance().tickes_dailyDealsEndTime =
        TimeController::currentTime().Date().Ticks() + DateTime::TICKS_PER_DAY;
}

int64_t DealsOfTheDay::TicksLeft() {
    int64_t& end = PlayerData::Instance().tickes_dailyDealsEndTime;
    const int64_t now = TimeController::currentTime().Ticks();
    // The variable end is a reference, so the result below already uses the corrected time.
    if (end - now > DateTime::TICKS_PER_DAY) SetEnd();  // stored while the clock was ahead
    return std::max<int64_t>(end - now, 0);
}

void DealsOfTheDay::Begin(int count) {
    PlayerData& player = PlayerData::Instance();
    SetEnd();
    player.bShowTipDailyDeals = true;
    // Must precede PickIfDue, which otherwise returns at once.
    player.bRefeshDailyDeals = true;
    PickIfDue(count);
}

// --- buying

bool DealsOfTheDay::Buy(DailyDeals& deal) {
    PlayerData& player = PlayerData::Instance();
    const PlayerData::SaveBatch together;
    // The sold flag is tested first, so a sold deal takes no gems.
    if (deal.Selected || !Purse::Take({.i_gems = deal.Price}, Purse::Saving::ByCaller)) return false;
    if (deal.Item == TICKET) {
        Purse::Give({.i_tickets = deal.Times}, Purse::Saving::ByCaller);
    } else if (const auto tool = ParseUFOReward(deal.Item)) {
        player.AddPropItem(*tool, deal.Times);
    }
    deal.Selected = true;
    GameUtils::SaveAndReportG();
    return true;
}
