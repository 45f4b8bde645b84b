#include "game/services/VantorController.h"

#include "engine/base/Log.h"

void VantorController::SetCurtGameScene(std::string_view code) { Log::Info("report: scene {}", code); }

void VantorController::ReportBeginGame(std::string_view mode, std::string_view action) {
    Log::Info("report: game begins, mode {}, action {}", mode, action);
}

void VantorController::ReportAchievementScore(int score, std::string_view scene) {
    Log::Info("report: score {} in scene {}", score, scene);
}

void VantorController::ReportHeartRecover(int number) { Log::Info("report: {} hearts came back", number); }

void VantorController::ReportStageInfo(int status) { Log::Info("report: stage status {}", status); }

void VantorController::ReportStateTools(std::string_view tool) { Log::Info("report: tool {}", tool); }

void VantorController::ReportToolsUsage(std::string_view gameMode, std::string_view toolsType, int curStage,
                                        int gems) {
    Log::Info("report: tool {} in mode {}, stage {}, for {} gems", toolsType, gameMode, curStage, gems);
}
