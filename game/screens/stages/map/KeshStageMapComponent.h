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

// The road of stages. It is built when it is first opened, out of copies: one path point, one piece of scenery and
// one stage, each of which dresses itself by its place (RoadPictures.h). Only what can be seen is switched on.
//
//   StageDirector::Instance->Title_Stage();    // opens it, at the stage that is next
//
// What was won since the last time is remembered in the preferences. Then the way grows: stones, one by one, and
// the new stage pops open. If the stage won brings a building to the world map, that is celebrated first.
//
// Sources: KeshStageMapComponent.cpp (opening, the ways out), ...Road (what it is built of), ...Way (how far the
// player is, and the way that grows).
class KeshStageMapComponent : public GenericMenuViewComponent {
public:
    static inline Ref<KeshStageMapComponent> Instance;
    static inline int source = 1;  // 2: from a gift to the next stage, whose card then opens by itself
    // A building is celebrated: its country, place there, and record.
    static inline Event<const std::string&, int, BuildingInfo*> onInitGlobalUI{"KeshStageMapComponent.onInitGlobalUI"};

    bool showingCongratulation = false;
    int lastSelectIndex = -1;  // the stage that the map came to, or whose card was opened

    void UpdateUI();
    void UpdateItems();
    void NextStage();  // its card, if nothing else was opened meanwhile
    void CloseCongratulation(bool animated);

    static int GetCurIndex();
    static int LastCurIndex();
    static int GetStageCount();
    // Points up to that stage's own: two from one to the next, and two more around each bend.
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
    void ShowWhetherEarthIsOpen();
    void FillMenu();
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
    void ShowHowFar(int lineIndex, int cur);
    void ShowBadges();
    void PlayNewStages(int from, int to);
    void After(float seconds, void (KeshStageMapComponent::*action)());
    void Congratulate(const UIStageItem& won);

    Ref<SceneObject> prefab_StageItem, parent_stageitem, lineParent, parent_scenery;
    Ref<SceneObject> go_stage;  // what scrolls
    Ref<TweenPosition> stageTweenPos;
    Ref<ScrollView> scroll;
    Ref<GenericMenuViewBtn> btn_back, btn_earth;
    Ref<SceneObject> go_earth_lock;  // a press then tells when it opens
    Ref<SceneObject> go_earth_notify, go_earth_upgrateNotify;
    Ref<UITweener> tweener_earth_upgrade;
    Ref<KeshStageMapCongratulation> congratulation;
    Ref<SceneObject> go_congratulation;  // on while it is open
    Ref<TweenTransform> congTweenTransOpen, congTweenTransClose;

    std::vector<Ref<UIStageItem>> items;  // the first stage is at 0
    std::vector<SceneObject*> trs_line;   // the path's points

    struct Piece {
        float height;  // on the road
        SceneObject* object;
    };
    std::vector<Piece> l_pieces;            // by height
    size_t i_firstSeen = 0, i_endSeen = 0;  // those that are on
    std::function<void()> nextStageAnim;    // waits for the congratulation
    double duration = 0;                    // seconds that it was seen, since the last report
};
