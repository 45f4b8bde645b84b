#pragma once

#include "engine/base/Event.h"
#include "engine/widgets/ScrollView.h"
#include "game/screens/stages/map/KeshStageMapCongratulation.h"
#include "game/screens/stages/map/UIStageItem.h"
#include "game/ui/GenericMenuViewComponent.h"
#include "game/ui/TweenPosition.h"
#include "game/ui/TweenTransform.h"
#include "game/ui/UIView.h"

#include <functional>
#include <string>
#include <vector>

// The map of stages: a long road. It is created when it is first opened, from copies of one path point, one piece of
// scenery and one stage, which choose their look by their position (RoadPictures.h). Only the visible part is active.
//
//   StageDirector::Instance->Title_Stage();    // opens it at the next stage
//
// The preferences store which won stages were already shown. After a new win the road is extended: stones appear one by
// one, then the new stage. If the stage unlocks a building of the world map, a congratulation is shown first.
//
// Sources: KeshStageMapComponent.cpp (opening and leaving), ...Road (its objects), ...Way (progress, and the animated
// extension of the road).
class KeshStageMapComponent : public GenericMenuViewComponent {
public:
    static inline Ref<KeshStageMapComponent> Instance;
    // A new building is presented: its country, index there, and record.
    static inline Event<const std::string&, int, BuildingInfo*> onInitGlobalUI{"KeshStageMapComponent.onInitGlobalUI"};

    bool b_followsVictory = false;  // opened by "next stage": that card opens as soon as the road reaches it
    bool showingCongratulation = false;
    int lastSelectIndex = -1;  // the stage scrolled to, or the one whose card was opened last

    void UpdateUI();
    void UpdateItems();
    void NextStage();  // opens its card, unless another screen was opened meanwhile
    void CloseCongratulation(bool animated);

    static int GetCurIndex();
    static int LastCurIndex();
    static int GetStageCount();
    // Number of path points up to that stage: two per stage, and two more at each bend.
    static constexpr int ItemIndex2LineCount(int stage) { return 2 * ((stage - 1) / 3 + stage - 1) + 1; }

    const std::vector<Ref<UIStageItem>>& Items() const { return items; }
    const std::vector<SceneObject*>& Points() const { return trs_line; }

    void addListeners() override;
    void OnBeginShow() override;
    void OnFinishShow() override;
    void OnBeginHide() override;
    void OnBack() override;
    void OnEnter() override;
    bool WaitsForChoice() const override { return false; }
    void OnCreate() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnPause(bool paused) override;
    void OnQuit() override { ReportModeDuration(); }
    void Bind(Binder& binder) override;

private:
    void OpenStage(int stage);
    void UpdateEarthLock();
    void FillKeyboardMenu();
    void UpdateNewStageAnim();
    void ReportModeDuration();
    void FlyTo(const std::string& country);
    void FadeOut();
    void OnBeginShowEarth();
    void OnGeoCamSwitchDistantView(bool isDistant);
    void OnFinishedHideView(UIView view);

    // --- ...Road.cpp
    void BuildRoad();
    void CopyPoints();
    void CopyScenery();
    void BuildItems();
    void ListPieces();
    void ShowPiecesInSight();
    void HidePieces();

    // --- ...Way.cpp
    void ShowReachedStages(int lineIndex, int cur);
    void UpdateBadges();
    void PlayNewStages(int from, int to);
    void After(float seconds, void (KeshStageMapComponent::*action)());
    void Congratulate(const UIStageItem& won);

    Ref<SceneObject> prefab_StageItem, parent_stageitem, lineParent, parent_scenery;
    Ref<SceneObject> go_stage;  // the scrolled object
    Ref<TweenPosition> stageTweenPos;
    Ref<ScrollView> scroll;
    Ref<GenericMenuViewBtn> btn_back, btn_earth;
    Ref<SceneObject> go_earth_lock;  // locked: a press shows when it opens
    Ref<SceneObject> go_earth_notify, go_earth_upgrateNotify;
    Ref<UITweener> tweener_earth_upgrade;
    Ref<KeshStageMapCongratulation> congratulation;
    Ref<SceneObject> go_congratulation;  // active while the congratulation is shown
    Ref<TweenTransform> congTweenTransOpen, congTweenTransClose;

    std::vector<Ref<UIStageItem>> items;  // index 0: stage 1
    std::vector<SceneObject*> trs_line;   // points of the path

    struct Piece {
        float height;  // position along the road
        SceneObject* object;
    };
    std::vector<Piece> l_pieces;            // sorted by height
    size_t i_firstSeen = 0, i_endSeen = 0;  // range of the active pieces
    std::function<void()> nextStageAnim;    // runs after the congratulation
    double duration = 0;                    // seconds visible since the last report
};
