/*
 * Translates players, seats and ranks of a match into ownership, colours and bonus texts; seats
 * and ranks start at 1.
 */
#include "game/model/player/GameSettings.h"
#include "game/model/player/GameUtils.h"
#include "game/rules/RulesSession.h"

bool GameUtils::BombBelongsTo(int bombID, const std::string& playerID) {
    const RulesSession* session = RulesSession::Current();
    const int seat = session ? session->SeatOf(playerID) : 0;
    // Seat 0 stands for no running session, so no bomb belongs to the player then.
    return seat > 0 && BombBelongsTo(bombID, seat);
}

Colour GameUtils::PlayerIndexToColor(int seat) {
    return GameSettings::Instance().l_playerColors.at(static_cast<size_t>(seat - 1));
}

std::string GameUtils::BonusText(int rank, EliminationBonus bonus) {
    static constexpr const char* TEXTS[4][4] = {
        {"+ 20%", "+ 10%", "+ 5%", "+ 0%"},
        {"+ 0%", "- 5%", "- 10%", "- 20%"},
        {"+ 10%", "+ 5%", "- 5%", "- 10%"},
        {"Block 0s", "Block 2s", "Block 3s", "Block 5s"},
    };
    if (bonus == EliminationBonus::E) return "x2";
    // Checked after E, which ignores the rank. The limits keep both indices inside the table: B at
    // rank 3 reads TEXTS[1][2], "- 10%".
    if (bonus > EliminationBonus::E || rank < 1 || rank > 4) return {};
    return TEXTS[static_cast<int>(bonus)][rank - 1];
}
