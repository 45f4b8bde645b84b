#include "game/board/BoardView.h"

#include "game/session/GameController.h"

void BoardView::OnEnable() { m_session = GameController::Instance.Get(); }

// Galleries show boards without a game, which may be created later.
GameController* BoardView::Session() const { return m_session ? m_session.Get() : GameController::Instance.Get(); }
