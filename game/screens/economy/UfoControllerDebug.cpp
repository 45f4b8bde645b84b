// The UFO's buttons on a debug panel.

#include "game/screens/economy/UfoController.h"

#ifdef BUILD_DEVELOPMENT

#include <imgui.h>

void UfoController::ShowUfoDebug(Vec2 size) {
    if (ImGui::Button("UFO", {size.x, size.y})) f_elasped = f_currentInterval;
}

void UfoController::SingleUfoRewardDebug(Vec2 size) {
    static constexpr std::pair<const char*, UFOReward> REWARDS[] = {
        {"500", UFOReward::gem_500},    {"UPGRADE", UFOReward::Upgrade}, {"SWAP", UFOReward::Swap},
        {"RENEW", UFOReward::Renew},    {"REMOVE", UFOReward::Remove},   {"REWIND", UFOReward::Rewind},
        {"SHFFULE", UFOReward::Shuffle}};
    for (const auto& [name, reward] : REWARDS) {
        if (ImGui::Button(name, {size.x, size.y})) ShowSpecialWheel(reward);
    }
}

#endif
