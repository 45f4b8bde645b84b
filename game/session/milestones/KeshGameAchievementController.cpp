/*
 * Turns score and building progress of a running single-mode game into milestones, and works out
 * the next targets and the gems for a claim. A score or level event is compared with the value
 * noted in the session record; a rise past a mark updates the note, raises both counters, informs
 * the listeners and saves the session. Clicks in the dialog advance the claim number. Score marks
 * and gem settings have defaults that the fetched configuration may replace, while the prizes are
 * loaded on first use and renewed with a new game.
 */
#include "game/session/milestones/KeshGameAchievementController.h"

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/net/Http.h"
#include "game/model/ads/AdsController.h"
#include "game/model/player/AppConfigController.h"
#include "game/model/player/DraveloData.h"
#include "game/model/services/FlurryController.h"
#include "game/model/shell/ArrayUtility.h"
#include "game/model/shell/Callback.h"
#include "game/session/GameController.h"

using Tarvik::Utils::Callback;

REGISTER_COMPONENT(KeshGameAchievementController);

namespace {

constexpr int TOP_LEVEL = 15;  // higher buildings aren't milestones

// Points into the session itself, so a write through it changes the session's own record. It is
// null without a session, which is why the counters below ask first.
GC::CG_KeshAchi* Record() { return GameController::Instance ? &GameController::Instance->gc_KeshAchi : nullptr; }

// A true result also means that a session exists, so the score and level handlers use Record()
// after it without another check.
bool IsCounting() {
    const GameController* session = GameController::Instance;
    return session && session->m_state == GameState::Playing && session->IsSingleMode();
}

}  // namespace

void KeshGameAchievementController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(scores);
    FIELD(buildlevel);
    binder.Method("d_SetStageCount", this, &KeshGameAchievementController::d_SetStageCount);
    binder.Method("d_SetScoresEasy", this, &KeshGameAchievementController::d_SetScoresEasy);
    binder.Method("d_SetADCount", this, &KeshGameAchievementController::d_SetADCount);
}

// --- life cycle

KeshGameAchievementController::KeshGameAchievementController()
    : scores{8000,  12000, 15000, 18000, 23000, 25000, 28000, 30000, 35000,
             38000, 40000, 45000, 48000, 50000, 55000, 58000, 60000} {}

void KeshGameAchievementController::OnCreate() {
    Instance = this;
    Listen(GameController::OnScoreChange, &KeshGameAchievementController::_OnScoreChange);
    Listen(GameController::OnLevelChange, &KeshGameAchievementController::_OnLevelChange);
    Listen(GameController::OnGameStart_New, &KeshGameAchievementController::_OnGameNew);
    Listen(GameController::OnAchiOkClick, &KeshGameAchievementController::_OnClickOK);
    Listen(GameController::OnAchiAdClick, &KeshGameAchievementController::_OnClickAd);
    DraveloData::OnFetchFinish.Add(this, &KeshGameAchievementController::_OnRemoteConfigComplete);
}

void KeshGameAchievementController::OnDestroy() {
    // A later instance may already have taken the place and must keep it.
    if (Instance == this) Instance = nullptr;
}

// --- counters

int KeshGameAchievementController::AchiStageCount() { return Record() ? Record()->KeshAchi_AchiStageCount : 0; }
int KeshGameAchievementController::AchiADCount() { return Record() ? Record()->KeshAchi_ADCount : 0; }
int KeshGameAchievementController::AchiLevel() { return Record() ? Record()->KeshAchi_Index : 1; }
int KeshGameAchievementController::FreeClickCount() { return Record() ? Record()->KeshAchi_FreeClickCount : 0; }
int KeshGameAchievementController::GetHLevelAch() { return Record() ? Record()->KeshAchi_lastHLevel : 0; }

void KeshGameAchievementController::SetAchiStageCount(int count) {
    if (!Record()) return;
    // The cap lets CanDraw test for exactly five: a sixth milestone leaves the count at 5.
    Record()->KeshAchi_AchiStageCount = std::min(count, LAMPS);
    Callback(OnAchievementStageCount, AchiStageCount());
}

void KeshGameAchievementController::SetAchiADCount(int count) {
    if (!Record()) return;
    Record()->KeshAchi_ADCount = std::max(count, 0);
    Callback(OnAchievementAdCount, AchiADCount());
}

bool KeshGameAchievementController::CanDraw() {
    return AchiStageCount() == LAMPS || (CanGetRewardByAds() && AdsController::CanShowIncentivizedAd());
}

// --- milestones; several scores passed at the same time count as one

void KeshGameAchievementController::_OnScoreChange() {
    if (!IsCounting()) return;
    const int score = GetCurScore();
    int& last = Record()->KeshAchi_lastHScore;
    // With the default marks, a jump from 7900 to 12500 raises the index from 0 to 2 yet adds one
    // milestone. The score is noted rather than its index, so both sides are measured with the
    // same marks even after the configuration has changed them.
    if (GetScoreIndex(score) <= GetScoreIndex(last)) return;
    // Noted before the events go out, so a handler that raises the score event again finds nothing
    // new.
    last = score;
    AddMilestone();
    Callback(OnNewScoreAchievement, AchiLevel());
    GameController::Instance->ForceSave();
}

void KeshGameAchievementController::_OnLevelChange() {
    if (!IsCounting()) return;
    const int level = GetCurLevel();
    int& last = Record()->KeshAchi_lastHLevel;
    // With buildlevel 8, level 7 has index 0 and level 8 has index 1, so 8 is the first milestone.
    if (GetBuildingIndex(level) <= GetBuildingIndex(last)) return;
    last = level;
    AddMilestone();
    Callback(OnNewBuildingAchievement, level);
    GameController::Instance->ForceSave();
}

void KeshGameAchievementController::AddMilestone() {
    SetAchiADCount(AchiADCount() + 1);
    SetAchiStageCount(AchiStageCount() + 1);
}

void KeshGameAchievementController::_OnGameNew() {
    GC::CG_KeshAchi& record = *Record();
    // What the game starts with counts as already reached, so only progress beyond it brings
    // milestones. Lamps, draws and the claim number are left as they are here.
    record.KeshAchi_lastHLevel = GetCurLevel();
    record.KeshAchi_lastHScore = GetCurScore();
    record.KeshAchi_ShowedADCount = 0;
    OnCloseUI = nullptr;
    _rewardsData.emplace().Refresh();
    _rewardsData->Save();
}

// Fetch the reference again after a new game, because emplace in _OnGameNew replaces the object
// behind it.
RewardsData& KeshGameAchievementController::rewardsData() {
    if (!_rewardsData) _rewardsData = RewardsData::Load();
    return *_rewardsData;
}

// --- targets

int KeshGameAchievementController::GetCurScore() {
    return GameController::Instance ? GameController::Instance->gc_score.score : 0;
}

int KeshGameAchievementController::GetCurLevel() {
    return GameController::Instance ? GameController::Instance->gc_score.i_highestLvl : 0;
}

int KeshGameAchievementController::GetScoreIndex(int score) const {
    return static_cast<int>(std::ranges::count_if(scores, [score](int mark) { return mark <= score; }));
}

int KeshGameAchievementController::GetCurTargetScore() const {
    // The number of marks reached is also the position of the next one: at 12000 two default marks
    // are reached, so scores[2], 15000, comes next.
    const auto index = static_cast<size_t>(GetScoreIndex(GetCurScore()));
    return index >= scores.size() ? -1 : scores[index];
}

int KeshGameAchievementController::GetLastTargetScore() const {
    const auto index = static_cast<size_t>(GetScoreIndex(GetCurScore()));
    // The index is unsigned, so it is raised to 1 before the subtraction. A score of 5000
    // therefore gives the first mark, 8000.
    return index >= scores.size() ? -1 : scores[std::max<size_t>(index, 1) - 1];
}

int KeshGameAchievementController::GetCurTargetLevel() const {
    // With buildlevel 8, level 3 aims at 8 and level 10 at 11.
    return GetCurLevel() > TOP_LEVEL ? -1 : std::max(GetCurLevel() + 1, buildlevel);
}

int KeshGameAchievementController::GetLastTargetBuildLv() const {
    return GetCurLevel() > TOP_LEVEL ? -1 : std::max(GetCurLevel(), buildlevel);
}

int KeshGameAchievementController::GetHScoreAch() const {
    // Goes by the noted score and still answers past the last mark: with the defaults, 12500 gives
    // 12000 and 70000 gives 60000.
    const int index = Record() ? GetScoreIndex(Record()->KeshAchi_lastHScore) : 0;
    return index == 0 ? 0 : scores[static_cast<size_t>(index) - 1];
}

// --- claims

int KeshGameAchievementController::GetDimReward() const {
    // The first milestone has exponent 0 and pays the plain reward. A score of 12500 and building
    // level 8 make 2 + 1 - 1 = 2 steps: 100 * 1.07 * 1.07 = 114.49, cut to 114 gems.
    const int steps = GetScoreIndex(GetCurScore()) + GetBuildingIndex(GetCurLevel()) - 1;
    return static_cast<int>(static_cast<float>(reward) * std::pow(rewardPow, static_cast<float>(steps)));
}

// Drawn anew on each call, so a caller that shows the factor and then pays by it must keep one
// result.
int KeshGameAchievementController::ADPow() const { return Random::Shared().Value() < triRewardRate ? 3 : 2; }

void KeshGameAchievementController::ShowPageAd() {
    AdsController::CheckAndShowInterstitialAd([] {
        const bool hasNetwork = Http::GetReachability() != Reachability::None;
        FlurryController::LogEvent("ads_5s", {{"show", AdsController::CanShowInterstitialAd() ? "ach_page" : "no_ads"},
                                              {"network", hasNetwork ? "has_net" : "no_net"}});
    });
}

void KeshGameAchievementController::_OnClickOK() {
    ShowPageAd();
    if (Record()) ++Record()->KeshAchi_Index;
}

void KeshGameAchievementController::_OnClickAd() {
    if (Record()) ++Record()->KeshAchi_Index;
}

// --- settings

void KeshGameAchievementController::_OnRemoteConfigComplete() {
    std::vector<int> marks;
    ArrayUtility::TransferIntArrayFromString(marks, AppConfigController::AchivementFraction());
    // An empty result keeps the present marks, so the list never becomes empty.
    if (!marks.empty()) scores = std::move(marks);
    // The target methods use a count of marks as a position, which needs ascending order.
    std::ranges::sort(scores);

    if (const std::string text = AppConfigController::AchivementLevel(); !text.empty()) {
        const size_t comma = text.find(',');
        const bool isPair = comma != std::string::npos && text.find(',', comma + 1) == std::string::npos;
        const auto gems = isPair ? Parse::Int(std::string_view(text).substr(0, comma)) : std::nullopt;
        const auto growth = gems ? Parse::Float(std::string_view(text).substr(comma + 1)) : std::nullopt;
        // "120,1.1" gives 120 gems growing by 1.1. Text without exactly one comma changes neither
        // value; an unreadable first number sets the gems to 0 and keeps the growth, an unreadable
        // second one sets the growth to 0.
        if (isPair) reward = gems.value_or(0);
        if (gems) rewardPow = growth.value_or(0);
        if (!growth) Log::Error("wrong achievement_Level:{}", text);
    }
    if (const std::string text = AppConfigController::AchivementRewardVedio(); !text.empty()) {
        const auto rate = Parse::Float(text);
        if (!rate) Log::Error("wrong achievement_rewardvideo_multiple:{}", text);
        // An unreadable rate becomes 0, which leaves ADPow with doubling only.
        triRewardRate = rate.value_or(0);
    }
}

void KeshGameAchievementController::d_SetScoresEasy() {
    scores = {100, 120, 140, 180, 200, 220, 1000, 3000, 4000, 5000};
}
