#include "game/screens/root/StuckBoard.h"

#include "engine/base/Clock.h"
#include "game/rules/tuning/DebugOptions.h"
#include "game/session/GameController.h"

bool StuckBoard::IsStuck() {
    const GameController* session = GameController::Instance;
    return session && session->m_state == GameState::Playing && !session->IsMultiplayer() &&
           !session->IsTutorialRunning() && session->gc_tileMap.f_timer <= 0 && !session->b_alwaysRetry &&
           !DebugOptions::IsAlwaysRetrying() && session->gc_tileMap.IsGameOver(session->gc_tileMap.self_tileMap);
}

void StuckBoard::Update(bool isBoardFree) {
    if (!IsStuck()) {
        f_stuckSeconds = 0;
        const GameController* session = GameController::Instance;
        if (session && session->m_state == GameState::Playing) f_offerDelay = 1;
        return;
    }
    f_stuckSeconds = isBoardFree ? f_stuckSeconds + Clock::UnscaledFrameTime() : 0;
    if (f_stuckSeconds < f_offerDelay) return;
    b_isAutomaticOffer = true;
    GameController::Instance->ForceSave();
    GameController::Instance->ChangeState(GameState::AskForContinue);
    GameController::OnAskForContinue();
    b_isAutomaticOffer = false;
}

void StuckBoard::PostponeOffer() { f_offerDelay = 10; }
