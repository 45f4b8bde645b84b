/*
 * Remembers the session constructed last as the current one and adds the score of merges that make
 * a building.
 */
#include "game/core/rules/RulesSession.h"

#include "game/core/rules/GameUtilsBase.h"
#include "game/data/tuning/GameSettings.h"

namespace {
RulesSession* m_current = nullptr;
}

RulesSession* RulesSession::Current() { return m_current; }

RulesSession::RulesSession() { m_current = this; }

RulesSession::~RulesSession() {
    // An older session may end after a newer one began.
    if (m_current == this) m_current = nullptr;
}

void RulesSession::AddScore(int& score, int mergedLevel) {
    if (GameUtilsBase::GetTileType(mergedLevel) != TileType::Building) return;
    score += GameSettings::Instance().GetScore(mergedLevel);
}
