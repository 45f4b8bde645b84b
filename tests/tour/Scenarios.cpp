#include "tests/tour/Scenarios.h"
#include "tests/tour/MatchSteps.h"

#include "engine/data/Format.h"
#include "engine/data/Preferences.h"
#include "engine/data/Resources.h"
#include "engine/data/Settings.h"
#include "engine/data/Texts.h"
#include "engine/draw/Renderer.h"
#include "engine/platform/Window.h"
#include "game/board/InputController.h"
#include "game/board/TileViewController.h"
#include "game/board/ViewController.h"
#include "game/model/ads/AdMediationController.h"
#include "game/model/economy/IAPController.h"
#include "game/model/economy/PriceController.h"
#include "game/model/player/DraveloData.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/ClientServerController.h"
#include "game/model/services/SocialController.h"
#include "game/model/shell/ResourceController.h"
#include "game/model/shell/TimeController.h"
#include "game/model/themes/ThemeController.h"
#include "game/model/world/CountryBuildDataBuilder.h"
#include "game/model/world/KeshShopBuildingController.h"
#include "game/records/Countries.h"
#include "game/rules/BoardEvents.h"
#include "game/rules/BoardText.h"
#include "game/screens/GameComponent.h"
#include "game/screens/LeaderboardComponent.h"
#include "game/screens/PopupGemComponent.h"
#include "game/screens/StartComponent.h"
#include "game/screens/ads/promotion/CrossPromotionViewController.h"
#include "game/screens/economy/ShopTarget.h"
#include "game/screens/economy/UfoController.h"
#include "game/screens/economy/presents/SignViewComponent.h"
#include "game/screens/economy/wheel/WheelComponent.h"
#include "game/screens/root/HintManager.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/root/UIController.h"
#include "game/screens/share/ShareComponent.h"
#include "game/screens/share/ShareController.h"
#include "game/screens/stages/KeshGiftComponent.h"
#include "game/screens/stages/StageDirector.h"
#include "game/screens/stages/milestones/MilestoneClaim.h"
#include "game/screens/themes/ThemeComponent2.h"
#include "game/screens/world/buildings/GalleryInfoComponent.h"
#include "game/screens/world/map/BuildingDetailDialog.h"
#include "game/screens/world/map/WorldMapBuilding.h"
#include "game/screens/world/map/WorldMapPanel.h"
#include "game/session/GameController.h"
#include "game/ui/GenericMenuViewComponent.h"
#include "game/ui/UIButtonColors.h"
#include "tests/support/Pace.h"

void EnableAllFeatures() {
    Settings::Load({Resources::FindFile("config/settings.json").value_or("")});
    for (const char* address : {"store.address", "comments.address", "publisher.address"})
        Settings::Set(address, "https://there.invalid");
}

void WaitForPictures() {
    constexpr int FRAMES = 60;
    Pace::Frames(FRAMES);
}

namespace {

GameController& Session() { return *GameController::Instance; }
PopupManager& Popups() { return *PopupManager::Instance; }

void Play() {
    UIController::Instance->Title_New();
    Session().gc_score.score = 1234567;  // a high score, to test its width
}
void Finish() { Session().Finish(); }

// Otherwise the explanation of the milestones would follow the end of a hint.
void KnowMilestones() { Preferences::SetInt("told_milestones", 1); }
void PointAtBox() {
    HintManager::HideHints();
    GameComponent::Instance->DeActiveAll();
    GameComponent::Instance->ActiveAdBoxFinger(true);
}

// Opens the result screen. The drawer with other games appears there only after the first few games.
void OpenResult(int completedGames) {
    PlayerData::Instance().i_completedGames = completedGames;
    UIController::Instance->FindScreen(UIView::GameOver)->OnBack();
}
// Removes that of an earlier visit first, which would burst soon.
void ShowBubble() {
    CrossPromotionViewController& drawer = *CrossPromotionViewController::GetInstance();
    drawer.Object().Find("Fit/Sky/Place/Bubble")->SetActive(false);
    drawer.showBubble();
}
void ExplainLevels() {
    Preferences::SetInt("told_levels", 0);
    GameComponent::Instance->Object().Find("Root/Foot/Corners/Levels")->Get<ButtonColorsBase>()->OnClick();
}
void ToggleDrawer() { CrossPromotionViewController::GetInstance()->toggleCPPage(); }
void ShowAllGames() { CrossPromotionViewController::GetInstance()->clickedCategory(CrossPromotionCategoryType::Games); }

void UnlockWorldMap() {
    constexpr int OPEN_FROM = 6;
    for (int stage = Session().GetLastLevelId() + 1; stage <= OPEN_FROM; ++stage) Session().UnlockLevel(stage);
    Session().gc_save.SaveLevelData();  // stages of another country read it again
}

void OpenWorldMap() {
    UnlockWorldMap();
    StartComponent::Instance->btn_Earth->clicked();
}

// Otherwise their explanation opens if the box happens to contain one.
void KnowTickets() { PlayerData::Instance().b_showTicket = PlayerData::Instance().b_buyTicket = true; }

void OfferBuildingWithSmallestText() {
    UIController::Instance->Game_Headstart_Upgrade();
    constexpr int MIN_LEVEL = 6, MAX_LEVEL = 16;
    Label& text =
        *UIController::Instance->FindScreen(UIView::Headstart_Upgrade)->Object().Find("Root/Plate/Text")->Get<Label>();
    std::string smallest;
    float smallestScale = std::numeric_limits<float>::max();
    for (const std::string& country : Country::Codes()) {
        for (int level = MIN_LEVEL; level <= MAX_LEVEL; ++level) {
            const std::string name = ResourceController::GetBuildingName(country, level);
            text.SetText(Format::Text(Texts::Get("headStart_building"), name, level));
            const float scale = text.Layout().Scale();
            if (scale >= smallestScale) continue;
            smallestScale = scale;
            smallest = text.Text();
        }
    }
    text.SetText(smallest);
}

void WaitForWorldMap() {
    constexpr int MAX_FRAMES = 200;
    for (int i = 0; i < MAX_FRAMES && UIController::Instance->currentViewEnum() != UIView::Kesh_WorldMapPanel; ++i)
        Pace::Frames(1);
    constexpr int APPEAR = 30;
    Pace::Frames(APPEAR);  // the buildings appear one after the other
}

void FlyTo(const char* country) { UIController::OnShowCountry(country, false); }

// Shows the highest building of a country, which has the longest name.
void ShowNewBuilding() {
    constexpr int HIGHEST = 16;
    PlayerData::Instance().SetCurrentHighestLevel(HIGHEST, "US");
    GameComponent::Instance->New_Building_Notif();
    BoardEvents::OnMerge(&ViewController::Instance->tileView_self->Object(), HIGHEST, false);
}

// Only buildings below the highest one can be upgraded.
void UpgradeForTheFirstTime() {
    std::string error;
    GC::GC_TileMap& rules = Session().gc_tileMap;
    if (!BoardText::Read("1,2,0,0/0,3,0,0/0,0,0,0/0,0,0,0", rules.self_tileMap, rules.d_self_tileInstances, error))
        return Log::Error("{}", error);
    Session().gc_stack.Init();  // its moves may lie outside this board
    ViewController::Instance->tileView_self->InitFromPlayer();
    Preferences::Delete("seen_tool_upgrade");
    GameComponent::Instance->Upgrade(true, true);
}

// `videoChance` is the probability that a video is offered for a heart.
void LoseStage(int hearts, const char* videoChance) {
    DraveloData::config["health_resultpage_probability"] = videoChance;
    DraveloData::config["health_resultpage_remain"] = hearts > 5 ? "100" : "3";
    PlayerData::Instance().i_heartCount = hearts;
    StageDirector::Instance->Kesh_LevelModeGameOver({}, {});
}

BuildingInfo& OpenBuilding(const char* country, int index) {
    BuildingInfo& building = *PlayerData::Instance().countryBuildingData->GetSingleBuildInfo(country, index);
    building.SetIsBuildLock(false);
    building.SetTweenedBuilding();
    return building;
}

void FillStore(int index, int count) {
    BuildingInfo& building = OpenBuilding("US", index);
    building.genNum = building.storeLimit = count;
    building.lastCollectTime = 1;
}

void FillFirstStore() {
    for (int i = 1; i < CountryBuildDataBuilder::BUILDINGS_PER_COUNTRY; ++i) FillStore(i, 0);
    FillStore(0, 300);
}

// The largest numbers of gems that fit under a building, and of tools that it can hold.
void FillAllStores() {
    constexpr int GEMS = 60000, TOOLS = 10;
    for (int i = 0; i < CountryBuildDataBuilder::BUILDINGS_PER_COUNTRY; ++i) {
        const BuildingInfo& building = *PlayerData::Instance().countryBuildingData->GetSingleBuildInfo("US", i);
        FillStore(i, building.giftType == "Diamond" ? GEMS : TOOLS);
    }
}

void OfferWheelForVideo() {
    AdMediationController::Instance->b_hasVideo = true;
    UIController::Instance->Game_UFOWheel_AD();
    AdMediationController::Instance->b_hasVideo = false;
}

// Shows the wheel stopped at a tool.
void WinTool(UFOReward tool, int held) {
    PlayerData::Instance().SetPropItem(tool, held);
    WheelComponent::Instance->anim->Finish("closeDialog", true);
    WheelComponent::Instance->wheel->anim->Finish("Reward", true);
    WheelComponent::Instance->wheel->l_rewards[0]->anim->Finish("Reward", true);
    UIController::Instance->UFOWheel_Finish(tool, false, false);
    PlayerData::Instance().SetPropItem(tool, 0);
}

void OpenMilestone(UIView view) { dynamic_cast<MilestoneClaim*>(UIController::Instance->FindScreen(view))->d_open(); }

void UnlockAllBuildings() { PlayerData::Instance().SetCurrentHighestLevel(16, "US"); }

// Opens the shop for buildings, some of them available for a video.
void OfferBuildings() {
    UnlockAllBuildings();
    KeshShopBuildingController::Instance->CalCellDatas();
    AdMediationController::Instance->b_hasVideo = true;
    UIController::Instance->Game_BuyBuild();
    Pace::Frames(2);
    AdMediationController::Instance->b_hasVideo = false;
}

void OfferReorder(int owned) {
    PlayerData::Instance().reorderBuilding_count = owned;
    UIController::Instance->AddViewOnTop(UIView::Reorder_Building);
}

// Opens the album's page of a country's landmark and turns it.
void TurnPage(const std::string& theme) {
    constexpr int LANDMARK = 16;
    const std::string own = std::exchange(ThemeController::s_theme, theme);
    GalleryInfoComponent::Instance->Init(LANDMARK);
    GalleryInfoComponent::Instance->ShowInfoText(true);
    ThemeController::s_theme = own;
    UIController::Instance->AddViewOnTop(UIView::Gallery_Info);
}

void OfferFrance() {
    constexpr double THREE_DAYS = 3 * 86400.0;
    PriceController::Instance->d_themeDiscountInfo_coin["FR"] = {
        .ID = "FR", .f_priceOff_pc = 30, .d_to = TimeController::d_currentTime() + THREE_DAYS, .b_isCoin = true};
}

// Shows a leaderboard as the server would send it. The player is in the middle, or below all others if there are many;
// their name and that of the leader have the maximum length.
void ShowScores(int players) {
    constexpr int MAX_ROWS = 50;
    ScoreTable table;
    table.i_players = players;
    for (int i = 0; i < std::min(players, MAX_ROWS + 1); ++i) {
        const bool isOwn = i == std::min(players / 2, MAX_ROWS);
        constexpr std::array NAMES{"[FF0000]Bob", "Анна 안나 แอนนา", "عبد الرحمن 🏠", "מִרְיָם",
                                   "e\u0302\u0301\u0302\u0301 👩‍👩‍👧‍👦 नमस्ते"};
        const char* name = i == 0 || isOwn ? "WWWWWWWWWWWWWWWWWWWWWWWW" : NAMES[static_cast<size_t>(i) % NAMES.size()];
        const ScoreTable::Row row{i < MAX_ROWS ? i + 1 : players, name, 2'147'483'647 / (1 + i * i), isOwn};
        if (i < MAX_ROWS) table.l_rows.push_back(row);
        if (isOwn) table.own = row;
    }
    ClientServerController::Instance->b_dryRun = true;  // skips the request to the server
    UIController::Instance->AddViewOnTop(UIView::Leaderboard);
    Pace::Frames(2);
    ClientServerController::Instance->b_dryRun = false;
    dynamic_cast<LeaderboardComponent*>(UIController::Instance->FindScreen(UIView::Leaderboard))->Fill(table);
}

// Without a window a screenshot isn't possible, so the dialog opens without one.
void SharePostcard() {
    if (!Window::IsOpen())
        return ShareComponent::Instance->ShowPostcard({.i_score = 1234567, .i_level = 16, .b_isRecord = true}, {}, {});
    Session().gc_score.b_newHighscore = true;
    ShareController::ShareScreenshot();
    constexpr int MAX_FRAMES = 300;
    for (int i = 0; i < MAX_FRAMES && UIController::Instance->currentViewEnum() != UIView::Share; ++i) {
        Pace::Frames(1);
        Renderer::DrawFrame();
    }
    Pace::Frames(60);  // until the stamp's animation has ended
}

}  // namespace

const std::vector<Scenario>& Scenarios() {
    static const std::vector<Scenario> scenarios = {
        {"Start", "title", {}},
        {"Start", "bubble", {ShowBubble, WaitForPictures}},
        {"Start",
         "waiting game",
         {Play, [] { Session().SaveAndQuitSolo(); }, [] { StartComponent::Instance->btn_sp->clicked(); }}},
        {"Game", "game", {Play}},
        {"Game", "lesson", {[] { UIController::Instance->Title_Tutorial(); }}},
        {"Game",
         "end of the first lesson",
         {[] { PlayerData::Instance().b_showedTutorial = false; }, [] { UIController::Instance->Title_Tutorial(); },
          [] { Session().Move(MoveDirection::UP); }, [] { Session().Move(MoveDirection::RIGHT); }}},
        {"Game",
         "tool",
         {Play, [] { GameComponent::Instance->Remove(true, true); }, [] { InputController::OnCellSelected(0, 0); }}},
        {"Game", "first upgrade", {Play, UpgradeForTheFirstTime}},
        {"Game", "new building", {Play, ShowNewBuilding}},
        {"Game", "switch for levels", {Play, ExplainLevels}},
        {"Game",
         "extra gems of a country",
         {[] { PlayerData::Instance().RetrieveThemeProperties("US").level = 1; }, Play,
          [] { GameComponent::Instance->PopupRewardInfo(); }}},
        {"Game",
         "doubled gems",
         {[] { PlayerData::Instance().b_doubleGem = true; }, Play, [] { GameComponent::Instance->PopupRewardInfo(); }}},
        {"Game", "box of prizes", {KnowMilestones, Play, PointAtBox}},
        {"GameOver", "game over", {Play, Finish}},
        {"Result", "result", {Play, Finish, [] { OpenResult(0); }}},
        {"Result",
         "new record",
         {Play, [] { Session().gc_score.b_newHighscore = true; }, Finish, [] { OpenResult(0); }}},
        {"Result", "drawer", {Play, Finish, [] { OpenResult(9); }, WaitForPictures}},
        {"Result", "drawer up", {Play, Finish, [] { OpenResult(9); }, WaitForPictures, ToggleDrawer, WaitForPictures}},
        {"Result",
         "other games",
         {Play, Finish, [] { OpenResult(9); }, WaitForPictures, ToggleDrawer, ShowAllGames, WaitForPictures}},
        {"CP_Quit",
         "leaving among games",
         {[] { UIController::Instance->AddViewOnTop(UIView::CP_Quit); }, WaitForPictures}},
        {"Share", "postcard", {Play, Finish, SharePostcard}},
        {"Share", "words to share", {[] { ShareController::ShareText(); }}},
        {"Kesh_WorldMapPanel", "world map", {OpenWorldMap, WaitForWorldMap}},
        {"Kesh_WorldMapPanel", "map of Russia", {OpenWorldMap, WaitForWorldMap, [] { FlyTo("RU"); }}},
        {"Kesh_WorldMapPanel", "map of the UK", {OpenWorldMap, WaitForWorldMap, [] { FlyTo("UK"); }}},
        {"Kesh_WorldMapPanel", "map of France", {OpenWorldMap, WaitForWorldMap, [] { FlyTo("FR"); }}},
        {"Kesh_WorldMapPanel", "map of Hong Kong", {OpenWorldMap, WaitForWorldMap, [] { FlyTo("HK"); }}},
        {"Kesh_WorldMapPanel", "map of China", {OpenWorldMap, WaitForWorldMap, [] { FlyTo("CN"); }}},
        {"Kesh_StageMap",
         "first stages",
         {[] { Preferences::SetInt("StageMapLastIndex", Session().GetLastLevelId()); },  // no new landmark
          [] { StageDirector::Instance->Title_Stage(); }}},
        {"Kesh_StageMap",
         "new landmark",
         {UnlockWorldMap, [] { Preferences::SetInt("StageMapLastIndex", 5); },
          [] { StageDirector::Instance->Title_Stage(); }}},
        {"Kesh_Stage",
         "card of a stage",
         {[] { StageDirector::Instance->Title_Stage(); }, [] { StageDirector::Instance->NextStage(1, 1); }}},
        {"Kesh_Stage",
         "time, score and ice",
         {[] { StageDirector::Instance->Title_Stage(); },
          [] {
              constexpr int STAGE = 85;
              GameController::Instance->debug_unlock1tox(STAGE);
              StageDirector::Instance->NextStage(STAGE, STAGE);
          }}},
        {"Kesh_BuildingUpgrade",
         "landmark",
         {OpenWorldMap, WaitForWorldMap, [] { WorldMapPanel::Instance->d_buildings["US"][0]->Btn_OnClick(); }}},
        {"Kesh_BuildingUpgrade",
         "landmark in Hong Kong, whose name nearly fits into the line",
         {OpenWorldMap, WaitForWorldMap,
          [] {
              OpenBuilding("HK", 0);
              WorldMapPanel::Instance->d_buildings["HK"][0]->Btn_OnClick();
          }}},
        {"Kesh_BuildingUpgrade",
         "help with landmarks",
         {OpenWorldMap, WaitForWorldMap, [] { WorldMapPanel::Instance->d_buildings["US"][0]->Btn_OnClick(); },
          [] { BuildingDetailDialog::Instance->tipBtn[0]->clicked(); }}},
        {"Kesh_WorldMapPanel", "full stores", {FillAllStores, OpenWorldMap, WaitForWorldMap}},
        {"Kesh_WorldMapPanel",
         "yield",
         {FillFirstStore, OpenWorldMap, WaitForWorldMap, [] { WorldMapPanel::Instance->collectBtn->clicked(); }}},
        {"Popup", "other country", {[] { Popups().resetProgressWarning({}, true); }}},
        {"Popup", "larger board", {[] { Popups().resetProgressWarning({}, false); }}},
        {"Popup", "quit", {[] { Popups().NewAskForQuitPopup(); }}},
        {"Popup", "like", {[] { Popups().NewAskForLikePopup(); }}},
        {"Popup_Rating", "rating", {[] { Popups().NewAskForRatingPopup(); }}},
        {"Popup_Comment", "comment", {[] { Popups().NewAskForCommentPopup(); }}},
        {"Popup", "closed door", {[] { Popups().NewComingSoonPopup(); }}},
        {"Popup", "use a tool", {Play, [] { UIController::Instance->ShowUseItem(); }}},
        {"Kesh_Game_Over", "lost stage", {Play, [] { LoseStage(3, "0"); }}},
        {"Kesh_Game_Over", "lost stage, a video for a heart", {Play, [] { LoseStage(8, "1"); }}},
        {"Kesh_Game_Over", "leaving a stage", {[] { StageDirector::Instance->Kesh_LevelModeExit({}, {}); }}},
        {"Kesh_Game_Over", "no hearts", {[] { StageDirector::Instance->Kesh_LevelModeLackHeart({}, {}, {}); }}},
        {"Kesh_Gift",
         "box after a stage",
         {KnowTickets, [] { KeshGiftComponent::Instance->Open(3, 210, false, 1, true); }}},
        {"Kesh_Gift",
         "box after the last stage",
         {KnowTickets, [] { KeshGiftComponent::Instance->Open(210, 210, true, 1, false); }}},
        {"Popup_Gem", "too few gems", {[] { Popups().NewNotEnoughGemPopup(12500); }}},
        {"Popup_Gem", "a video for gems", {[] { Popups().NewNotEnoughGemADPopup(430, {}); }}},
        {"Popup_Gem", "gems received", {[] { Popups().AnnounceGems(500); }}},
        {"Popup_Gem", "too few hearts", {[] { Popups().Kesh_NotEnoughHeartPopup(3); }}},
        {"Kesh_BuyBuilding", "buildings for sale", {Play, OfferBuildings}},
        {"IAP",
         "gems for a building",
         {Play, OfferBuildings, [] { UIController::Instance->AddViewOnTop(UIView::IAP); }}},
        {"Gallery", "whole album", {UnlockAllBuildings, [] { UIController::Instance->AddViewOnTop(UIView::Gallery); }}},
        {"Gallery_Info",
         "highest building",
         {UnlockAllBuildings, [] { UIController::Instance->Game_New_Building(16); }}},
        {"Gallery_Info", "second page of the US", {[] { TurnPage("US"); }}},
        {"Gallery_Info", "second page of Russia", {[] { TurnPage("RU"); }}},
        {"Gallery_Info", "second page of the UK", {[] { TurnPage("UK"); }}},
        {"Gallery_Info", "second page of Hong Kong", {[] { TurnPage("HK"); }}},
        {"Gallery_Info", "second page of France", {[] { TurnPage("FR"); }}},
        {"Gallery_Info", "second page of China", {[] { TurnPage("CN"); }}},
        {"Kesh_NewAchiLastChance",
         "a stuck board",
         {Play, [] { UIController::Instance->AddViewOnTop(UIView::Kesh_NewAchiLastChance); }}},
        {"Reorder_Building", "an owned continue", {Play, [] { OfferReorder(3); }}},
        {"Kesh_Achi_Building", "milestone: a building", {[] { OpenMilestone(UIView::Kesh_Achi_Building); }}},
        {"Kesh_Achi_Score", "milestone: a score", {[] { OpenMilestone(UIView::Kesh_Achi_Score); }}},
        {"Popup_Gem", "too few tickets", {[] { Popups().PopNotEnoughTicket(PlayerData::Instance().i_Ticket + 3); }}},
        {"IAP",
         "lasting goods",
         {[] { UIController::Instance->AddViewOnTop(UIView::IAP); },
          [] { ShopTarget::ScrollTo(ShopTarget::EnumScroll::gems); }}},
        {"IAP",
         "packs to keep",
         {[] { UIController::Instance->AddViewOnTop(UIView::IAP); },
          [] { ShopTarget::ScrollTo(ShopTarget::EnumScroll::lasting); }}},
        {"Popup_Bundle", "free pack", {[] { IAPController::Purchase("special_offer"); }}},
        {"Popup_Bundle", "dear pack", {[] { IAPController::Purchase("continuePack3"); }}},
        {"DailySignIn",
         "a present was taken",
         {[] { UIController::Instance->AddViewOnTop(UIView::DailySignIn); },
          [] {
              dynamic_cast<SignViewComponent*>(UIController::Instance->FindScreen(UIView::DailySignIn))
                  ->NoAdClickReward();
          }}},
        {"Daily_Reward", "box at noon", {[] { UIController::Instance->NewDailyRewardPopup(3000); }}},
        {"UFO_Gem", "saucer's gems", {[] { UIController::Instance->NewUFOGemPopup(300); }}},
        {"Game", "saucer", {KnowMilestones, Play, [] { UfoController::Instance->ShowUFO(); }}},
        {"Wheel", "free wheel", {Play, [] { UIController::Instance->Game_UFOWheel_Free(); }}},
        {"Wheel", "wheel for a video", {Play, OfferWheelForVideo}},
        {"Wheel",
         "a tool from the wheel",
         {Play, [] { UIController::Instance->ShowFreeSpecialWheel(UFOReward::Swap); },
          [] { WinTool(UFOReward::Swap, 0); }}},
        {"Wheel",
         "one tool too many",
         {Play, [] { UIController::Instance->ShowFreeSpecialWheel(UFOReward::Remove); },
          [] { WinTool(UFOReward::Remove, 1000); }}},
        {"Wheel",
         "a tool to keep",
         {Play, [] { UIController::Instance->ShowFreeSpecialWheel(UFOReward::Renew); },
          [] { WinTool(UFOReward::Renew, 0); }}},
        {"Headstart_DC", "double gems", {Play, [] { UIController::Instance->Game_Headstart_DC(); }}},
        {"Headstart_Upgrade", "a building at once", {Play, OfferBuildingWithSmallestText}},
        {"Theme", "first choice", {[] { UIController::Instance->SelectDefaultFreeTheme(); }}},
        {"Theme", "own country", {[] { UIController::Instance->Title_Theme(); }}},
        {"Theme",
         "what levels pay",
         {[] { UIController::Instance->Title_Theme(); },
          [] { ThemeComponent2::Instance->btnset->ShowUpgradeRewardInfo(); }}},
        {"Theme", "country for sale", {OfferFrance, [] { UIController::Instance->Title_Theme("FR"); }}},
        {"Theme", "country to come", {[] { UIController::Instance->Title_Theme("JP"); }}},
        {"Leaderboard", "scores out of reach", {[] { UIController::Instance->AddViewOnTop(UIView::Leaderboard); }}},
        {"Leaderboard", "alone among the best", {[] { ShowScores(1); }}},
        {"Leaderboard", "three players", {[] { ShowScores(3); }}},
        {"Leaderboard", "sixty players", {[] { ShowScores(60); }}},
        {"Leaderboard", "a million players", {[] { ShowScores(1'234'567); }}},
        {"Popup", "joining the best", {[] { SocialController::OnAskToJoin("games.example.org", [](bool) {}); }}},
        {"Kesh_Popup_2", "where the world map opens", {[] { UIController::Instance->Tip2Map(); }}},
    };
    return scenarios;
}

std::vector<Scenario> AllScenarios() {
    std::vector<Scenario> all = Scenarios();
    for (const GenericMenuViewClass& view : UIController::Instance->viewController->l_menuViewClasses) {
        const std::string& name = view.menuView;
        if (std::ranges::any_of(all, [&name](const Scenario& one) { return one.s_view == name; })) continue;
        all.push_back({name, name, {[name] { UIController::Instance->viewController->AddViewOnTop(name); }}});
    }
    return all;
}
