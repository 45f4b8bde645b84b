#pragma once

#include <string>
#include <string_view>

// Reports to the publisher: kept by the recorder. Codes are the publisher's.
class VantorController {
public:
    static inline std::string CurtRewardAdsScene,
        Interstitial_Scene;  // go along with the next report

    // --- where the player is: 1 classic, 2 match, 3 stages, 4 world map
    static void SetCurtGameScene(std::string_view code);
    static void ReportBeginGame(std::string_view mode, std::string_view action);
    static void ReportOnlineTime(bool isDefaultMode);  // since the scene was set; true: none follows
    static void Report_mode_duration(std::string_view mode, std::string_view subpage, int duration);
    static void ReportEnterHomepage(std::string_view result);

    // --- the game
    static void ReportAchievementScore(int score, std::string_view scene);
    static void ReportHeartRecover(int number);
    static void ReportStageInfo(int status);
    static void ReportStateTools(std::string_view tool);  // 1 rewind, 2 remove, 3 renew, 4 upgrade
    static void ReportToolsUsage(std::string_view gameMode, std::string_view toolsType, int curStage, int gems);

    // --- doors that were seen or pressed
    static void ReportWorldEnterShow(std::string_view scene);
    static void ReportWorldEnterClick(std::string_view source);
    static void ReportWorldMapShow(std::string_view area, std::string_view isCollect);  // a country came
    static void ReportWorldMapClick(std::string_view area);
    static void ReportWorldMapCollectShow(std::string_view showAd);
    static void ReportWorldMapCollectClick(std::string_view clickItem);  // 1 collect, 2 video
    static void ReportDailyDealsShow(std::string_view source);
    static void ReportDailyDealsClick(std::string_view source);
    static void ReportCheckInEnter(std::string_view action);
    static void ReportShopIconShow(std::string_view cause, std::string_view iconType);
    static void ReportShopIconClick(std::string_view cause);
    static void ReportShopIconGuide(std::string_view cause);
    static void ReportStageTopClick(std::string_view click, std::string_view source);
    static void SetCurtBuyHeartSource(std::string_view source);

    // --- themes: an attempt to upgrade one, with the level that it has now
    static void ReprotUpgradeThemeClickResult(const std::string& theme, int level, std::string_view result);
    static void ReprotUpgradeThemeWithKesh(std::string_view theme, int level);

    // --- advertisements
    static void ReportInterstitial(std::string_view scene, std::string_view action, std::string_view adnetwork);
    static void ReportAdsReward(std::string_view action, std::string_view adnetwork = {});
};
