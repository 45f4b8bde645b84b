#pragma once

#include "game/screens/stages/ScoreAim.h"
#include "game/screens/stages/TargetTextureItem.h"

#include <array>

// What a stage asks for: up to three rows with the time left, the score and the buildings. It shows and
// decides nothing: the time comes from KeshLevelAimsController.
class KeshStagePanelUI : public Component {
public:
    std::vector<Ref<TargetTextureItem>> TargetTextureList;
    float scalingScale = 1;  // of the rows, so that they stay above the roofs

    void InitPanel(const LevelConfigData& levelConfig);
    void ChangeLayoutScale();  // for play
    void ResetLayoutScale();   // for the cards
    float Height() const;      // from the first row's top to the items' bottom
    float ItemScale() const { return buildGrid->LocalScale().x; }
    void ShowSucceedUI();         // everything is reached
    Vec3 GetItemsBottom() const;  // the lowest place that it covers, in the world
    bool FinishAllTarget() const;
    static std::string GetTime(int seconds);  // "01:15"

    // --- the finger of a resting player: at one open aim, or none
    bool ShowLevelGuideFinger();
    void HideGuideFingers();

    void OnEnable() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    // The time left, or the score.
    struct Row {
        Ref<SceneObject> go;
        Ref<SpriteWidget> background, star;
        Ref<Label> label;
        Ref<SceneObject> GuideFinger;
        void Bind(Binder& binder);
        void Reset(bool isShown);
        bool LightStar();  // false: it was lit, or isn't there
    };

    TargetTextureItem& AddItem();
    void AddItems(const LevelConfigData& levelConfig);
    void AddIceItems(const LevelConfigData& levelConfig);
    void Arrange();
    void ApplyScale(float rows, float items);
    void ShowTime();
    void Tick();  // in the last seconds
    void SetFrom(int level, bool wasFrozen, Vec3 from);
    void ScoreTargetChange();
    void LightingScoreStar();
    void RefreshItemsUI(int buildLv, Vec3 worldFrom);
    void RefreshIceItemsUI(int buildLv, Vec3 worldFrom);
    void Rewind(int buildLv);
    void RefreshUI();  // in another language
    std::vector<SceneObject*> OpenAims() const;

    Row m_time, m_score;
    Ref<ScoreAim> scoreAim;                    // what the score's row says
    Ref<SceneObject> buildGrid;                // the items, in a row
    std::string s_texturePrefab;               // template of one
    Ref<UITweenerAnimation> timerCounterAnim;  // "normalCount", "finalCount"
    float cellHeight = 44;

    std::optional<LevelConfigData> localLevelConfig;
    int i_secondsShown = 0;
    Vec3 localFrom;  // where the last merge was
};
