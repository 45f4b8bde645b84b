#pragma once

#include <string_view>

// Reports to the publisher: one log line each.
class VantorController {
public:
    static void SetCurtGameScene(std::string_view code);
    static void ReportBeginGame(std::string_view mode, std::string_view action);
    static void ReportAchievementScore(int score, std::string_view scene);
    static void ReportHeartRecover(int number);
    static void ReportStageInfo(int status);
    static void ReportStateTools(std::string_view tool);   // 1 rewind, 2 remove, 3 renew, 4 upgrade
    static void ReportToolsUsage(std::string_view gameMode, std::string_view toolsType, int curStage, int gems);
};
