#pragma once

#include "engine/base/Event.h"
#include "engine/base/Maths.h"
#include "engine/scene/Component.h"
#include "game/rules/LevelConfigData.h"

#include <optional>
#include <vector>

// Judges a stage while it is played: counts what its aims ask for, runs its clock, and tells whether it
// is won or lost. A board ends once, whoever finds out first.
//
// The clock is the only one of a stage: screens show SecondsLeft. It runs from the first swipe on, while the board can
// be seen and played. That is checked in each frame, so nothing has to pause or resume it.
//
// It outlives the themes, and so the sessions. Screens listen and show; they count nothing that matters.
class KeshLevelAimsController : public Component {
public:
    static inline Ref<KeshLevelAimsController> Instance;

    static inline Event<> OnSucceed{"KeshLevelAimsController.OnSucceed"};
    static inline Event<> OnFail{"KeshLevelAimsController.OnFail"};
    static inline Event<> OnScoreReached{"KeshLevelAimsController.OnScoreReached"};
    // A building of that level counted; ice broke under a merge of that level. With the place.
    static inline Event<int, Vec3> OnBuilding{"KeshLevelAimsController.OnBuilding"};
    static inline Event<int, Vec3> OnIceBroken{"KeshLevelAimsController.OnIceBroken"};
    static inline Event<int> OnUndone{"KeshLevelAimsController.OnUndone"};  // a building of that level, again missing
    static inline EventWithResult<bool> OnAskIfBoardIsCovered{"KeshLevelAimsController.OnAskIfBoardIsCovered"};

    // What is reached. An aim that the stage doesn't have is reached from the start.
    struct AchiveTarget {
        bool achiveScore = false, achiveBuilding = false, achiveIce = false;
        bool IsAll() const { return achiveScore && achiveBuilding && achiveIce; }
    };

    float timer = 0;        // seconds played, of a stage with a limit
    int localIceCount = 0;  // frozen cells at the last look

    void SetLevelData(const LevelConfigData& lvData);  // a board begins
    void ResetTime() { timer = 0; }
    void Fail();  // the board is lost, unless it has ended already

    bool isSucceed() const { return !achiveTargetBoolean || achiveTargetBoolean->IsAll(); }  // or there is no board
    bool IsAchiveScore() const { return achiveTargetBoolean && achiveTargetBoolean->achiveScore; }
    bool IsTicking() const;             // the clock runs in this frame
    int SecondsLeft() const;            // rounded up: 0 only when the time is up, or without a limit
    int Missing(int buildLevel) const;  // so many more buildings of that level

    void OnCreate() override { Instance = this; }
    void OnEnable() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void AddShowBuildingTimes(int buildLevel, bool isFreeze, Vec3 worldFrom);
    void Rewind(int buildLvl, bool isFreeze);
    void AchiveScore();

    bool CannotAchive() const;
    size_t FindAim(int buildLevel) const;  // the first one of that level, or beyond the last
    bool HasAllBuildings() const;
    void LookForIce();
    void SucceedIfAll();

    std::optional<AchiveTarget> achiveTargetBoolean;  // none once the board has ended
    std::vector<LevelTarget::BuildingTargetInfo> buildInfos;
    std::vector<int> buildAchiveCount;  // still missing, for each of them; may fall below 0
};
