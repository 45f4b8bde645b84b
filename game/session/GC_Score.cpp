#include "game/session/GC_Score.h"

#include "game/model/player/GameSettings.h"
#include "game/model/player/GameUtils.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/player/Purse.h"
#include "game/model/shell/Callback.h"
#include "game/session/GameController.h"

namespace GC {

void GC_Score::Init() {
    score = 0;
    i_highestLvl = 0;
    b_newHighscore = false;
}

void GC_Score::Add(int& counter, int mergedLevel) {
    if (GameUtils::GetTileType(mergedLevel) != TileType::Building || d_disable) return;
    if (!m_gc()->IsMultiplayer()) AddPoints(counter, mergedLevel);
    if (&counter != &score) return;

    AddGems(mergedLevel);
    const int before = i_highestLvl;
    i_highestLvl = std::max(before, mergedLevel);
    if (mergedLevel != before) Tarvik::Utils::Callback(GameController::OnLevelChange);
}

void GC_Score::AddPoints(int& counter, int mergedLevel) {
    counter += GameSettings::Instance().GetScore(mergedLevel);
    Tarvik::Utils::Callback(GameController::OnScoreChange);
    PlayerData& data = PlayerData::Instance();
    if (data.I_hScore() >= counter) return;
    b_newHighscore = true;
    data.RaiseHighScore(counter);
}

void GC_Score::AddGems(int mergedLevel) {
    const GameSettings& settings = GameSettings::Instance();
    int gems = settings.GetCoins(mergedLevel);
    // Up to the top level, GetCoins includes the country's bonus.
    if (mergedLevel > settings.i_levels) gems += m_gc()->GemAdditional();
    const PlayerDataController* controller = PlayerDataController::Instance;
    const bool isDouble = controller && controller->IsDoubleCoin();
    Purse::Give({.i_gems = isDouble ? 2 * gems : gems}, Purse::Saving::ByCaller);
}

int GC_Score::ScoreOf(std::string_view uID) const { return uID.empty() || uID == m_gc()->SelfID() ? score : 0; }

}  // namespace GC
