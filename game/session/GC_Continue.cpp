#include "game/session/GC_Continue.h"

#include "game/model/player/GameSettings.h"
#include "game/records/UFOReward.h"
#include "game/rules/random/Picks.h"
#include "game/session/GameController.h"

int GC::GC_Continue::Continue(std::vector<UFOReward>& types, std::vector<float>& chances) {
    constexpr float SHARE = 0.2f;
    const auto offer = [&](UFOReward type, float chance) {
        types.push_back(type);
        chances.push_back(chance);
    };
    GC_Power& power = m_gc()->gc_power;
    // New players get a tool, to see what it can do.
    offer(UFOReward::Shuffle, GameSettings::Instance().FreeContinue() ? 0 : SHARE);
    if (power.b_canRemove(true)) offer(UFOReward::Remove, SHARE);
    if (power.b_canRemove2(true)) offer(UFOReward::Renew, SHARE);
    if (power.b_canRewind(true)) offer(UFOReward::Rewind, SHARE);
    if (power.b_canUpgrade(true)) offer(UFOReward::Upgrade, SHARE);

    const UFOReward drawn = Tarvik::Utils::PickFromList(chances, types);
    std::ranges::fill(chances, SHARE);
    return static_cast<int>(std::ranges::find(types, drawn) - types.begin());
}
