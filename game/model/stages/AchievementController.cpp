/*
 * Counts progress towards medals with several tiers and pays their rewards. Moves on the board
 * arrive through OnMove and Add, and counts reported from elsewhere through UpdateProgress; both
 * change the items in data and mark them for the next write. UpdateData combines an item's tier
 * with the goal and reward lists into d_profiles, which the queries and the claim read. Init must
 * run before Add counts or Save writes anything. Lists, profiles and MEDALS are linked by the
 * position of a key in l_order, so that order must stay the same everywhere.
 */
#include "game/model/stages/AchievementController.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/SavedRecord.h"
#include "game/model/player/AppConfigController.h"
#include "game/model/player/DraveloConfig.h"
#include "game/model/player/DraveloData.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/player/PlayerData_Remote.h"
#include "game/model/player/Purse.h"
#include "game/model/services/ClientServerController.h"
#include "game/model/shell/ArrayUtility.h"
#include "game/rules/BoardEvents.h"
#include "game/rules/ChangeRecords.h"
#include "game/rules/RulesSession.h"

REGISTER_COMPONENT(AchievementController);

namespace {

constexpr const char* ACHIEVEMENTS_KEY = "ach";
// Building levels with a medal; the last medal also counts all higher levels
constexpr int FIRST_MEDAL_LEVEL = 3, LAST_MEDAL_LEVEL = 16;

// The kind of reward, and the goals and rewards by tier. Sorted like l_order.
struct Medal {
    // Points to the profile field that receives the reward. UpdateData writes through it, so a
    // medal's kind is fixed here while its amounts can be configured.
    int AchievementProfile::* m_kind;
    std::array<int, AchievementController::TIERS> goals, rewards;
};
using Profile = AchievementProfile;
constexpr auto MEDALS = std::to_array<Medal>({
    {&Profile::i_ticket, {5, 50, 100}, {20, 50, 100}},
    {&Profile::i_ticket, {5, 25, 50}, {20, 50, 100}},
    {&Profile::i_ticket, {10, 50, 200}, {20, 50, 100}},
    {&Profile::i_rewind, {100, 200, 500}, {2, 3, 4}},
    {&Profile::i_rewind, {50, 100, 250}, {2, 3, 4}},
    {&Profile::i_rewind, {50, 100, 250}, {2, 3, 4}},
    {&Profile::i_remove, {50, 100, 250}, {2, 3, 4}},
    {&Profile::i_remove, {50, 100, 250}, {2, 3, 4}},
    {&Profile::i_remove, {50, 100, 250}, {2, 3, 4}},
    {&Profile::i_rebuild, {25, 50, 125}, {2, 3, 4}},
    {&Profile::i_rebuild, {25, 50, 125}, {2, 3, 4}},
    {&Profile::i_rebuild, {25, 50, 125}, {2, 3, 4}},
    {&Profile::i_rebuild, {5, 10, 25}, {2, 3, 4}},
    {&Profile::i_upgrade, {5, 10, 25}, {2, 3, 4}},
    {&Profile::i_upgrade, {2, 4, 10}, {2, 3, 4}},
    {&Profile::i_upgrade, {2, 4, 10}, {3, 4, 5}},
    {&Profile::i_upgrade, {1, 2, 5}, {3, 4, 5}},
});
// Checks the number of rows only. A row moved without its key in l_order would still compile and
// give the medal another one's goals.
static_assert(MEDALS.size() == AchievementController::l_order.size());

std::string_view KeyOfLevel(int level) {
    // The level medals are the last 14 of the 17 entries, so level 3 has index 3 and level 16 has
    // index 16; level 20 is treated as 16. Levels below FIRST_MEDAL_LEVEL must be filtered out by
    // the caller, as they would land on another medal.
    constexpr size_t FIRST_MEDAL_INDEX =
        AchievementController::l_order.size() - (LAST_MEDAL_LEVEL - FIRST_MEDAL_LEVEL + 1);
    return AchievementController::l_order[FIRST_MEDAL_INDEX +
                                          static_cast<size_t>(std::min(level, LAST_MEDAL_LEVEL) - FIRST_MEDAL_LEVEL)];
}

size_t IndexOf(std::string_view key) {
    // An unknown key gives l_order.size(), which callers must test before using the index.
    const auto found = std::ranges::find(AchievementController::l_order, key);
    return static_cast<size_t>(found - AchievementController::l_order.begin());
}

// Reads the configured list, or the packaged one if that is invalid. Incomplete lists are ignored.
void ReadList(std::vector<int>& list, const char* name, int least, const std::string& served,
              const std::string& packaged) {
    if (served.empty()) return;
    for (const std::string& text : {served, packaged}) {
        std::vector<int> read;
        ArrayUtility::TransferIntArrayFromString(read, text);
        // The size is compared first because the minimum of an empty list is undefined.
        const bool isWhole = read.size() == MEDALS.size() && std::ranges::min(read) >= least;
        if (!isWhole) continue;
        list = std::move(read);
        return;
    }
    // Reached when neither text is usable; the list then keeps its previous values.
    Log::Warning("achievements: invalid configuration of '{}': {}", name, served);
}

}  // namespace

void AchievementController::Item::Bind(Binder& binder) {
    FIELD(key);
    FIELD(i_current);
    FIELD(b_completed);
    FIELD(i_watched);
}

void AchievementController::Data::Bind(Binder& binder) { FIELD(l_items); }

void AchievementController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(data);
    FIELD(b_available, {.readOnly = true});
    binder.Method("Add", this, &AchievementController::Add);
}

// --- life cycle

AchievementController::AchievementController() {
    // The built-in values give every list one entry per medal from the start. ReadList replaces a
    // list only with one of the same length, so an index from IndexOf is valid in all six.
    for (const Medal& medal : MEDALS) {
        count1FromRemote.push_back(medal.goals[0]);
        count2FromRemote.push_back(medal.goals[1]);
        count3FromRemote.push_back(medal.goals[2]);
        reward1FromRemote.push_back(medal.rewards[0]);
        reward2FromRemote.push_back(medal.rewards[1]);
        reward3FromRemote.push_back(medal.rewards[2]);
    }
}

void AchievementController::OnCreate() { Instance = this; }

void AchievementController::OnFirstFrame() {
    Listen(BoardEvents::OnMove, &AchievementController::OnMove);
    PlayerDataController::OnWriteToDisk.Add(this, &AchievementController::SaveIfChanged);
    PlayerData_Remote::OnProgress.Add(this, [this](const std::string& key, int count) { UpdateProgress(key, count); });
    DraveloData::OnFetchFinish.Add(this, &AchievementController::InitDataFromCloud);
}

void AchievementController::OnDestroy() {
    if (Instance == this) Instance = nullptr;
}

void AchievementController::Init() {
    // The order matters: UpdateData needs the goals from the first step and the claimed tiers from
    // the second. Calling it earlier would put every medal on its first tier.
    InitDataFromCloud();
    Load();
    UpdateData();
    CacheAchievements();
}

// New goals apply from the next claim on, except for the last tier's: they end the counting and apply immediately.
void AchievementController::InitDataFromCloud() {
    const DraveloConfig& packaged = DraveloConfig::Instance();
    // Goals must be at least 1. With a last goal of 0, Add would return before counting and never
    // report the medal as completed. Rewards may be 0.
    ReadList(count1FromRemote, "count1", 1, AppConfigController::Count1(), packaged.count1);
    ReadList(count2FromRemote, "count2", 1, AppConfigController::Count2(), packaged.count2);
    ReadList(count3FromRemote, "count3", 1, AppConfigController::Count3(), packaged.count3);
    ReadList(reward1FromRemote, "award1", 0, AppConfigController::Award1(), packaged.award1);
    ReadList(reward2FromRemote, "award2", 0, AppConfigController::Award2(), packaged.award2);
    ReadList(reward3FromRemote, "award3", 0, AppConfigController::Award3(), packaged.award3);
}

// --- the record

void AchievementController::Load() {
    data = {};
    SavedRecord::Load(ACHIEVEMENTS_KEY, [this](const std::string& text) { return Json::Read(text, data); });
    // Earlier versions also stored unknown keys from the server.
    std::erase_if(data.l_items, [](const Item& item) { return IndexOf(item.key) == l_order.size(); });
    for (Item& item : data.l_items) {
        item.i_current = std::max(item.i_current, 0);
        item.i_watched = std::clamp(item.i_watched, 0, TIERS);
    }
    data.l_items.reserve(data.l_items.size() + l_order.size());  // avoids an allocation during the first merge
    b_isLoaded = true;
}

void AchievementController::Save() {
    // Before loading, data is empty and would overwrite the stored record.
    if (!b_isLoaded) return;
    SavedRecord::Write(ACHIEVEMENTS_KEY, data);
    b_isChanged = false;
}

void AchievementController::SaveIfChanged() {
    // Runs whenever the player's data is written, which is how counts added without saving reach
    // the disk.
    if (b_isChanged) Save();
}

const AchievementController::Item* AchievementController::Find(std::string_view key) const {
    const auto found = std::ranges::find(data.l_items, key, &Item::key);
    return found == data.l_items.end() ? nullptr : &*found;
}

AchievementController::Item& AchievementController::FindOrAdd(std::string_view key) {
    const auto found = std::ranges::find(data.l_items, key, &Item::key);
    // The reference is valid until l_items reallocates. Load reserves room for one more item per
    // medal, so adding known keys afterwards doesn't move the items.
    return found == data.l_items.end() ? data.l_items.emplace_back(Item{.key = std::string(key)}) : *found;
}

// --- counting

void AchievementController::OnMove(const MoveEvent& move) {
    const RulesSession* session = RulesSession::Current();
    if (!session || session->m_mode != GameMode::Normal) return;
    for (const MoveEventInfo& info : move.l_moves) {
        // One move can contain several merges, so each is counted without writing the record; Add
        // only marks it as changed.
        if (info.IsMerge() && info.toLevel >= FIRST_MEDAL_LEVEL) Add(KeyOfLevel(info.toLevel), 1, false);
    }
}

void AchievementController::Add(std::string_view key, int count, bool save) {
    const size_t index = IndexOf(key);
    if (!b_isLoaded || index == l_order.size()) return;  // some counters have no medal yet
    // Counting goes on to the last tier's goal whatever tier is current, so progress beyond an
    // unclaimed tier isn't lost.
    const int last = count3FromRemote[index];
    Item& item = FindOrAdd(key);
    if (item.i_current >= last) return;

    item.i_current = std::min(item.i_current + count, last);
    b_isChanged = true;
    // The exchange sets the flag and returns its old value, so completion is reported once. With a
    // last goal of 500, adding 5 to 498 stores 500 and reports it; further calls return above.
    if (item.i_current == last && !std::exchange(item.b_completed, true)) OnCompletedAchievement(item.key);
    if (save) Save();
    CacheAchievements();
}

bool AchievementController::UpdateProgress(const std::string& key, int count) {
    const size_t index = IndexOf(key);
    if (index == l_order.size()) return false;
    Item& item = FindOrAdd(key);
    // Unlike Add, this replaces the count, so it can also fall. The result tells whether the
    // stored count differed.
    const bool hasChanged = item.i_current != count;
    if (hasChanged) {
        const int last = count3FromRemote[index];
        item.i_current = count;
        b_isChanged = true;
        // A count below the last goal reopens the medal, so reaching the goal again reports it
        // again.
        if (count < last) {
            item.b_completed = false;
        } else if (!std::exchange(item.b_completed, true)) {
            item.i_current = last;
            OnCompletedAchievement(key);
        }
    }
    CacheAchievements();
    return hasChanged;
}

void AchievementController::CacheAchievements() {
    // Has to be repeated after each change to counts, tiers or profiles, or b_available goes
    // stale. Medals without an item can be left out: their count is 0 and goals are at least 1.
    b_available = std::ranges::any_of(data.l_items, [this](const Item& item) { return CanClaim(item.key); });
}

void AchievementController::AddWatchedAdCounts() {
    // Doesn't touch i_watched, which is the number of claimed tiers and is advanced by AddWatched.
    if (ClientServerController::Instance) ClientServerController::Instance->WatchAdSingle({}, {});
}

// --- queries

const AchievementProfile* AchievementController::GetProfile(std::string_view key) const {
    // Null for unknown keys, and for all keys until UpdateData has run. UpdateData overwrites
    // profiles, so copy what must outlast it.
    const auto found = d_profiles.find(key);
    return found == d_profiles.end() ? nullptr : &found->second;
}

int AchievementController::GetCurrent(std::string_view key) const {
    const Item* item = Find(key);
    return item ? item->i_current : 0;
}

int AchievementController::GetWatched(std::string_view key) const {
    const Item* item = Find(key);
    return item ? item->i_watched : 0;
}

bool AchievementController::HasCompleted(std::string_view key) const {
    const AchievementProfile* profile = GetProfile(key);
    // Compares with the current tier's goal, while b_completed refers to the last tier. It stays
    // true after the last claim, because the profile then remains on that tier.
    return profile && GetCurrent(key) >= profile->i_req;
}

int AchievementController::GetExpectedGemsAfter(std::string_view key) const {
    const AchievementProfile* profile = GetProfile(key);
    return profile ? PlayerData::Instance().i_coins + profile->i_coin : 0;
}

// --- claims

void AchievementController::AddWatched(std::string_view key) {
    // A medal without an item has no progress to claim, so none is created for it here.
    if (!Find(key)) return;
    Item& item = FindOrAdd(key);
    item.i_watched = std::min(item.i_watched + 1, TIERS);
    b_isChanged = true;
}

void AchievementController::GetRewardAndReset(std::string_view key) {
    // Pays the tier that the profile holds, without checking the goal; that is up to the caller.
    // UpdateData must come afterwards, or the next tier's reward would be paid. An AddWatched made
    // before this call is stored by the same Save.
    if (const AchievementProfile* profile = GetProfile(key)) {
        PlayerData& player = PlayerData::Instance();
        // The purse leaves saving to this method, so that all rewards are written together by
        // SaveAndWrite below.
        Purse::Give({.i_gems = profile->i_coin, .i_tickets = profile->i_ticket}, Purse::Saving::ByCaller);
        PlayerData::AddClamped(player.remove_count, profile->i_remove);
        PlayerData::AddClamped(player.renew_count, profile->i_rebuild);
        PlayerData::AddClamped(player.upgrade_count, profile->i_upgrade);
        PlayerData::AddClamped(player.rewind_count, profile->i_rewind);
        Save();
        PlayerData::SaveAndWrite();
    }
    CacheAchievements();
}

void AchievementController::UpdateData() {
    const std::array goals{&count1FromRemote, &count2FromRemote, &count3FromRemote};
    const std::array rewards{&reward1FromRemote, &reward2FromRemote, &reward3FromRemote};
    for (size_t i = 0; i < l_order.size(); ++i) {
        // Without claims the first tier applies, after one the second; once all are claimed, the
        // last one stays. With the built-in lists, the first medal after one claim requires 50 and
        // gives 50 tickets.
        const auto tier = static_cast<size_t>(std::min(GetWatched(l_order[i]), TIERS - 1));
        AchievementProfile profile{.s_key = std::string(l_order[i]), .i_req = (*goals[tier])[i]};
        profile.*MEDALS[i].m_kind = (*rewards[tier])[i];
        d_profiles.insert_or_assign(profile.s_key, profile);
    }
    CacheAchievements();
}
