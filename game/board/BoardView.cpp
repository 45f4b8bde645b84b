#include "game/board/BoardView.h"

#include "game/session/GameController.h"

void BoardView::OnEnable() { m_session = GameController::Instance.Get(); }

// Where boards are shown alone, the game may come later.
GameController* BoardView::Session() const { return m_session ? m_session.Get() : GameController::Instance.Get(); }
