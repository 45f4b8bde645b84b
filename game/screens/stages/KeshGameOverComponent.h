#pragma once

#include "game/screens/DialogComponent.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/UIView.h"

#include <string>
#include <vector>

class HeartComponent;
class Label;
class TweenWidth;

// Three dialogs about hearts, of which one is shown: stage lost, leaving a stage, or no heart left to play one.
//
//   StageDirector::Instance->Kesh_LevelModeGameOver(back, restart);
//
// Opening the dialog of a lost stage takes its heart. With few hearts left it offers more, for a video or from the
// shop; the offer is updated whenever hearts arrive. The caller decides what the buttons do.
class KeshGameOverComponent : public DialogComponent {
public:
    static inline Ref<KeshGameOverComponent> Instance;

    void PopGameOver(Action back, Action restart, Action buy, Action ads);
    void PopExitDialog(Action exit, Action cancel);
    void PopLackHeartDialog(Action ad, Action buy, Action close);

    bool IsLossShown() const { return isShowing() && go_gameover->IsActiveSelf(); }

    // Updates the hearts and the offer, now or after that many seconds.
    void RefreshReplayBtn(float delay, bool withAnim);

    void OnCreate() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void ShowOnly(const Ref<SceneObject>& dialog);

    void ShowProgress();
    void HandleHeartsState(bool withAnim);
    void ShowExtraHearts(int extra, bool withAnim);
    void HideExtraHearts();
    std::string CalcGameOverPanel(bool withAnim);
    std::string PickOffer();
    void RefreshIfHeartsCame();
    void ReportLeaving(const char* click) const;

    Ref<SceneObject> go_gameover, go_exitdialog, go_lackheartdialog;

    // --- stage lost
    Ref<TweenWidth> bar_reached;  // the progress towards the goals
    float f_fullBar = 0;
    Ref<Label> lbl_reached;
    int i_shownHearts = 0;
    Ref<SceneObject> tf_back, tf_replay, go_buy, go_ad;
    Ref<GenericMenuViewBtn> btn_back, btn_replay, btn_buy, btn_ad;
    Ref<SceneObject> go_Hearts;  // the row of hearts; further hearts are shown as a number
    std::vector<Ref<HeartComponent>> heartsArray;
    Ref<SceneObject> go_extraHearts, Anchor_center, Anchor_left;
    Ref<UITweenerAnimation> extraHeart;
    Ref<Label> lbl_extra;

    // --- leaving a stage
    Ref<GenericMenuViewBtn> btn_confirm, btn_cancel;

    // --- no hearts: closes by itself as soon as one arrives
    Action a_closeLackHeart;
    Ref<GenericMenuViewBtn> btn_close, btn_toAd, btn_tobuy;
};
