#include "game/rules/RulesSession.h"

#include "game/rules/GameUtilsBase.h"
#include "game/rules/tuning/GameTuning.h"

#include <algorithm>
#include <vector>

namespace {
std::vector<RulesSession*> l_living;  // in order of creation
}

RulesSession* RulesSession::Current() {
    const auto shown = std::find_if(l_living.rbegin(), l_living.rend(), [](auto* one) { return one->IsShown(); });
    if (shown != l_living.rend()) return *shown;
    return l_living.empty() ? nullptr : l_living.back();
}

RulesSession::RulesSession() { l_living.push_back(this); }

RulesSession::~RulesSession() { std::erase(l_living, this); }

void RulesSession::AddScore(int& score, int mergedLevel) {
    if (GameUtilsBase::GetTileType(mergedLevel) != TileType::Building) return;
    score += GameTuning::Instance().GetScore(mergedLevel);
}
