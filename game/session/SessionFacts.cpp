// Values of the session and the player for reports.
#include "game/model/ads/AdsController.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/ReportFacts.h"
#include "game/session/GameController.h"

namespace {

void AddStage(ReportFacts& facts, GameController& session) {
    facts.i_stage = session.LevelId;
    facts.f_stageSeconds = session.remainDurationInStage;
    // Without a score target the field keeps its default.
    if (session.ScoreTarget()) facts.i_stageScore = session.gc_score.score;
    // Uses Find instead of CurrentRecord, which would report a missing record through Ensure; here
    // the number of plays is simply left out.
    const LevelDataRecord* record = session.levelModeProcess.Find(session.LevelId);
    if (record) facts.i_stagePlays = record->playCount;
}

ReportFacts CollectFacts() {
    const PlayerData& player = PlayerData::Instance();
    ReportFacts facts;
    facts.b_hasVideo = AdsController::CanShowIncentivizedAd();
    facts.b_adsRemoved = player.b_remove_ads;
    // If both flags are set, 5 wins; with neither, the side is 4.
    facts.i_boardSide = player.b_expand_use_5_5 ? 5 : player.b_expand_use_6_6 ? 6 : 4;
    facts.i_themesForTickets = player.ticketBuyThemeTimes;
    // Without a session, the facts of the player are still returned.
    if (GameController* session = GameController::Instance.Get()) {
        facts.b_isStageMode = session->IsLevelMode();
        facts.b_isAtTitle = session->m_state == GameState::Start;
        AddStage(facts, *session);
    }
    return facts;
}

// Registers CollectFacts during static initialisation; the comma operator makes the constant true
// whatever Add returns.
const bool b_isAdded = (ReportFacts::OnAsk.Add(&CollectFacts), true);

}  // namespace
