/*
 * Keeps the player's place in the reward cycle and pays for claims. All progress is in the
 * preferences: a running count of claims, the date of the last one and a flag for each of the two
 * claims. On a new date StartUpdateData must clear the flags first; then a claim method records
 * the claim, and GetRewards pays for the day which that count has reached.
 */
#include "game/model/economy/SignInController.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Preferences.h"
#include "game/model/player/AppConfigController.h"
#include "game/model/player/DraveloData.h"
#include "game/model/player/PlayerData.h"
#include "game/model/player/Purse.h"
#include "game/model/shell/TimeController.h"

#include <limits>

REGISTER_COMPONENT(SignInController);

namespace {

// Keys of the preferences.
constexpr const char *IS_NEW_PLAYER = "IsNewPlayer", *SIGN_IN_TIMES = "SignInTimes", *LAST_SIGN_DATA = "LastSignData";
constexpr const char *HAS_SIGN_TODAY = "HasSignToday", *HAS_ADSIGN_TODAY = "HasADSignToday";

}  // namespace

void SignInController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(b_trustsDevice);
    binder.Method("GetNowDay", this, &SignInController::GetNowDay);
    binder.Method("GetHasSignedTimes", this, &SignInController::GetHasSignedTimes);
}

void SignInController::OnCreate() {
    Instance = this;
    // Reads what is there now and again after each fetch, which may bring another list.
    InitDailyRewardsFromRemote();
    DraveloData::OnFetchFinish.Add(this, &SignInController::InitDailyRewardsFromRemote);
}

// Entries that aren't numbers are skipped and the next one moves up. Days missing in the list keep their default
// amount.
void SignInController::InitDailyRewardsFromRemote() {
    const std::string list = AppConfigController::Dailyrewards();
    if (list.empty()) return;
    // Starts from the defaults and not from the current amounts, so nothing of an earlier list
    // remains. With "600,x,3", day 1 gives 600, day 2 gives 3 and days 3 to 7 keep their defaults.
    Amounts amounts = DEFAULT_AMOUNTS;
    size_t day = 0;
    for (size_t begin = 0; begin <= list.size() && day < amounts.size();) {
        const size_t end = std::min(list.find(',', begin), list.size());
        const auto amount = Parse::Int(Parse::Trim(std::string_view(list).substr(begin, end - begin)));
        begin = end + 1;
        if (!amount) continue;
        constexpr int MAX_AMOUNT = 1'000'000;
        // Unlike text that isn't a number, an amount out of range rejects the whole list, and the
        // amounts used so far stay.
        if (!Ensure(0 <= *amount && *amount <= MAX_AMOUNT, "dailyrewards: '{}' gives less than 0 or more than {}", list,
                    MAX_AMOUNT))
            return;
        amounts[day++] = *amount;
    }
    dailyRewardsFromRemote = amounts;
}

// --- date

void SignInController::ShowSignViewOnStart() {
    const auto show = [self = Ref(this)] {
        // The answer of the time service may come after this component is gone, hence the check of
        // self.
        if (self && self->NeedPopUpView()) OnShowSignView();
    };
    if (b_trustsDevice)
        show();
    else if (TimeController::Instance)
        TimeController::Instance->Request(show);
}

bool SignInController::IsAvailable() const {
    return b_trustsDevice || (TimeController::Instance && TimeController::Instance->b_isAvailable);
}

// IsNewPlayer must come first, because it also writes its marker. The first call therefore never
// asks for the view.
bool SignInController::NeedPopUpView() const { return !IsNewPlayer() && IsNewDay(); }

bool SignInController::IsNewPlayer() {
    if (Preferences::Has(IS_NEW_PLAYER)) return false;
    Preferences::SetInt(IS_NEW_PLAYER, 0);
    return true;
}

std::string SignInController::Today() const {
    const DateTime today = TimeController::currentTime();
    return fmt::format("{:02}/{:02}/{:02}", today.i_year % 100, today.i_month, today.i_day);
}

bool SignInController::IsNewDay() const {
    // Any other date counts as new, even an earlier one. While the date is unknown, no day is new.
    return IsAvailable() && (!Preferences::Has(LAST_SIGN_DATA) || Preferences::Text(LAST_SIGN_DATA) != Today());
}

// --- cycle

int SignInController::GetHasSignedTimes() const {
    // After 9 claims the result is 2. After 7 claims it is 7 on the same date and 0 on the next.
    const int times = std::max(Preferences::Int(SIGN_IN_TIMES), 0);
    if (times % DAYS != 0) return times % DAYS;
    return times == 0 || IsNewDay() ? 0 : DAYS;  // show all seven as claimed until the next date
}

// Stays the same through a claim: with 9 claims on a new date it is 2 + 1 = 3, and after the tenth
// claim 3 + 0.
int SignInController::GetNowDay() const { return GetHasSignedTimes() + (IsNewDay() ? 1 : 0); }

// Maps the count to 1 to 7: the 7th claim is day 7 and the 8th is day 1 again. A count of 0 is
// treated as 1.
int SignInController::GetClaimedDay() { return (std::max(Preferences::Int(SIGN_IN_TIMES), 1) - 1) % DAYS + 1; }

// --- claims

void SignInController::StartUpdateData() const {
    // The first claim stores the date, so from then on this returns early and the flags of claims
    // already made survive.
    if (!IsNewDay()) return;
    Preferences::SetInt(HAS_SIGN_TODAY, 0);
    Preferences::SetInt(HAS_ADSIGN_TODAY, 0);
}

bool SignInController::IsCanClickSignBtn() { return Preferences::Int(HAS_SIGN_TODAY) == 0; }
bool SignInController::IsCanClickADSignBtn() { return Preferences::Int(HAS_ADSIGN_TODAY) == 0; }

void SignInController::SignClickUpdateData() const {
    // The other claim's flag tells whether this one is the first of the date. Only the first
    // counts a day and stores the date, so a second claim made after midnight doesn't use up the
    // new date. The caller checks IsCanClickSignBtn beforehand.
    const bool isFirst = IsCanClickADSignBtn();
    if (isFirst) AddSignTimes();
    if (isFirst || !Preferences::Has(LAST_SIGN_DATA)) Preferences::SetText(LAST_SIGN_DATA, Today());
    Preferences::SetInt(HAS_SIGN_TODAY, 1);
}

void SignInController::SignClickADUpdateData() const {
    const bool isFirst = IsCanClickSignBtn();
    if (isFirst) AddSignTimes();
    // A video that ends after midnight counts for the date on which it started, so nowDataNet must
    // be set before this call.
    if (isFirst || !Preferences::Has(LAST_SIGN_DATA)) Preferences::SetText(LAST_SIGN_DATA, nowDataNet);
    Preferences::SetInt(HAS_ADSIGN_TODAY, 1);
}

void SignInController::AddSignTimes() {
    Preferences::SetInt(SIGN_IN_TIMES, std::max(Preferences::Int(SIGN_IN_TIMES), 0) + 1);
}

int SignInController::GetAmount(int day, int multiple) const {
    // Days run from 1 to 7; at() throws for others. The product is formed in 64 bits and then
    // limited, as 1,000,000 times 3,000 wouldn't fit an int.
    const int64_t amount = int64_t{dailyRewardsFromRemote.at(static_cast<size_t>(day - 1))} * multiple;
    return static_cast<int>(std::min<int64_t>(amount, std::numeric_limits<int>::max()));
}

void SignInController::GetRewards(int multiple) const {
    // The claim must be recorded before this, or the previous day would be paid again. After the
    // 8th claim, day 1 with a multiple of 2 gives 1,000 gems by default.
    const int day = GetClaimedDay(), amount = GetAmount(day, multiple);
    PlayerData& player = PlayerData::Instance();
    switch (KINDS.at(static_cast<size_t>(day - 1))) {
        case Kind::Gems: return Purse::Give({.i_gems = amount}, Purse::Saving::Now);
        case Kind::Remove: return player.AddPropItem(UFOReward::Remove, amount);
        case Kind::Renew: return player.AddPropItem(UFOReward::Renew, amount);
        case Kind::Upgrade: return player.AddPropItem(UFOReward::Upgrade, amount);
        case Kind::Tickets: return Purse::Give({.i_tickets = amount}, Purse::Saving::Now);
    }
}
