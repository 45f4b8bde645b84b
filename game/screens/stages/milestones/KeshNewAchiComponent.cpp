#include "game/screens/stages/milestones/KeshNewAchiComponent.h"

#include "engine/data/Binder.h"
#include "engine/data/Texts.h"
#include "game/board/InputController.h"
#include "game/model/ads/AdsController.h"
#include "game/model/services/FlurryController.h"
#include "game/model/services/VantorController.h"
#include "game/model/shell/DebugLog.h"
#include "game/model/shell/Utils.h"
#include "game/screens/GameComponent.h"
#include "game/screens/root/UIController.h"
#include "game/screens/stages/milestones/KeshAchimentBtn.h"
#include "game/screens/stages/milestones/KeshNewAchiLastChance.h"
#include "game/session/GameController.h"
#include "game/session/milestones/KeshGameAchievementController.h"
#include "game/ui/NeedsVideos.h"

REGISTER_COMPONENT(KeshNewAchiComponent);

namespace {

using Milestones = KeshGameAchievementController;

bool IsLastChance() { return KeshNewAchiLastChance::ENTER_WITH_LASTCHANCE; }

constexpr Colour WHITE{1, 1, 1, 1}, OFF_TEXT{0.4f, 0.45f, 0.56f, 1};

void SetSprite(const Ref<SpriteWidget>& picture, const char* name) {
    if (picture) picture->SetSpriteName(name);
}

}  // namespace

void KeshNewAchiComponent::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(uiAnim);
    FIELD(btn_drawFree);
    FIELD(btn_drawAD);
    FIELD(btn_openRefresh);
    FIELD(btn_adRefresh);
    FIELD(btn_closeRefresh);
    FIELD(btn_close);
    FIELD(sp_drawFreeBg);
    FIELD(sp_adBg);
    FIELD(sp_adRefresh);
    FIELD(lbl_adCount);
    FIELD(wi_refreshDialog);
    FIELD(uiItems);
    FIELD(sps_stage);
    FIELD(sp_card);
    FIELD(ps_openboxVFX);
    FIELD(PlayingDraw, {.readOnly = true});
    FIELD(Refreshing, {.readOnly = true});
}

// --- lifetime

void KeshNewAchiComponent::OnCreate() {
    Instance = this;
    GenericMenuViewComponent::OnCreate();
    if (!uiAnim) {
        DebugLog::LogError("uiAnim is null");
        SetEnabled(false);
        Object().SetActive(false);
        return;
    }
    btn_drawFree->SetCallback([this] { Btn_DrawFree(); });
    btn_drawAD->SetCallback([this] { Btn_DrawAD(); });
    btn_openRefresh->SetCallback([this] { OpenRefreshDialog(); });
    btn_adRefresh->SetCallback([this] { Btn_ADRefresh(); });
    btn_closeRefresh->SetCallback([this] { Btn_CloseRefreshDialog(); });
    btn_close->SetCallback([this] { Btn_Close(); });
}

void KeshNewAchiComponent::addListeners() {
    GenericMenuViewComponent::addListeners();
    Milestones::OnAchievementAdCount.Add(this, &KeshNewAchiComponent::OnCount);
    Milestones::OnAchievementStageCount.Add(this, &KeshNewAchiComponent::OnCount);
    Texts::OnLanguageChanged.Add(this, &KeshNewAchiComponent::Refresh);
    AdMediationController::OnIncentivizedAdLoaded.Add(this, &KeshNewAchiComponent::RefreshBtns);
    Listen(GameController::OnMilestoneDraw, &KeshNewAchiComponent::OpenForLastChance);
    Listen(KeshNewAchiLastChance::OnDeclined, &KeshNewAchiComponent::DeclineLastChance);
}

void KeshNewAchiComponent::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    thisTimeUsedADCount = thisTimeUsedFreeCount = 0;
    b_isAskingForVideo = false;
    if (!PlayingDraw) l_closedWindows = Milestones::Instance->rewardsData().gets;
    wi_refreshDialog->Object().SetActive(false);
    m_keys.Refill({btn_drawFree, btn_drawAD, btn_openRefresh, btn_close}, KeyboardMatrix::Vertical());
    if (!IsLastChance()) ReportOpened();  // otherwise its offer has done so
    UpdateDrawButtons(true);
    Refresh();
    for (const auto& item : uiItems) item->Darken();
    if (!GameController::Instance->gc_KeshAchi.NewLevelFirstOpenDraw && !Refreshing) {
        Refreshing = true;
        StartRoutine(RefreshAchiRewardItemWidthDuration(), "RefreshAchiRewardItemWidthDuration");
    }
}

void KeshNewAchiComponent::OnFinishShow() {
    GenericMenuViewComponent::OnFinishShow();
    if (!Refreshing) Refresh();
}

void KeshNewAchiComponent::OnBeginHide() {
    GenericMenuViewComponent::OnBeginHide();
    if (InputController::Instance) InputController::Instance->OpenTimer();
    ReportClosed();
    KeshNewAchiLastChance::ENTER_WITH_LASTCHANCE = false;
}

// No move is possible.
void KeshNewAchiComponent::OpenForLastChance() {
    KeshNewAchiLastChance::ENTER_WITH_LASTCHANCE = true;
    thisTimeUsedADCount = thisTimeUsedFreeCount = 0;
    ReportOpened();
    UIController::Instance->AddViewOnTop(UIView::Kesh_NewAchiLastChance);
}

void KeshNewAchiComponent::DeclineLastChance() {
    ReportClosed();
    Leave();
}

// --- display

bool KeshNewAchiComponent::AllowPlay() const {
    const GameController* session = GameController::Instance;
    return !PlayingDraw && !Refreshing && !readyRefresh && session && session->gc_KeshAchi.NewLevelFirstOpenDraw;
}

void KeshNewAchiComponent::Refresh() {
    if (!isShowing()) return;
    const RewardsData& prizes = Milestones::Instance->rewardsData();
    l_closedWindows.resize(prizes.rewards.size());
    for (size_t i = 0; i < uiItems.size(); ++i) uiItems[i]->Refresh(prizes.rewards[i], l_closedWindows[i]);
    RefreshBtns();
    if (Milestones::NeedShowTutorial())
        uiAnim->Play("tutorialClickFreeDraw");
    else
        uiAnim->Finish("tutorialClickFreeDraw", false);
}

void KeshNewAchiComponent::RefreshBtns() {
    const int lamps = Milestones::AchiStageCount();
    for (size_t i = 0; i < sps_stage.size(); ++i)
        SetSprite(sps_stage[i],
                  static_cast<int>(i) < lamps ? "icon_ingameArcPross_on_color_1" : "icon_ingameArcPross_off_color_2");
    SetSprite(sp_card,
              lamps == Milestones::LAMPS ? "icon_ingameArcPross_finish_on" : "icon_ingameArcPross_finish_off_color_2");
    lbl_adCount->SetText(Tarvik::Utils::WithNumber(Texts::Get("achievement_new_chance"), Milestones::AchiADCount()));
}

void KeshNewAchiComponent::OnFrame() {
    GenericMenuViewComponent::OnFrame();
    if (isShowing()) UpdateDrawButtons(false);
}

void KeshNewAchiComponent::UpdateDrawButtons(bool atOnce) {
    const auto show = [atOnce](const Ref<SpriteWidget>& plate, bool& shown, bool can) {
        if (shown == can && !atOnce) return;
        shown = can;
        SetSprite(plate, can ? "btn_ingameArc_draw_on" : "btn_ingameArc_draw_off");
        for (Widget* part : plate->Object().GetAllInChildren<Widget>(true)) {
            if (part != plate.Get()) part->SetAlpha(can ? 1 : 0.55f);
        }
        if (auto* text = plate->Object().GetInChildren<Label>(true)) text->SetColour(can ? WHITE : OFF_TEXT);
    };
    const bool hasLamps = Milestones::AchiStageCount() == Milestones::LAMPS,
               hasChance = Milestones::CanGetRewardByAds();
    btn_drawFree->SetPressable(hasLamps);
    btn_drawAD->Object().Get<NeedsVideos>()->SetAllowed(hasChance);
    show(sp_drawFreeBg, b_canDrawFree, hasLamps);
    show(sp_adBg, b_canDrawForVideo, hasChance && AdsController::CanShowIncentivizedAd());
}

// --- buttons

void KeshNewAchiComponent::Btn_DrawFree() {
    if (!AllowPlay()) return;
    if (Milestones::AchiStageCount() == Milestones::LAMPS) {
        ++thisTimeUsedFreeCount;
        Draw([] {
            ++GameController::Instance->gc_KeshAchi.KeshAchi_FreeClickCount;
            Milestones::SetAchiStageCount(0);
        });
        VantorController::ReportAchiNewClick("2", Source());
        ReportShow();
    }
    if (GameComponent::Instance) GameComponent::Instance->DeActiveAll();
    if (KeshAchimentBtn::Instance) KeshAchimentBtn::Instance->StopCard();
}

// Only one request at a time: a second press would start a second video.
void KeshNewAchiComponent::AskForVideo(std::function<void()> reward) {
    if (b_isAskingForVideo) return;
    b_isAskingForVideo = true;
    const auto watched = [this, reward = std::move(reward)] {
        b_isAskingForVideo = false;
        FlurryController::Report_Click_Ads_success();
        reward();
    };
    AdsController::ShowIncentivizedAd(watched, [this] { b_isAskingForVideo = false; });
    FlurryController::Report_Click_Ads();
}

void KeshNewAchiComponent::Btn_DrawAD() {
    if (!AllowPlay() || !AdsController::CanShowIncentivizedAd() || !Milestones::CanGetRewardByAds()) return;
    if (IsLastChance()) {
        FlurryController::LogEvent("sp_ach_last_chance", "clicked_ads",
                                   Milestones::Instance->rewardsData().settingsType);
    }
    AskForVideo([this] {
        if (Milestones::CanGetRewardByAds()) {
            ++thisTimeUsedADCount;
            Draw([] { Milestones::SetAchiADCount(Milestones::AchiADCount() - 1); });
        }
        VantorController::ReportAchiNewClick("1", Source());
        ReportShow();
    });
}

void KeshNewAchiComponent::Btn_Close() {
    if (!AllowPlay()) return;
    Leave();
    Milestones::ShowPageAd();
}

void KeshNewAchiComponent::Leave() {
    UIController::Instance->RemoveAllViews(UIView::Kesh_NewAchiDialog);
    if (const auto next = std::exchange(Milestones::OnCloseUI, nullptr)) next();
}

void KeshNewAchiComponent::OnBack() {
    if (wi_refreshDialog->Object().IsActiveSelf())
        Btn_CloseRefreshDialog();
    else
        Btn_Close();
}

// --- new prizes for a video

void KeshNewAchiComponent::OpenRefreshDialog() {
    if (!AllowPlay()) return;
    const bool hasVideo = AdsController::CanShowIncentivizedAd();
    SetSprite(sp_adRefresh, hasVideo ? "btn_0" : "btn_gen_3_disable");
    VantorController::ReportAchiNewRefreshShow(hasVideo ? "1" : "2");
    wi_refreshDialog->Object().SetActive(true);
    m_keys.Refill({btn_adRefresh, btn_closeRefresh}, KeyboardMatrix::Horizontal());
    uiAnim->Play("openRefreshDialog");
}

void KeshNewAchiComponent::Btn_CloseRefreshDialog() {
    VantorController::ReportAchiNewRefreshClick("1");
    CloseRefreshDialog();
}

void KeshNewAchiComponent::CloseRefreshDialog() {
    m_keys.Refill({btn_drawFree, btn_drawAD, btn_openRefresh, btn_close}, KeyboardMatrix::Vertical());
    uiAnim->Play("closeRefreshDialog", true, [this] { wi_refreshDialog->Object().SetActive(false); });
}

void KeshNewAchiComponent::Btn_ADRefresh() {
    if (!AllowPlay() || !AdsController::CanShowIncentivizedAd()) return;
    VantorController::ReportAchiNewRefreshClick("2");
    FlurryController::LogEvent("sp_ach_clicked_refresh");
    AskForVideo([this] {
        Refreshing = true;
        ++GameController::Instance->gc_KeshAchi.KeshAchi_ShowedADCount;
        StartRoutine(ForceRefreshAllItem(), "ForceRefreshAllItem");
        CloseRefreshDialog();
    });
}
