#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "game/session/milestones/RewardsData.h"

#include <functional>
#include <optional>
#include <vector>

// Milestones of one classic game: a score that is passed, a building that is reached for the first time. Each
// lights one of five lamps and brings a draw for a video. Five lamps pay a draw for nothing.
//
//   a merge -> OnScoreChange, OnLevelChange -> lamps and draws rise -> OnNewScoreAchievement: a box flies
//
// The counters lie in the session (GC::CG_KeshAchi) and are stored with it; without one they are zero. The
// prizes of the draws are kept beside them.
class KeshGameAchievementController : public Component {
public:
    static inline Ref<KeshGameAchievementController> Instance;
    static inline Event<int> OnNewScoreAchievement{"KeshGameAchievementController.OnNewScoreAchievement"};
    static inline Event<int> OnNewBuildingAchievement{"KeshGameAchievementController.OnNewBuildingAchievement"};
    static inline Event<int> OnAchievementAdCount{"KeshGameAchievementController.OnAchievementAdCount"};
    static inline Event<int> OnAchievementStageCount{"KeshGameAchievementController.OnAchievementStageCount"};
    static inline std::function<void()> OnCloseUI;  // once the draw is closed

    static constexpr int LAMPS = 5;

    std::vector<int> scores;  // that are milestones, ascending; never empty
    int buildlevel = 8;       // the first building that is one
    int reward = 100;         // gems of a claim, and how they grow
    float rewardPow = 1.07f;
    float triRewardRate = 0.2f;  // the chance that a video triples them; else it doubles

    KeshGameAchievementController();
    void Init() { _OnRemoteConfigComplete(); }

    // --- the counters
    static int AchiStageCount();  // lamps that are lit
    static int AchiADCount();     // draws for a video
    static int AchiLevel();       // claims, from 1
    static int FreeClickCount();  // draws for lamps
    static void SetAchiStageCount(int count);
    static void SetAchiADCount(int count);

    // --- whether there is something to draw
    static bool CanDraw();
    static bool CanGetRewardByAds() { return AchiADCount() > 0; }
    static bool NeedShowTutorial() { return FreeClickCount() <= 4 && AchiStageCount() == LAMPS; }

    // --- what comes next, and what was reached last; -1: nothing is left
    static int GetCurScore();
    static int GetCurLevel();
    int GetScoreIndex(int score) const;  // milestones up to there
    int GetBuildingIndex(int level) const { return std::max(level - buildlevel + 1, 0); }
    int GetCurTargetScore() const;
    int GetLastTargetScore() const;
    int GetCurTargetLevel() const;
    int GetLastTargetBuildLv() const;
    int GetHScoreAch() const;
    static int GetHLevelAch();

    int GetDimReward() const;  // gems for a claim now
    int ADPow() const;         // what a video makes of them

    RewardsData& rewardsData();

    static void ShowPageAd();  // a full page, now and then, once the player has closed one of ours

    // --- for developers
    void d_SetScoresEasy();
    void d_SetStageCount(int count) { SetAchiStageCount(count); }
    void d_SetADCount() { SetAchiADCount(AchiADCount() + 10); }

    void OnCreate() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    void _OnScoreChange();
    void _OnLevelChange();
    void _OnGameNew();
    void _OnClickOK();
    void _OnClickAd();
    void _OnRemoteConfigComplete();
    static void AddMilestone();

    std::optional<RewardsData> _rewardsData;
};
