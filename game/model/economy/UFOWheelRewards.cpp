/*
 * Decides what the wheel shows and where it stops. GetUFOWheelReward sorts the list for the
 * situation into gems and items, draws the type and then perhaps an item from the player's saved
 * bags, and fills the other slots at random. Advance then moves those bags on and has to get the
 * same player, isAd and wheel. The video weights change during play through OnStepMove, so they
 * are shared state between the board and the draw.
 */
#include "game/model/economy/UFOWheelRewards.h"

#include "game/model/economy/WheelSettings.h"
#include "game/model/player/PlayerData.h"
#include "game/rules/random/Picks.h"

namespace {

using enum UFOReward;

// Valid for the video lists only: in the free lists, the same indices are Remove and Renew.
constexpr size_t RENEW_INDEX = 3, SWAP_INDEX = 5;  // indices in the lists for a video

// One list entry, identified by its index: two entries may have the same kind.
struct Entry {
    UFOReward reward{};
    int chance = 0;
    size_t place = 0;
    bool operator==(const Entry&) const = default;
};

// The double-gems bonuses aren't in this list and are therefore drawn as items.
bool IsGem(UFOReward reward) {
    constexpr std::array GEMS{gem_30, gem_40, gem_50, gem_500, gem_800, gem_1200};
    return std::ranges::find(GEMS, reward) != GEMS.end();
}

// One of the player's saved bags.
struct Bag {
    // References to fields of the player's record, so moving a bag on changes the record directly.
    // A Bag must not outlive its player.
    int &seed, &position;
};
Bag TypeBag(PlayerData& player, bool isAd) {
    return isAd ? Bag{player.seed_AD_type, player.pos_AD_type} : Bag{player.seed_free_type, player.pos_free_type};
}
Bag ItemBag(PlayerData& player, bool isAd) {
    return isAd ? Bag{player.seed_AD, player.pos_AD} : Bag{player.seed_free, player.pos_free};
}

std::vector<int> ChancesOf(const std::vector<Entry>& entries) {
    std::vector<int> chances;
    for (const Entry& entry : entries) chances.push_back(entry.chance);
    return chances;
}

// Returns nothing after a full cycle without a usable item.
std::optional<Entry> PickItem(Bag bag, const std::vector<Entry>& items, const std::vector<int>& allChances,
                              const UFOWheelRewards::CanUse& canUse) {
    const std::vector<int> chances = ChancesOf(items);
    // The sum of the weights is the length of a cycle: with the default free weights it is 18, so
    // at most 18 draws are tried.
    const int round = std::accumulate(allChances.begin(), allChances.end(), 0);
    if (std::accumulate(chances.begin(), chances.end(), 0) == 0) return {};
    for (int i = 0; i < round; ++i) {
        const Entry entry = Tarvik::Utils::PickFromListFromSeed(bag.seed, bag.position, chances, items);
        // A usable entry is returned without moving the bag on; that is left to Advance. Only
        // unusable ones are skipped here.
        if (canUse(entry.reward)) return entry;
        Tarvik::Utils::AdvanceRandom(bag.seed, bag.position, allChances);
    }
    return {};
}

// Limits the wheel to five slots. Removes gems to make room, never the prize.
void KeepFive(std::vector<Entry>& shown, const Entry& prize) {
    constexpr size_t SLOTS = 5;
    // With five gems and two more items, the last two gems go. Comparing whole entries protects
    // the prize's slot, while another slot of the same kind may still be removed.
    for (size_t i = shown.size(); i-- > 0 && shown.size() > SLOTS;) {
        if (IsGem(shown[i].reward) && shown[i] != prize) shown.erase(shown.begin() + static_cast<std::ptrdiff_t>(i));
    }
}

}  // namespace

// The order of each list must match its weights, which are found by index. The stage lists end in
// plain gems instead of the double-gems bonuses.
const std::vector<UFOReward> UFOWheelRewards::l_reward_free{gem_30, gem_40,  gem_50, Remove,  Rewind,
                                                            Renew,  Upgrade, Swap,   gem2_3m, gem2_10m};
const std::vector<UFOReward> UFOWheelRewards::l_reward_free_stage{gem_30, gem_40,  gem_50, Remove, Rewind,
                                                                  Renew,  Upgrade, Swap,   gem_30, gem_50};
const std::vector<UFOReward> UFOWheelRewards::l_reward_AD{gem_500, gem_800, gem_1200, Renew,    Upgrade,
                                                          Swap,    Remove,  Rewind,   gem2_10m, gem2_20m};
const std::vector<UFOReward> UFOWheelRewards::l_reward_AD_Stage{gem_500, gem_800, gem_1200, Renew,  Upgrade,
                                                                Swap,    Remove,  Rewind,   gem_30, gem_50};

// --- weights

void UFOWheelRewards::FetchWheelConfiguration() {
    if (WheelSettings::FetchWheelConfiguration()) l_reward_AD_chance_real = WheelSettings::realItemchancesFromRemote;
}

void UFOWheelRewards::OnStepMove(bool isCrowded, int highestLevel) {
    if (isCrowded) {
        l_reward_AD_chance_real[RENEW_INDEX] = static_cast<int>(WheelSettings::specialItemChancesFromRemote[0]);
        l_reward_AD_chance_real[SWAP_INDEX] = static_cast<int>(WheelSettings::specialItemChancesFromRemote[2]);
        // The originals are stored once per crowded phase. They come from the settings because the
        // list itself has just been overwritten.
        if (cachedRenewValue < 0) {
            cachedRenewValue = WheelSettings::realItemchancesFromRemote[RENEW_INDEX];
            cachedSwapValue = WheelSettings::realItemchancesFromRemote[SWAP_INDEX];
        }
    } else if (cachedRenewValue >= 0) {
        l_reward_AD_chance_real[RENEW_INDEX] = cachedRenewValue;
        l_reward_AD_chance_real[SWAP_INDEX] = cachedSwapValue;
    }
    HandleSwapItem(highestLevel);
}

// Players with tall buildings need to move them next to each other.
void UFOWheelRewards::HandleSwapItem(int level) {
    constexpr int TALL_LEVEL = 13;
    int& chance = l_reward_AD_chance_real[SWAP_INDEX];
    if (level < TALL_LEVEL) {
        if (cachedSwapValue >= 0) chance = cachedSwapValue;
    } else if (cachedSwapValue < 0) {
        // The current weight must be stored before it is replaced. The stored value also marks the
        // change as made, so it isn't repeated on the next step.
        cachedSwapValue = chance;
        chance = static_cast<int>(WheelSettings::specialItemChancesFromRemote[2]);
    }
}

// --- drawing

UFOWheelRewards::Wheel UFOWheelRewards::GetUFOWheelReward(PlayerData& player, bool isAd, bool isStage,
                                                          const CanUse& canUse) const {
    const auto& rewards = isAd      ? isStage ? l_reward_AD_Stage : l_reward_AD
                          : isStage ? l_reward_free_stage
                                    : l_reward_free;
    const auto& chances = isAd ? l_reward_AD_chance_real : l_reward_free_chance_real;
    const auto& typeChances = isAd ? l_reward_AD_chance_type : l_reward_free_chance_type;

    std::vector<Entry> gems, items;
    for (size_t i = 0; i < rewards.size(); ++i) {
        const Entry entry{rewards[i], chances[i], i};
        // Free wheels treat all gems as one group. On video wheels, a gem entry with a weight is
        // drawn like an item, as the last two of the stage list are by default, and an item with
        // weight 0 doesn't appear at all.
        if (IsGem(entry.reward) && (!isAd || entry.chance == 0))
            gems.push_back(entry);
        else if (!isAd || entry.chance != 0)
            items.push_back(entry);
    }

    std::vector<Entry> shown = gems;
    std::optional<Entry> prize;
    const Bag type = TypeBag(player, isAd);
    static const std::vector<std::string> PRIZE_TYPES{"Coin", "Item"};
    if (Tarvik::Utils::PickFromListFromSeed(type.seed, type.position, typeChances, PRIZE_TYPES) == "Item")
        prize = PickItem(ItemBag(player, isAd), items, chances, canUse);
    // True if the first bag said gems, but also if no item could be used.
    const bool isGem = !prize;
    if (isGem) {
        // The gem amount comes from the shared generator, not from a bag, so only the type is
        // fixed in advance. The list of gems must not be empty here.
        prize = gems[static_cast<size_t>(Random::Shared().Int(0, static_cast<int>(gems.size())))];
    } else {
        // Takes the prize out of the candidates, so the same entry can't fill a second slot.
        std::erase(items, *prize);
        shown.push_back(*prize);
    }
    // With three gems this makes five slots either way: three gems and two items, or three gems,
    // the prize and one item.
    Tarvik::Utils::PickFromList(items, isGem ? 2 : 1, shown);
    KeepFive(shown, *prize);
    GenericUtils::Shuffle(shown);

    Wheel wheel;
    // Searched after the shuffle and by whole entry, since a free stage wheel can show two slots
    // with gem_30.
    wheel.index = static_cast<int>(std::ranges::find(shown, *prize) - shown.begin());
    wheel.isGem = isGem;
    for (const Entry& entry : shown) wheel.shown.push_back(entry.reward);
    return wheel;
}

void UFOWheelRewards::Advance(PlayerData& player, bool isAd, const Wheel& wheel) const {
    const Bag type = TypeBag(player, isAd), item = ItemBag(player, isAd);
    Tarvik::Utils::AdvanceRandom(type.seed, type.position, isAd ? l_reward_AD_chance_type : l_reward_free_chance_type);
    // The item bag moves on only if an item was won; after gems, its next item is still due.
    if (wheel.isGem) return;
    Tarvik::Utils::AdvanceRandom(item.seed, item.position, isAd ? l_reward_AD_chance_real : l_reward_free_chance_real);
}
