#pragma once

#include "game/screens/DialogComponent.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/UIView.h"

#include <string>
#include <vector>

class HeartComponent;
class Label;

// Three dialogs about hearts, one at a time: a stage was lost, it shall be left, or no heart is left to play one.
//
//   Questions::Instance->ShowLevelModeGameOver(back, restart);
//
// A lost stage takes its heart when the dialog opens. With few hearts left it offers more: for a video or from the
// shop, drawn anew whenever hearts arrive. What the buttons do is the caller's; here it is only reported.
class KeshGameOverComponent : public DialogComponent {
public:
    static inline Ref<KeshGameOverComponent> Instance;

    void PopGameOver(Action back, Action restart, Action buy, Action ads);
    void PopExitDialog(Action exit, Action cancel);
    void PopLackHeartDialog(Action ad, Action buy, Action close);

    // The hearts and the offer once more; at once, or after so many seconds.
    void RefreshReplayBtn(float delay, bool withAnim);

    void OnCreate() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void ShowOnly(const Ref<SceneObject>& dialog);

    void HandleHeartsState(bool withAnim);
    void CountExtraHearts(int extra, bool withAnim);
    std::string CalcGameOverPanel(bool withAnim);
    std::string DrawOffer();
    void RefreshIfHeartsCame();
    void ReportLeaving(const char* click) const;

    Ref<SceneObject> go_gameover, go_exitdialog, go_lackheartdialog;

    // --- a stage was lost
    int i_shownHearts = 0;
    Ref<SceneObject> tf_back, tf_replay, go_buy, go_ad;
    Ref<GenericMenuViewBtn> btn_back, btn_replay, btn_buy, btn_ad;
    Ref<SceneObject> go_Hearts;  // the row; hearts beyond its places are counted beside it
    std::vector<Ref<HeartComponent>> heartsArray;
    Ref<SceneObject> go_extraHearts, Anchor_center, Anchor_left;
    Ref<UITweenerAnimation> extraHeart;
    Ref<Label> lbl_extra;

    // --- it shall be left
    Ref<GenericMenuViewBtn> btn_confirm, btn_cancel;

    // --- no heart is left
    Ref<GenericMenuViewBtn> btn_close, btn_toAd, btn_tobuy;
};
