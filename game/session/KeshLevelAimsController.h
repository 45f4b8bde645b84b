#pragma once

#include "engine/base/Event.h"
#include "engine/base/Maths.h"
#include "engine/scene/Component.h"
#include "game/rules/LevelConfigData.h"

#include <optional>
#include <vector>

// Decides whether a stage is won or lost: counts progress towards its goals and runs its clock. A stage ends only once.
//
// The clock is the only one of a stage: screens show SecondsLeft. It runs from the first swipe on, while the board can
// be seen and played. That is checked in each frame, so nothing has to pause or resume it.
//
// It exists longer than the scenes of countries and their sessions. Screens only display its state.
class KeshLevelAimsController : public Component {
public:
    static inline Ref<KeshLevelAimsController> Instance;

    static inline Event<> OnSucceed{"KeshLevelAimsController.OnSucceed"};
    static inline Event<> OnFail{"KeshLevelAimsController.OnFail"};
    static inline Event<> OnScoreReached{"KeshLevelAimsController.OnScoreReached"};
    // A building of that level was counted; ice was broken by a merge to that level. Both with the position.
    static inline Event<int, Vec3> OnBuilding{"KeshLevelAimsController.OnBuilding"};
    static inline Event<int, Vec3> OnIceBroken{"KeshLevelAimsController.OnIceBroken"};
    static inline Event<int> OnUndone{"KeshLevelAimsController.OnUndone"};  // a building of that level no longer counts
    static inline EventWithResult<bool> OnAskIfBoardIsCovered{"KeshLevelAimsController.OnAskIfBoardIsCovered"};

    // The reached goals. Goals that the stage doesn't have count as reached.
    struct AchiveTarget {
        bool achiveScore = false, achiveBuilding = false, achiveIce = false;
        bool AreAllReached() const { return achiveScore && achiveBuilding && achiveIce; }
    };

    float timer = 0;        // seconds played in a stage with a time limit
    int localIceCount = 0;  // number of frozen cells when last checked

    void SetLevelData(const LevelConfigData& lvData);  // starts a stage
    void ResetTime() { timer = 0; }
    void Fail();  // ends the stage as lost, unless it has already ended

    // Also true without a running stage.
    bool isSucceed() const { return !achiveTargetBoolean || achiveTargetBoolean->AreAllReached(); }
    bool IsAchiveScore() const { return achiveTargetBoolean && achiveTargetBoolean->achiveScore; }
    bool IsTicking() const;             // whether the clock runs in this frame
    int SecondsLeft() const;            // rounded up, so 0 means that the time is up or there is no limit
    int Missing(int buildLevel) const;  // number of buildings of that level still needed
    float Progress() const;             // towards all goals together, 0 to 1; also after the stage has ended

    void OnCreate() override { Instance = this; }
    void OnEnable() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void AddShowBuildingTimes(int buildLevel, bool isFreeze, Vec3 worldFrom);
    void Rewind(int buildLvl, bool isFreeze);
    void AchiveScore();

    bool CannotAchive() const;
    size_t FindAim(int buildLevel) const;  // the first goal of that level, or the number of goals
    bool HasAllBuildings() const;
    static float PartBuilt(int buildLevel);  // by the highest lower building on the board, 0 to 0.5
    void UpdateIceGoal();
    void SucceedIfComplete();

    std::optional<AchiveTarget> achiveTargetBoolean;  // empty when the stage has ended
    std::vector<LevelTarget::BuildingTargetInfo> buildInfos;
    std::vector<int> buildAchiveCount;  // number still needed per goal; may be negative
    int i_iceToBreak = 0;               // at the start; 0 if it isn't a goal
};
