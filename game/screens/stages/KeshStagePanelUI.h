#pragma once

#include "game/screens/stages/ScoreAim.h"
#include "game/screens/stages/StageAims.h"
#include "game/screens/stages/TargetTextureItem.h"

#include <array>

class Hint;

// The goals of a stage: up to three rows with remaining time, score and buildings. Display only: the progress is
// computed by KeshLevelAimsController.
class KeshStagePanelUI : public Component {
public:
    std::vector<Ref<TargetTextureItem>> TargetTextureList;
    float scalingScale = 1;  // scale of the rows, so that they don't cover the roofs

    void InitPanel(const LevelConfigData& levelConfig);
    void ChangeLayoutScale(bool hasRoom);  // during the game
    static constexpr float CARD_SCALE = 0.85f, RESULT_SCALE = 0.62f;
    void ResetLayoutScale(float largestItem = CARD_SCALE);  // on the card; RESULT_SCALE above the town of the result
    float Height() const;                                   // from the top of the first row to the bottom of the items
    float Width() const;                                    // of the widest row
    float ItemScale() const { return buildGrid->LocalScale().x; }
    Vec2 LayoutScale() const { return m_scale; }
    void GrowFrom(Vec2 scale, float seconds);  // back to the current layout
    void ShowSucceedUI();                      // marks all goals as reached
    StageAims::Areas GetAreas() const;
    bool FinishAllTarget() const;
    static std::string GetTime(int seconds);  // "01:15"

    Hint* DrawGuideFinger() const;  // at one of the open goals; null: all are reached

    void OnEnable() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    // A row with the remaining time or the score.
    struct Row {
        Ref<SceneObject> go;
        Ref<SpriteWidget> background, star;
        Ref<Label> label;
        Ref<Hint> GuideFinger;
        void Bind(Binder& binder);
        void Reset(bool isShown);
        void MakeTouchable(bool isFirst) const;
        bool LightStar();  // false: already lit, or there is no star
    };

    TargetTextureItem& AddItem();
    void AddItems(const LevelConfigData& levelConfig);
    void AddIceItems(const LevelConfigData& levelConfig);
    void Arrange();
    float BuildingsWidth() const;
    int CountRows() const;  // of time and score
    void ApplyScale(float rows, float items);
    void ShowTime();
    void PlayCountdown();  // in the last seconds
    void SetFrom(int level, bool wasFrozen, Vec3 from);
    void ScoreTargetChange();
    void LightingScoreStar();
    void RefreshItemsUI(int buildLv, Vec3 worldFrom);
    void RefreshIceItemsUI(int buildLv, Vec3 worldFrom);
    void Rewind(int buildLv);

    Row m_timeRow, m_scoreRow;
    Ref<ScoreAim> scoreAim;                    // text of the score's row
    Ref<SceneObject> buildGrid;                // parent of the items
    std::string s_texturePrefab;               // template of an item
    Ref<UITweenerAnimation> timerCounterAnim;  // "normalCount", "finalCount"
    float cellHeight = 44;
    Vec2 m_scale{1, 1};  // of the rows' width and of the items

    int i_secondsShown = 0;
    Vec3 localFrom;  // position of the last merge
};
