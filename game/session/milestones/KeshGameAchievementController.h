#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "game/session/milestones/RewardsData.h"

#include <functional>
#include <optional>
#include <vector>

// Milestones of a classic game: passing a score, or reaching a building for the first time. Each one lights one of five
// lamps and allows a draw for watching a video. Five lamps give a free draw.
//
//   a merge -> OnScoreChange, OnLevelChange -> lamps and draws are added -> OnNewScoreAchievement: a box flies
//
// The counters belong to the session (GC::CG_KeshAchi) and are saved with it; without a session they are zero. The
// prizes are saved separately.
class KeshGameAchievementController : public Component {
public:
    static inline Ref<KeshGameAchievementController> Instance;
    static inline Event<int> OnNewScoreAchievement{"KeshGameAchievementController.OnNewScoreAchievement"};
    static inline Event<int> OnNewBuildingAchievement{"KeshGameAchievementController.OnNewBuildingAchievement"};
    static inline Event<int> OnAchievementAdCount{"KeshGameAchievementController.OnAchievementAdCount"};
    static inline Event<int> OnAchievementStageCount{"KeshGameAchievementController.OnAchievementStageCount"};
    static inline std::function<void()> OnCloseUI;  // called when the draw is closed

    static constexpr int LAMPS = 5;

    std::vector<int> scores;  // milestones in ascending order; never empty
    int buildlevel = 8;       // lowest building level that is a milestone
    int reward = 100;         // gems per claim, and their growth
    float rewardPow = 1.07f;
    float triRewardRate = 0.2f;  // probability that a video triples them instead of doubling

    KeshGameAchievementController();
    void Init() { _OnRemoteConfigComplete(); }

    // --- counters
    static int AchiStageCount();  // number of lit lamps
    static int AchiADCount();     // number of draws for videos
    static int AchiLevel();       // number of claims, starting at 1
    static int FreeClickCount();  // number of free draws
    static void SetAchiStageCount(int count);
    static void SetAchiADCount(int count);

    // --- whether a draw is available
    static bool CanDraw();
    static bool CanGetRewardByAds() { return AchiADCount() > 0; }
    static bool NeedShowTutorial() { return FreeClickCount() <= 4 && AchiStageCount() == LAMPS; }

    // --- the next milestones and the last ones reached; -1: none
    static int GetCurScore();
    static int GetCurLevel();
    int GetScoreIndex(int score) const;  // number of milestones up to that score
    int GetBuildingIndex(int level) const { return std::max(level - buildlevel + 1, 0); }
    int GetCurTargetScore() const;
    int GetLastTargetScore() const;
    int GetCurTargetLevel() const;
    int GetLastTargetBuildLv() const;
    int GetHScoreAch() const;
    static int GetHLevelAch();

    int GetDimReward() const;  // gems for the next claim
    int ADPow() const;         // factor for watching a video

    RewardsData& rewardsData();

    static void ShowPageAd();  // occasionally shows a full-page ad after a dialog was closed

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
