/*
 * Fills the wheel for a stuck board with Shuffle and those of four tools that can be used now,
 * then draws one by weighted chance.
 */
#include "game/session/GC_Continue.h"

#include "game/model/player/GameSettings.h"
#include "game/records/UFOReward.h"
#include "game/rules/random/Picks.h"
#include "game/session/GameController.h"

int GC::GC_Continue::Continue(std::vector<UFOReward>& types, std::vector<float>& chances) {
    constexpr float CHANCE = 0.2f;
    const auto offer = [&](UFOReward type, float chance) {
        types.push_back(type);
        chances.push_back(chance);
    };
    GC_Power& power = m_gc()->gc_power;
    // New players get a tool, to see what it can do.
    offer(UFOReward::Shuffle, GameSettings::Instance().FreeContinue() ? 0 : CHANCE);
    // True skips the question of ownership, because the reward pays; stage bans and the board
    // still count.
    if (power.b_canRemove(true)) offer(UFOReward::Remove, CHANCE);
    if (power.b_canRemove2(true)) offer(UFOReward::Renew, CHANCE);
    if (power.b_canRewind(true)) offer(UFOReward::Rewind, CHANCE);
    if (power.b_canUpgrade(true)) offer(UFOReward::Upgrade, CHANCE);

    const UFOReward drawn = Tarvik::Utils::PickFromList(chances, types);
    // The wheel shows equal shares, even when Shuffle had no chance in the draw.
    std::ranges::fill(chances, CHANCE);
    return static_cast<int>(std::ranges::find(types, drawn) - types.begin());
}
