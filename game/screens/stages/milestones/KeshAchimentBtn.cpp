#include "game/screens/stages/milestones/KeshAchimentBtn.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Preferences.h"
#include "engine/data/Texts.h"
#include "engine/draw/ParticleSystem.h"
#include "game/model/player/DraveloData.h"
#include "game/model/player/GameSettings.h"
#include "game/model/services/FlurryController.h"
#include "game/model/services/VantorController.h"
#include "game/model/shell/DebugLog.h"
#include "game/model/shell/ResourceController.h"
#include "game/model/sound/AudioSet.h"
#include "game/model/themes/ThemeController.h"
#include "game/screens/GameComponent.h"
#include "game/screens/root/Flights.h"
#include "game/screens/root/HintManager.h"
#include "game/screens/root/UIController.h"
#include "game/screens/stages/TargetTextureItem.h"
#include "game/screens/world/globe/GeoCamController.h"
#include "game/session/milestones/KeshGameAchievementController.h"

REGISTER_COMPONENT(KeshAchimentBtn);

namespace {

using Milestones = KeshGameAchievementController;

constexpr const char* RULE_SHOWN_KEY = "told_milestones";

std::string StepSet(int step) { return "activeStep" + std::to_string(step); }

void SetText(const Ref<Label>& label, const std::string& text) {
    if (label) label->SetText(text);
}

}  // namespace

void KeshAchimentBtn::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(uiAnim);
    FIELD(btn);
    FIELD(card);
    FIELD(mission1Tip);
    FIELD(mission2Tip);
    FIELD(mission1VXTip);
    FIELD(mission2VXTip);
    FIELD(mission2Building);
    FIELD(trans_Misson1);
    FIELD(trans_Misson2);
    FIELD(trans_steps);
    FIELD(boxAnimator);
    FIELD(boxSprite);
    FIELD(readyVFX);
    FIELD(l_inFront);
    FIELD(go_rule);
}

// --- lifetime

void KeshAchimentBtn::OnCreate() {
    if (!uiAnim || !btn) {
        DebugLog::LogError(uiAnim ? "no btn" : "{0} ,has no :{1}", Object().Name(), "uiAnim");
        Object().SetActive(false);
        return;
    }
    Instance = this;
    btn->SetCallback([this] { Press(); });
    if (card) card->SetCallback([this] { PressCard(); });
    Listen(Milestones::OnNewScoreAchievement, &KeshAchimentBtn::OnNewScore);
    Listen(Milestones::OnNewBuildingAchievement, &KeshAchimentBtn::OnNewBuilding);
    Listen(Milestones::OnAchievementStageCount, &KeshAchimentBtn::OnStageCount);
    Texts::OnLanguageChanged.Add(this, static_cast<void (KeshAchimentBtn::*)()>(&KeshAchimentBtn::Refresh));
}

void KeshAchimentBtn::OnDestroy() { Instance.Forget(this); }

void KeshAchimentBtn::OnEnable() {
    if (!uiAnim || !Milestones::Instance) return;
    Refresh();
    GiveWay(ShouldGiveWay());
    uiAnim->Finish("giveWay", b_isAside);
    if (go_rule) go_rule->SetActive(!Preferences::Int(RULE_SHOWN_KEY, 0));
    f_ruleSeconds = 0;
    SuppressRule(IsRuleInTheWay());
    uiAnim->Finish("hushRule", b_isRuleSuppressed);
    VantorController::ReportAchiNewIconShow(Milestones::AchiStageCount() < Milestones::LAMPS ? "1" : "2");
}

void KeshAchimentBtn::OnFrame() {
    if (ShouldGiveWay() != b_isAside) GiveWay(!b_isAside);
    UpdateRule();
    UpdateBox();
}

// The tutorial and the hint of a tool use the same place.
bool KeshAchimentBtn::ShouldGiveWay() const {
    const GameComponent* game = GameComponent::Instance;
    const auto isOn = [](const Ref<SceneObject>& object) { return object && object->IsActiveSelf(); };
    return (game && game->b_showTutorial) || std::ranges::any_of(l_inFront, isOn);
}

void KeshAchimentBtn::GiveWay(bool isAside) {
    b_isAside = isAside;
    uiAnim->Play("giveWay", isAside, true);
    for (const auto& button : {btn, card}) {
        if (auto* area = button ? button->Object().Get<Collider>() : nullptr) area->SetEnabled(!isAside);
    }
}

// All other hints have priority: they are about what the player does now.
bool KeshAchimentBtn::IsRuleInTheWay() {
    return HintManager::HasHint() || !UIController::Instance || !UIController::Instance->IsBoardFree();
}

// Ends like all tips, or earlier with the first milestone. Time while it can't be read doesn't count.
void KeshAchimentBtn::UpdateRule() {
    constexpr float FADE_SECONDS = 0.15f;
    if (!go_rule || !go_rule->IsActiveSelf()) return;
    const bool isRead = f_ruleSeconds >= HintManager::TIP_SECONDS;
    const bool isHushed = isRead || IsRuleInTheWay();
    if (isHushed != b_isRuleSuppressed) SuppressRule(isHushed);
    if (isRead || (!isHushed && !b_isAside)) f_ruleSeconds += Clock::FrameTime();
    if (f_ruleSeconds > HintManager::TIP_SECONDS + FADE_SECONDS) HideRule();
}

void KeshAchimentBtn::SuppressRule(bool isHushed) {
    b_isRuleSuppressed = isHushed;
    uiAnim->Play("hushRule", isHushed, true);
}

void KeshAchimentBtn::HideRule() {
    Preferences::SetInt(RULE_SHOWN_KEY, 1);
    if (go_rule) go_rule->SetActive(false);
}

// --- the targets

KeshAchimentBtn::Targets KeshAchimentBtn::Next() {
    return {Milestones::Instance->GetCurTargetScore(), Milestones::Instance->GetCurTargetLevel()};
}

KeshAchimentBtn::Targets KeshAchimentBtn::Last() {
    return {Milestones::Instance->GetLastTargetScore(), Milestones::Instance->GetLastTargetBuildLv()};
}

// The last score and the tallest building stay when they have been reached.
void KeshAchimentBtn::ShowTargets(Targets targets) {
    const bool hasAllScores = targets.i_score <= 0, hasAllBuildings = targets.i_level <= 0;
    if (mission1Tip) mission1Tip->SetEnabled(!hasAllScores);
    if (mission2Tip) mission2Tip->SetEnabled(!hasAllBuildings);
    const int score = hasAllScores ? Milestones::Instance->scores.back() : targets.i_score;
    for (const auto& label : {mission1Tip, mission1VXTip}) SetText(label, Format::Number(score, "N0"));
    ShowBuilding(hasAllBuildings ? GameSettings::Instance().i_levels : targets.i_level);
    MarkEnd(b_hasAllScores, hasAllScores, "completedMission1", "newMission1");
    MarkEnd(b_hasAllBuildings, hasAllBuildings, "completedMission2", "newMission2");
}

void KeshAchimentBtn::MarkEnd(bool& isMarked, bool isAtEnd, const char* mark, const char* unmark) {
    if (std::exchange(isMarked, isAtEnd) != isAtEnd) uiAnim->Finish(isAtEnd ? mark : unmark, true);
}

void KeshAchimentBtn::ShowBuilding(int level) {
    constexpr Vec2 SIZE{88, 84};
    constexpr float GROUND_Y = -20;
    if (!mission2Building) return;
    const Sprite* building = ResourceController::Instance->GetBuildingSprite(ThemeController::s_theme, level);
    mission2Building->SetSprite(building);
    if (building) TargetTextureItem::Fit(*mission2Building, *building, SIZE, GROUND_Y);
}

void KeshAchimentBtn::Refresh(bool newStage, bool isAchiBuild) {
    if (!Milestones::Instance) return;
    const int num = Milestones::AchiStageCount();
    SetFinishStageUI(num);
    if (newStage)
        PlayOnFinishStage(num, isAchiBuild, Next());
    else
        ShowTargets(Next());
}

// --- a milestone

void KeshAchimentBtn::FlyLamp(bool isAchiBuild) {
    HideRule();
    const int stage = Milestones::AchiStageCount() - 1;  // the lamp that was added last
    if (!Flights::Instance || stage < 0 || stage >= static_cast<int>(trans_steps.size())) return Refresh();
    const Targets last = Last(), next = Next();
    const auto landed = [this, stage, next, isAchiBuild] {
        b_hasLampLanded = true;
        PlayNewMissionForVFX(stage + 1, next, true, isAchiBuild);
    };
    const auto waited = [=, this](bool flag) { PlayNewMissionForVFX(stage + 1, last, flag, isAchiBuild); };
    const auto done = [=, this](bool flag) { PlayNewMissionForVFX(stage + 1, next, flag, isAchiBuild); };
    Flights::Instance->DoAchiBoxTrail(isAchiBuild ? trans_Misson2 : trans_Misson1,
                                      trans_steps[static_cast<size_t>(stage)], uiAnim,
                                      isAchiBuild ? "completedMission2" : "completedMission1", landed, waited, done);
    if (stage + 1 == Milestones::LAMPS) OpenDialogAuto();
}

void KeshAchimentBtn::PlayNewMissionForVFX(int curstage, Targets targets, bool newStage, bool isAchiBuild) {
    if (newStage)
        PlayOnFinishStage(curstage, isAchiBuild, targets);
    else
        ShowTargets(targets);
}

void KeshAchimentBtn::PlayOnFinishStage(int num, bool isAchiBuild, Targets targets) {
    if (num <= 0) return;
    uiAnim->Play(StepSet(std::min(num, Milestones::LAMPS)), true, [this, num, isAchiBuild, targets] {
        ShowTargets(targets);
        if (!(isAchiBuild ? b_hasAllBuildings : b_hasAllScores))
            uiAnim->Play(isAchiBuild ? "newMission2" : "newMission1");
        if (num < Milestones::LAMPS) return StopCard();
        constexpr double SEEN_SECONDS = 6;
        ShowCard(true);
        CallLater("HideCard", SEEN_SECONDS, [this] { ShowCard(false); });
        if (GameComponent::Instance) GameComponent::Instance->ActiveAdBoxFinger(true);
    });
}

void KeshAchimentBtn::SetFinishStageUI(int num) {
    for (int i = 1; i <= Milestones::LAMPS; ++i) uiAnim->Finish(StepSet(i), num >= i);
}

void KeshAchimentBtn::OnStageCount(int count) {
    if (count == 0) Refresh();
}

void KeshAchimentBtn::OpenDialogAuto() {
    if (DraveloData::getConfig("achAutoShow") == "1") UIController::Instance->ShowNewAchievementDialog();
}

// --- taps

void KeshAchimentBtn::Press() {
    GameComponent* game = GameComponent::Instance;
    if (!game || game->b_showTutorial) return;
    UIController::Instance->ShowNewAchievementDialog();
    game->DeActiveAll();
    FlurryController::LogEvent("sp_ach_show", "settings",
                               std::to_string(Milestones::Instance->rewardsData().settingsType));
    VantorController::ReportAchiNewIconClick(std::to_string(Milestones::AchiStageCount()));
}

void KeshAchimentBtn::PressCard() {
    const GameComponent* game = GameComponent::Instance;
    if (!game || game->b_showTutorial || !Milestones::NeedShowTutorial()) return;
    UIController::Instance->ShowNewAchievementDialog();
}

// --- box, glow, ticket

// Depends on the record: grey if no prize can be drawn, otherwise it glows. It also glows for each new lamp. At first
// it jumps; then it waits quietly, because the player watches the board.
void KeshAchimentBtn::UpdateBox() {
    if (!Milestones::Instance || !boxSprite) return;
    const GameComponent* game = GameComponent::Instance;
    const GeoCamController* globe = GeoCamController::Instance;
    const bool isSeen = game && game->isShowing() && (!globe || globe->isDistantView());
    const bool canDraw = Milestones::CanDraw();
    boxSprite->SetColour(canDraw ? Colour{1, 1, 1, 1} : Colour{0.5f, 0.5f, 0.5f, 1});
    const bool glows = isSeen && (canDraw || b_hasLampLanded);
    if (readyVFX && readyVFX->IsActiveSelf() != glows) readyVFX->SetActive(glows);
    constexpr float HOP_SECONDS = 9.9f;  // four times
    f_glowSeconds = glows ? f_glowSeconds + Clock::FrameTime() : 0;
    LetBoxHop(glows && f_glowSeconds < HOP_SECONDS);
}

void KeshAchimentBtn::LetBoxHop(bool hops) {
    if (!boxAnimator || boxAnimator->IsEnabled() == hops) return;
    if (readyVFX) {
        for (ParticleSystem* sparks : readyVFX->GetAllInChildren<ParticleSystem>(true))
            hops ? sparks->Play() : sparks->Stop();
    }
    boxAnimator->SetEnabled(hops);
    if (hops) return boxAnimator->Play("hop");
    boxAnimator->Object().SetLocalScale({1, 1, 1});
    boxAnimator->Object().SetLocalPosition({0, -62, 0});
    boxAnimator->Object().SetLocalEuler({});
}

void KeshAchimentBtn::StopCard() {
    b_hasLampLanded = false;
    ShowCard(false);
}

void KeshAchimentBtn::ShowCard(bool shows) {
    StopCalls("HideCard");
    if (std::exchange(b_isCardShown, shows) == shows) return;
    uiAnim->Stop(shows ? "resetCard" : "collectedCard");
    uiAnim->Play(shows ? "collectedCard" : "resetCard");
}
