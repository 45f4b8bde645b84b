#include "game/screens/stages/KeshStageGameComponent.h"

#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "engine/draw/Screen.h"
#include "engine/motion/Timeline.h"
#include "engine/widgets/Collider.h"
#include "engine/widgets/Layout.h"
#include "engine/widgets/Panel.h"
#include "game/board/BoardFit.h"
#include "game/board/InputController.h"
#include "game/board/TileViewController.h"
#include "game/model/ads/AdsController.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/services/VantorController.h"
#include "game/model/shell/LocalizationController.h"
#include "game/model/shell/ResourceController.h"
#include "game/rules/BoardEvents.h"
#include "game/screens/GameComponent.h"
#include "game/screens/TopBarBaseController.h"
#include "game/screens/TopComponent.h"
#include "game/screens/ads/BannerUpdate.h"
#include "game/screens/ads/BannerViewController.h"
#include "game/screens/economy/shop/ShopComponent.h"
#include "game/screens/root/HintManager.h"
#include "game/screens/root/ThemeDirector.h"
#include "game/screens/root/UIController.h"
#include "game/screens/root/UIController_Global.h"
#include "game/screens/stages/StageAims.h"
#include "game/screens/stages/StageDirector.h"
#include "game/screens/stages/StageInfoDesc.h"
#include "game/session/GameController.h"
#include "game/session/KeshLevelAimsController.h"
#include "game/session/StageTutorialFinger.h"
#include "game/themes/EnvironmentController_Base.h"
#include "game/themes/GlobalBGComponent.h"
#include "game/ui/SimpleTweeners.h"
#include "game/ui/TweenTransform.h"
#include "game/ui/WhenWide.h"

REGISTER_COMPONENT(KeshStageGameComponent);

void KeshStageGameComponent::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(stagePanelUI);
    FIELD(delaySucceedValue);
    FIELD(card);
    FIELD(result);
    FIELD(veil);
    FIELD(container);
    FIELD(cardPlace);
    FIELD(playPlace);
    FIELD(resultPlace);
    FIELD(lbl_title);
    FIELD(lbl_card);
    FIELD(lbl_ribbon);
    FIELD(celebration);
    FIELD(finale);
    FIELD(badge);
    FIELD(preview);
    FIELD(opening);
    FIELD(l_stars);
    FIELD(selfTweener);
    FIELD(giftParent);
    FIELD(btn_startStage);
    FIELD(btn_closeStage);
    FIELD(btn_Back);
    FIELD(btn_NormalReward);
    FIELD(btn_SpecialReward);
    FIELD(isSucceed, {.readOnly = true});
    FIELD(isEnterStage, {.readOnly = true});
    binder.Method("StartStage", this, &KeshStageGameComponent::StartStage);
    binder.Method("Succeed", this, &KeshStageGameComponent::Succeed);
}

// --- lifetime

void KeshStageGameComponent::OnCreate() {
    Instance = this;
    GenericMenuViewComponent::OnCreate();
    btn_startStage->SetCallback([this] { StartStage(); });
    btn_closeStage->SetCallback([this] {
        VantorController::ReportEnterStageClick("2", GetEnterStageSourceType());
        CloseStage();
    });
    btn_Back->SetCallback([this] {
        VantorController::ReportSucceedClick("3");
        CloseStage();
    });
    celebration->OnSkip.Add(this, &KeshStageGameComponent::SkipSucceed);
    btn_NormalReward->SetCallback([this] { TakeNormalGift(); });
    btn_SpecialReward->SetCallback([this] { TakeSpecialGift(); });
    HideTargetUI();
}

void KeshStageGameComponent::addListeners() {
    GenericMenuViewComponent::addListeners();
    Listen(KeshLevelAimsController::OnSucceed, &KeshStageGameComponent::Succeed);
    Listen(KeshLevelAimsController::OnFail, &KeshStageGameComponent::Fail);
    Listen(GameController::OnStageSwipe, &KeshStageGameComponent::OperateOnceAny);
    Listen(BoardEvents::OnMerge, &KeshStageGameComponent::RememberBuilding);
    Listen(InputController::OnAnyInput, &KeshStageGameComponent::OperateOnceAny);
    Listen(UIViews::OnAddedView, &KeshStageGameComponent::OnAddedView);
    Listen(GameComponent::OnRefreshed, &KeshStageGameComponent::ActiveStagePanel);
    Listen(BannerUpdate::OnSpecialCase, &KeshStageGameComponent::UpdateBannerViewIfNeeded);
    Listen(ShopComponent::OnCovering, &KeshStageGameComponent::SetCovered);
    Listen(TopBarBaseController::OnMayOpenShop, &KeshStageGameComponent::HasWon);
    Listen(StageAims::OnAskAreas, &KeshStageGameComponent::AimsAreas);
    Listen(ThemeDirector::OnStageHandedOver, &KeshStageGameComponent::LoadAgain);
    Listen(ThemeDirector::OnStageEntered, &KeshStageGameComponent::ReplayGotoStateAni);
    LocalizationController::OnLocalizationUpdate.Add(this, &KeshStageGameComponent::ShowTitle);
    Layout::OnScreenResized.Add(this, &KeshStageGameComponent::FitAims);
    AdsController::OnVideosChanged.Add(this, &KeshStageGameComponent::ChangeSpecialGiftColor);
}

void KeshStageGameComponent::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    isEnterStage = false;
    if (!isSucceed) return;
    stagePanelUI->ResetLayoutScale(KeshStagePanelUI::RESULT_SCALE);
    ShowCard(true);
    selfTweener->Play("showAims");
}

void KeshStageGameComponent::OnBeginHide() {
    GenericMenuViewComponent::OnBeginHide();
    isSucceed = ShowInfoPanel = false;
}

void KeshStageGameComponent::OnBeginHideStartTweens() {
    GenericMenuViewComponent::OnBeginHideStartTweens();
    if (AreAimsOnCard()) selfTweener->Play("hideAims");
}

void KeshStageGameComponent::OnFinishHide() {
    GenericMenuViewComponent::OnFinishHide();
    if (!isShowing()) opening->HidePlace();
    if (isShowing() || !AreAimsOnCard()) return;
    container->SetActive(false);
    selfTweener->Finish("hideAims", false);  // resets the animation for the next card
}

void KeshStageGameComponent::OnBack() {
    if (isSucceed)
        VantorController::ReportSucceedClick("3");
    else
        VantorController::ReportEnterStageClick("3", GetEnterStageSourceType());
    CloseStage();
}

// --- events of other screens

void KeshStageGameComponent::OnAddedView(UIView view) {
    if (view == UIView::Start) TitleDeActive();
}

void KeshStageGameComponent::SetCovered(bool isCovered) {
    if (isCovered)
        TitleDeActive();
    else
        TitleActive();
}

std::optional<StageAims::Areas> KeshStageGameComponent::AimsAreas() { return stagePanelUI->GetAreas(); }

// A theme change has created a new session.
void KeshStageGameComponent::LoadAgain() { GameController::Instance->LoadLevelData(globalLevelId); }

// --- the card

void KeshStageGameComponent::ShowTitle() {
    std::string title = Texts::Get("STAGE X");
    if (const size_t number = title.find('X'); number != std::string::npos)
        title.replace(number, 1, std::to_string(globalLevelId));
    for (const Ref<Label>& label : {lbl_title, lbl_card}) label->SetText(title);
    constexpr int LAST_STAGE = LevelModeProcess::LevelMaxCount;
    lbl_ribbon->SetText(globalLevelId == LAST_STAGE ? Format::Text(Texts::Get("stage_all"), LAST_STAGE) : title);
}

void KeshStageGameComponent::ShowCard(bool isResult) {
    card->SetActive(!isResult);
    result->SetActive(isResult);
    veil->SetActive(true);
    lbl_title->Object().SetActive(false);                                 // card and result have their own larger title
    container->SetActive(!isResult || !finale->Object().IsActiveSelf());  // the finale has badges in their place
    PlaceAims(isResult ? resultPlace : cardPlace);
    // Reached goals aren't explained; taps on them end the celebration, as everywhere else.
    for (StageInfoDescBtn* goal : stagePanelUI->Object().GetAllInChildren<StageInfoDescBtn>(true))
        goal->Object().Get<Collider>()->SetEnabled(!isResult);
    if (!isResult) return m_keys.Refill({btn_startStage, btn_closeStage}, KeyboardMatrix::Both());
    m_keys.Clear();
    if (!b_isOfferDue) FillResultKeys();
}

// Players who use the keys see at once which present Enter would take.
void KeshStageGameComponent::FillResultKeys() {
    constexpr int FIRST_BUTTON = 0, NONE = -1;
    m_keys.Refill({btn_NormalReward, btn_SpecialReward, btn_Back}, KeyboardMatrix::Both(),
                  KeyboardMenu::IsInUse() ? FIRST_BUTTON : NONE);
}

void KeshStageGameComponent::EnterStage(int levelid, bool followsVictory) {
    GameController* session = GameController::Instance;
    if (!session || !session->CurLevelConfigData) return;
    if (PlayerDataController::Instance->GetCurtHeartsCount() < 1)
        return StageDirector::Instance->Kesh_LevelModeLackHeart({}, {}, {});
    // Not earlier: without a heart, the player's classic game continues.
    if (session->m_state == GameState::Playing && session->IsSingleMode()) session->SaveAndQuitSolo();
    session->SetGameMode(GameMode::Level);
    globalLevelId = levelid;
    b_followsVictory = followsVictory;
    isSucceed = false;
    if (KeshLevelAimsController::Instance) KeshLevelAimsController::Instance->ResetTime();
    if (TileViewController* board = UIController::Instance->tileView) board->DeActive();

    badge->SetSpriteName(ResourceController::GetFlagName(session->LevelMapId()));
    preview->Show(*session->CurLevelConfigData);
    if (session->LevelMapId() != GameController::sceneTheme) GlobalBGComponent::ReadAhead();
    const bool isWon = GameController::Instance->IsFinishLevel(levelid);
    for (const auto& star : l_stars)
        star->SetSpriteName(isWon ? TargetTextureItem::DONE_ICON : TargetTextureItem::NOT_DONE_ICON);
    ShowTitle();
    stagePanelUI->InitPanel(*session->CurLevelConfigData);
    ShowCard(false);
    UIController::Instance->AddViewOnTop(UIView::Kesh_Stage);
    opening->ShowPlace(*preview);
    selfTweener->Finish("leaveCard", false);
    selfTweener->Play("openAnim");
    session->StateTutorialGuide->Reset();
    ShowInfoPanel = true;
}

void KeshStageGameComponent::EnterLevelModeDirectly(int levelid) {
    EnterStage(levelid);
    const double seconds = selfTweener->Get("openAnim")->Duration();
    Sequence().SetTarget(this).AppendInterval(seconds).AppendCallback([this] { StartStage(); });
}

// Starts at once if the stage uses the current theme; otherwise loads its theme first.
void KeshStageGameComponent::StartStage() {
    const GameController* session = GameController::Instance;
    if (!session || !session->CurLevelConfigData || !ShowInfoPanel) return;
    VantorController::ReportEnterStageClick("1", GetEnterStageSourceType());
    ShowInfoPanel = false;
    const auto playAgain = [stage = globalLevelId] { StageDirector::Instance->PlayAfterTutorial(stage); };
    if (UIController_Global::Instance && UIController_Global::Instance->StartTutorialIfNeeded(playAgain)) return;
    const std::string theme = session->LevelMapId();
    if (theme != GameController::sceneTheme) {
        HideTargetUI();
        ThemeDirector::Instance->Theme_ChangeWithLevelMode(theme, true);
        return;
    }
    ReplayGotoStateAni();
    UIController::Instance->Title_Level();
    GrowIntoBoard();
}

// The board on the card becomes the real one.
void KeshStageGameComponent::GrowIntoBoard() {
    TileViewController* board = UIController::Instance->tileView;
    if (!board) return;
    board->ShowKnownStage();
    if (EnvironmentController_Base::Instance) EnvironmentController_Base::Instance->ShowLand();
    opening->Begin(*preview);
    selfTweener->Play("leaveCard");  // all but its window
}

void KeshStageGameComponent::CloseStage() {
    if (isSucceed && b_isGiftDue)
        return PopGift(false, true, /*leadsBack=*/true);  // leaving without a choice grants the normal gift
    OperateOnceAny();
    ShowInfoPanel = false;
    HideTargetUI();
    StageDirector::Instance->LeaveStage();
}

// --- title and goals

void KeshStageGameComponent::PlaceAims(SceneObject* place) {
    m_currentPlace = place;
    container->SetPosition(AimsPosition());
    const float scale = place->Scale().x / container->Parent()->Scale().x;
    container->SetLocalScale(place == resultPlace ? std::max(scale, 1.0f) : scale);
}

// Above the middle of the board. The wider the window, the larger they are, and the further to the left, until they are
// beside the buttons there. Lowered by a banner, they stay small for longer, and a little beside the board's corner, or
// they would cover it.
void KeshStageGameComponent::FitPlayPlace() {
    constexpr float ABOVE_MIDDLE_ASPECT = 1, BESIDE_ASPECT = 1.3f, LARGEST_ASPECT = 1.75f;  // width divided by height
    constexpr float MAX_WIDTH = 560, MAX_SCALE = 1.5f, MIDDLE_X = -28, LEFT_MARGIN = 117, TOP_Y = 119,
                    TITLE_HEIGHT = 22, BESIDE_CORNER = 75;
    constexpr float BUTTONS_HEIGHT = 215;  // above them in tall windows
    const SceneObject& around = *playPlace->Parent();
    Vec2 place{0, BUTTONS_HEIGHT * (1 - around.LocalScale().x)};
    float scale = 1;
    if (WhenWide::IsWide(around)) {
        const auto progress = [](float from, float to) { return (Screen::Aspect() - from) / (to - from); };
        const float smallUntil = HasBanner() ? BESIDE_ASPECT : ABOVE_MIDDLE_ASPECT;
        const float width = std::max(stagePanelUI->Width(), static_cast<float>(lbl_title->Width()));
        scale = std::min(Maths::Lerp(1, MAX_SCALE, progress(smallUntil, LARGEST_ASPECT)), MAX_WIDTH / width);
        const float left = LEFT_MARGIN + width * scale / 2 - Panel::Of(around)->Area().width / 2;
        place = {Maths::Lerp(MIDDLE_X, left, progress(ABOVE_MIDDLE_ASPECT, BESIDE_ASPECT)),
                 TOP_Y - TITLE_HEIGHT * scale};
        if (HasBanner() && WhenWide::IsNearlySquare()) place.x -= BESIDE_CORNER;
    }
    playPlace->SetLocalScale(scale / around.LocalScale().x);
    playPlace->SetLocalPosition(place / around.LocalScale().x);
}

// Aligned to the top above the board and in the result, and centred on the card.
Vec3 KeshStageGameComponent::AimsPosition() const {
    constexpr float TITLE_GAP = 20;  // distance between the title and the first row
    if (m_currentPlace != cardPlace) return m_currentPlace->Position();
    return m_currentPlace->PointToWorld({0, TITLE_GAP + stagePanelUI->Height() / 2, 0});
}

void KeshStageGameComponent::ReplayGotoStateAni() {
    ShowCard(false);
    lbl_title->Object().SetActive(true);
    lbl_title->SetAlpha(0);
    TweenAlpha::Begin(lbl_title->Object(), 0.4f, 1);
    const Vec2 scale = stagePanelUI->LayoutScale();
    stagePanelUI->ChangeLayoutScale(WhenWide::IsWide(*playPlace));
    FitPlayPlace();
    stagePanelUI->GrowFrom(scale, selfTweener->Get("gotoStage")->Duration());
    m_currentPlace = playPlace;
    container->Get<TweenTransform>()->SetStartToCurrentValue();
    selfTweener->Play("gotoStage", true, [this] { isEnterStage = true; });
}

void KeshStageGameComponent::KeepAimsAboveBoard() {
    stagePanelUI->ChangeLayoutScale(WhenWide::IsWide(*playPlace));
    m_currentPlace = playPlace;
    isEnterStage = true;
    container->SetActive(true);
}

void KeshStageGameComponent::HideTargetUI() {
    isEnterStage = false;
    if (!isShowing() || !AreAimsOnCard()) container->SetActive(false);
}

void KeshStageGameComponent::TitleDeActive() { container->SetActive(false); }

void KeshStageGameComponent::TitleActive() {
    const GameController* session = GameController::Instance;
    container->SetActive(isShowing() || (isEnterStage && session && session->IsLevelMode()));
}

void KeshStageGameComponent::ActiveStagePanel(bool isInStage) {
    if (!isInStage && !isShowing()) HideTargetUI();
}

void KeshStageGameComponent::FitAims() {
    if (m_currentPlace == cardPlace) stagePanelUI->ResetLayoutScale();
    if (m_currentPlace == playPlace) stagePanelUI->ChangeLayoutScale(WhenWide::IsWide(*playPlace));
}

bool KeshStageGameComponent::HasBanner() {
    const BannerViewController* banner = BannerViewController::GetInstance();
    return banner && banner->TakesRoom();
}

// In tall windows, a banner moves the goals down, almost onto the board. There is room below it, because other games
// have bars there. Questions also need that room, but they hide the banner.
void KeshStageGameComponent::LowerBoard() const {
    constexpr float ROOM = 50;
    const GameController* session = GameController::Instance;
    const bool isLower = session && session->IsLevelMode() && HasBanner() && !WhenWide::IsWide(*playPlace);
    if (BoardArea::Instance) BoardArea::Instance->f_lowered = isLower ? ROOM : 0;
}

// Keeps them in place when the window changes.
void KeshStageGameComponent::OnLateFrame() {
    LowerBoard();
    const bool rests = container->IsActiveSelf() && !selfTweener->IsPlaying("gotoStage");
    if (!rests || !m_currentPlace) return;
    if (m_currentPlace == playPlace) FitPlayPlace();
    PlaceAims(m_currentPlace);
}

// --- animated finger

void KeshStageGameComponent::OnFrame() {
    GenericMenuViewComponent::OnFrame();
    for (int i = 0; i < 2; ++i) UpdateFinger();  // two updates, so that it appears after half of the usual time
}

void KeshStageGameComponent::UpdateFinger() {
    const GameController* session = GameController::Instance;
    if (!session || !session->IsLevelMode()) return;
    if (!ShowInfoPanel && session->m_state != GameState::Playing) return;
    if (IsPointing() || !session->StateTutorialGuide->UpdateDuration()) return;
    const auto untilThePlayerActs = [] { return true; };
    HintManager::Show(stagePanelUI->DrawGuideFinger(), untilThePlayerActs,
                      ShowInfoPanel ? UIView::Kesh_Stage : UIView::Game);
}

bool KeshStageGameComponent::IsPointing() const { return HintManager::HasHintIn(stagePanelUI->Object()); }

void KeshStageGameComponent::OperateOnceAny() {
    if (!IsPointing()) return;
    HintManager::HideHints();
    GameController::Instance->StateTutorialGuide->Dismiss();
}
