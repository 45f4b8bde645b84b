#include "game/rules/RulesSession.h"

#include "game/rules/GameUtilsBase.h"
#include "game/rules/tuning/GameTuning.h"

#include <algorithm>
#include <vector>

namespace {
std::vector<RulesSession*> l_sessions;  // in order of creation
}

RulesSession* RulesSession::Current() {
    const auto shown = std::find_if(l_sessions.rbegin(), l_sessions.rend(), [](auto* one) { return one->IsShown(); });
    if (shown != l_sessions.rend()) return *shown;
    return l_sessions.empty() ? nullptr : l_sessions.back();
}

RulesSession::RulesSession() { l_sessions.push_back(this); }

RulesSession::~RulesSession() { std::erase(l_sessions, this); }

void RulesSession::AddScore(int& score, int mergedLevel) {
    if (GameUtilsBase::GetTileType(mergedLevel) != TileType::Building) return;
    score += GameTuning::Instance().GetScore(mergedLevel);
}
