#pragma once

#include "engine/scene/Component.h"
#include "game/model/services/EventRecorder.h"
#include "game/model/services/ReportFacts.h"
#include "game/model/services/VantorConstants.h"

#include <string>
#include <string_view>

// Reports to the publisher, with one function per table (VantorConstants.h). The arguments are the table's values in
// the order of its keys. The publisher defines the codes, which are texts or numbers.
//
//   VantorController::CurtRewardAdsScene = "12";
//   VantorController::ReportAdsReward("1");
//
// Also measures how long the player stays in each part of the game.
class VantorController : public Component {
public:
    using Value = const ReportValue&;

    static inline Ref<VantorController> Instance;

    // --- Labels: set them just before a report that includes them
    static inline std::string NoAdsSource = "3";              // 1 settings, 2 shop, 3 elsewhere
    static inline std::string CurtRewardAdsScene = "6";       // where a video was offered
    static inline std::string_view Interstitial_Scene = "0";  // where an interstitial was requested
    static inline std::string CurtBuyHeartSource = "0";       // 1 game, 2 stage map, 3 stage, 4 game over, 5 no hearts
    static inline std::string CurtTrailEndBuySource = "1";    // 1 end of a trial, 2 theme selection
    static void SetCurtBuyHeartSource(std::string_view scene);

    // Number of game-over screens in the current stage, and of videos watched there.
    static int GameOverWatchAdsTimes() { return i_gameoverWatchAdsTimes; }
    static void SetGameOverWatchAdsTimes() { ++i_gameoverWatchAdsTimes; }
    static void ResetGameOverWatchAdsTimes() { i_gameoverWatchAdsTimes = 0; }
    static void SetGameOverShowTimes() { ++i_gameoverShowTimes; }
    static void ResetGameOverTimes() { i_gameoverShowTimes = 0; }

    // --- Location in the game: 0 title and menus, 1 classic, 2 match, 3 stages, 4 world map
    static void SetCurtGameScene(std::string_view scene);  // starts the timer
    // Reports and ends it; true: the player has returned to the title
    static void ReportOnlineTime(bool isDefaultMode);
    static void TimerBegin();
    static void TimerStop();

    // mode: as above. action: 1 new, 2 continued, 3 entered, 4 repeated, 5 resumed after an interruption
    static void ReportBeginGame(Value mode, Value action) { Report(VantorConstants::BEGIN_MODE, {mode, action}); }
    static void ReportEnterHomepage(Value result) { Report(VantorConstants::ENTER_HOMEPAGE, {result}); }
    static void Report_game_duration(Value duration) { Report(VantorConstants::GAME_DURATION, {duration}); }
    // mode: 1 classic, 2 stages, 3 match
    static void Report_mode_duration(Value mode, Value subpage, Value duration) {
        Report(VantorConstants::MODE_DURATION, {mode, subpage, duration});
    }

    // --- Classic game
    static void ReportAchievementScore(Value score, Value scene);  // scene: 1 game over, 2 given up for a new game
    // toolsType: 1 rewind, 2 remove, 3 rebuild, 4 upgrade.
    static void ReportToolsUsage(std::string_view gameMode, Value toolsType, Value curStage, Value gems);
    // type: 1 a video is available, 2 none
    static void ReportEndPanelType(Value type) { Report(VantorConstants::END_GAME_PANEL, {type, ModeCode()}); }

    // --- Head starts, trials, theme selection
    static void ReportHeadStartReady(bool trial5_5, bool trialTheme, bool trialCoin, bool trialBuilding) {
        Report(VantorConstants::HEADSTART_READY, {trial5_5, trialTheme, trialBuilding, trialCoin});
    }
    // type: 1 larger board, 2 higher building, 3 theme, 4 double gems; 0 closed
    static void ReportHeadstartShow(Value type) { Report(VantorConstants::HEADSTART_SHOW, {type}); }
    static void ReportHeadstartClick(Value type) { Report(VantorConstants::HEADSTART_CLICK, {type}); }
    // trailType: 1 board, 2 theme
    static void ReportTrailEndShow(Value trailType) { Report(VantorConstants::TRAIL_END_SHOW, {trailType}); }
    static void ReportTrailEndClick(Value clicktype, Value clickitem) {
        Report(VantorConstants::TRAIL_END_CLICK, {clicktype, clickitem});
    }
    static void ReportTrailEndIapResult(Value iapItem, Value iapResult) {
        Report(VantorConstants::TRAIL_END_BUY_RESULR, {iapItem, iapResult, CurtTrailEndBuySource});
    }
    static void ReportExpandPanelShow(Value type) { Report(VantorConstants::EXPAND_PANEL_SHOW, {type}); }
    static void ReportExpandPanelClick(Value type) { Report(VantorConstants::EXPAND_PANEL_CLICK, {type}); }

    // --- Themes, by their code ("US")
    static std::string Theme2Num(std::string_view theme);  // 1 to 6
    // Reports an attempt to upgrade a theme, with its level afterwards.
    static void ReprotUpgradeThemeClickResult(const std::string& theme, Value level, Value result);
    static void ReprotUpgradeThemeWithKesh(std::string_view theme, Value level) {
        Report(VantorConstants::EVENT_UPGRADE_THEME_CLICK, {Theme2Num(theme), level});
    }
    static void ReportPreviewTheme(std::string_view theme, Value level) {
        Report(VantorConstants::EVNET_UPGRADE_THEME_SHOW, {Theme2Num(theme), level});
    }
    // result: 1 bought with tickets, 2 not enough tickets, 3 bought with gems, 4 not enough gems
    static void ReportBuyTheme(Value result, std::string_view theme, Value gemCount);

    // --- Stages
    static void ReportStageSelect(Value click, Value status, Value source) {
        Report(VantorConstants::STAGE_SELECT, {click, status, source});
    }
    static void ReportEnterStageClick(Value clickType, Value sourceType) {
        Report(VantorConstants::STAGE_ENTER_CLICK, {clickType, sourceType});
    }
    static void ReportStageInfo(Value status);   // 1 won, 2 left or lost
    static void ReportStateTools(Value itemid);  // only in stage mode
    static void ReportStageReward(Value stage, Value times, Value reward, Value numbers) {
        Report(VantorConstants::STAGE_REWARD, {stage, times, reward, numbers});
    }
    static void ReportStageTicketShow(Value pageshow) { Report(VantorConstants::STAGE_TICKET_SHOW, {pageshow}); }
    static void ReportStageTicketClick(Value click) { Report(VantorConstants::STAGE_TICKET_CLICK, {click}); }
    static void ReportStageGameOverShow(Value pageshow) {
        Report(VantorConstants::STAGE_GAME_OVER_SHOW, {pageshow, i_gameoverShowTimes});
    }
    static void ReportStageGameOverClick(Value clickType) {
        Report(VantorConstants::STAGE_GAME_OVER_CLICK, {clickType, i_gameoverShowTimes});
    }
    // result: 1 bought, 2 not bought. productType: 1 to 3, the packs by size
    static void ReportStageBuyHeart(Value result, Value productType) {
        Report(VantorConstants::STAGE_GAME_BUY_HEART, {result, productType, CurtBuyHeartSource});
    }
    static void ReportStageGameExitShow(Value pageshow) { Report(VantorConstants::STAGE_GAME_EXIT_SHOW, {pageshow}); }
    static void ReportStageGameExitClick(Value clickType) {
        Report(VantorConstants::STAGE_GAME_EXIT_CLICK, {clickType});
    }
    static void ReportStageTopClick(Value clickType, Value sourceType) {
        Report(VantorConstants::STAGE_TOP_CLICK, {clickType, sourceType});
    }
    static void ReportSucceedShow(Value pageshow) {
        Report(VantorConstants::STAGE_SUCCEED_SHOW, {pageshow, VideoCode()});
    }
    static void ReportSucceedClick(Value clickType) { Report(VantorConstants::STAGE_SUCCEED_CLICK, {clickType}); }
    static void ReportLackHeartShow(Value pageshow) {
        Report(VantorConstants::STAGE_LACKHEART_SHOW, {pageshow, VideoCode()});
    }
    static void ReportLackHeartClick(Value clickType) { Report(VantorConstants::STAGE_LACKHEART_CLICK, {clickType}); }
    static void ReportHeartRecover(Value number) { Report(VantorConstants::HEART_RECOVER, {number}); }

    // --- Shop. icontype: 1 for a video, 2 for gems
    static void ReportShopIconGuide(Value cause) { Report(VantorConstants::SHOP_ICON_GUIDE, {cause}); }
    static void ReportShopIconShow(Value cause, Value icontype) {
        Report(VantorConstants::SHOP_ICON_SHOW, {cause, icontype});
    }
    static void ReportShopIconClick(Value cause) { Report(VantorConstants::SHOP_ICON_CLICK, {cause}); }
    static void ReportShopDetail(Value showtype, Value level) {
        Report(VantorConstants::SHOP_DETAIL, {showtype, level});
    }
    // cause: 1 for gems, 2 for a video. status: 1 bought, 2 not bought
    static void ReportShopBuy(Value cause, Value buildingLevel, Value buyTimes, Value gemCount, Value status) {
        Report(VantorConstants::SHOP_BUY, {cause, buildingLevel, buyTimes, gemCount, status});
    }
    // buyResult: 1 pressed, 2 bought, 3 not bought
    static void ReportRemoveAds(Value buyResult) { Report(VantorConstants::SHOP_REMOVE_ADS, {NoAdsSource, buyResult}); }
    // result: 1 bought, 2 not bought. productType: 1 to 4, the packs by size
    static void ReportShopGemBuy(Value result, Value productType) {
        Report(VantorConstants::SHOP_GEM_BUY, {result, productType});
    }
    static void ReportFreeGems() {}  // the publisher doesn't use this table

    // --- Daily deals. source: 1 title, 2 classic, 3 stage, 4 and 5 no tools left in classic or stage. Deals are
    // numbered from 0
    static void ReportDailyDealsShow(Value source) { Report(VantorConstants::DAILYSELECTION_SHOW, {source}); }
    static void ReportDailyDealsClick(Value source) { Report(VantorConstants::DAILYSELECTION_CLICK, {source}); }
    static void ReportShopDailyDealsShow() { Report(VantorConstants::SHOP_DAILYSELECTION_SHOW, {"1"}); }
    static void ReportShopDailyDealsClick(int index) {
        Report(VantorConstants::SHOP_DAILYSELECTION_CLICK, {index + 1});
    }
    static void ReportShopDailyDealsClickResult(int index, Value result) {  // 1 bought, 0 not enough gems
        Report(VantorConstants::SHOP_DAILYSELECTION_CLICKRESULT, {index + 1, result});
    }
    static void ReportStarpackShow(Value isshow) { Report(VantorConstants::STARPACK_SHOW, {isshow}); }
    static void ReportStarpackClick(Value clickitem) { Report(VantorConstants::STARPACK_CLICK, {clickitem}); }
    static void ReportStarpackBuyresult(Value buyresult) { Report(VantorConstants::STARPACK_BUYRESULT, {buyresult}); }

    // --- Advertisements. State: 1 offered, 2 started or requested, 3 ended or shown, 4 pressed
    static std::string AdNetworkToVantorCommon(std::string_view adnetwork);
    static void ReportAdsReward(Value adsState, std::string_view adnetwork = {});
    static void ReportInterstitial(Value scene, Value action, std::string_view adnetwork) {
        Report(VantorConstants::INTERSTITIAL, {scene, action, AdNetworkToVantorCommon(adnetwork)});
    }

    // --- Saucer. action: 1 appears, 2 pressed, 3 opened. panelType: 1 none yet, 2 video wheel, 3 free wheel, 4 offer
    static void ReportUfoShow(Value action, Value panelType) {
        Report(VantorConstants::UFO_SHOW, {action, panelType, ModeCode()});
    }
    // type: 1 free wheel, 2 for a video, 3 at the end of the game, 4 offer. action: 0 shown, 1 turned, 2 video, 3
    // closed
    static void ReportWheelClick(Value type, Value action) {
        Report(VantorConstants::UFO_PANEL, {type, action, ModeCode()});
    }

    // --- World map. Countries: 1 to 6. Entrances: 1 title, 2 classic, 3 stage map
    static void ReportWorldEnterShow(Value scene) { Report(VantorConstants::WORLD_ENTER_SHOW, {scene}); }
    static void ReportWorldEnterClick(Value source) { Report(VantorConstants::WORLD_ENTER_CLICK, {source}); }
    static void ReportWorldMapShow(Value area, Value isCollect) {  // isCollect: 1 something can be collected, 2 nothing
        Report(VantorConstants::WORLDMAP_SHOW, {area, isCollect});
    }
    static void ReportWorldMapClick(Value areaclick) { Report(VantorConstants::WORLDMAP_CLICK, {areaclick}); }
    static void ReportWorldMapCollectShow(Value showad) { Report(VantorConstants::WORLDMAP_COLLECT_SHOW, {showad}); }
    // clickItem: 1 closed, 2 video
    static void ReportWorldMapCollectClick(Value clickItem) {
        Report(VantorConstants::WORLDMAP_COLLECT_CLICK, {clickItem});
    }

    // --- Daily sign-in
    static void ReportCheckInEnter(Value action) { Report(VantorConstants::CHECKIN_ENTER, {action}); }
    static void ReportCheckInShow(Value source, Value day, Value redeem, Value doubleVideo) {
        Report(VantorConstants::CHECKIN_SHOW, {source, day, redeem, doubleVideo});
    }
    static void ReportCheckInClick(Value day, Value clickitem) {
        Report(VantorConstants::CHECKIN_CLICK, {day, clickitem});
    }

    // --- Milestone draws
    static void ReportAchiNewIconShow(Value iconshow) { Report(VantorConstants::ACHIEVEMENT_NEW_ICONSHOW, {iconshow}); }
    static void ReportAchiNewIconClick(Value numbers) {
        Report(VantorConstants::ACHIEVEMENT_NEW_ICONCLICK, {1, numbers});
    }
    static void ReportAchiNewShow(Value numbers, Value status, Value free, Value source) {
        Report(VantorConstants::ACHIEVEMENT_NEW_SHOW, {numbers, status, free, source});
    }
    static void ReportAchiNewRefreshShow(Value refreshshow) {
        Report(VantorConstants::ACHIEVEMENT_NEW_REFRESHSHOW, {refreshshow});
    }
    static void ReportAchiNewRefreshClick(Value click) {
        Report(VantorConstants::ACHIEVEMENT_NEW_REFRESHCLICK, {click});
    }
    static void ReportAchiNewClick(Value click, Value source) {
        Report(VantorConstants::ACHIEVEMENT_NEW_CLICK, {click, source});
    }

    // --- For developers
    static void ReportCardShow(Value cardType, Value gemMult) {
        Report(VantorConstants::ACHIEVEMENT_CARD_SHOW, {cardType, gemMult, VideoCode()});
    }
    static void ReportCardClick(Value gemMult) { Report(VantorConstants::ACHIEVEMENT_CARD_CLICK, {gemMult}); }
    static void ReportActive() { Report(VantorConstants::ACTIVE, {"666", "0", "0"}); }
    static void ReportServiceActive() { Report(VantorConstants::SERVICE_AVTIVE, {}); }

    // --- Device information: nothing else is reported
    static std::string GetCurrentTime();             // Unix seconds, rounded
    static std::string GetNetworkState();            // 4 offline, 1 online
    static std::string GetDeviceID() { return {}; }  // always empty, so that players can't be tracked
    static std::string GetDeviceMCC() { return {}; }

    void OnCreate() override;
    void OnFrame() override;
    void OnPause(bool paused) override;
    void OnQuit() override;

private:
    static void Report(const VantorTable& table, std::initializer_list<ReportValue> values);
    static int VideoCode() { return ReportFacts::OnAsk().b_hasVideo ? 1 : 2; }
    static int ModeCode() { return ReportFacts::OnAsk().b_isStageMode ? 2 : 1; }

    static inline std::string s_curtGameScene = "0";
    static inline bool b_isDuringGame = false;
    static inline double d_sceneSeconds = 0;  // seconds at the current location
    static inline int i_gameoverWatchAdsTimes = 0, i_gameoverShowTimes = 0;
};
