#pragma once

#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

class Grid;
class Label;
class Slider;
class SpriteWidget;
class Widget;

// The player's switches. Each takes effect at once and is kept; UpdateState then shows what is stored.
class SettingsComponent : public GenericMenuViewComponent {
public:
    Ref<GenericMenuViewBtn> btn_bgm, btn_sfx, btn_notif, btn_gpgs;  // the last: the platform's game services
    Ref<SpriteWidget> spr_bgm, spr_sfx, spr_notif, spr_gpgs;
    Ref<SceneObject> go_gpgs;
    Ref<Slider> sld_sen;  // how short a swipe may be
    Ref<GenericMenuViewBtn> btn_quality, btn_lang;
    Ref<Label> lbl_quality, lbl_lang, lbl_ver;
    Ref<GenericMenuViewBtn> btn_close, btn_about;
    Ref<GenericMenuViewBtn> btn_reset;  // beside the developers' pages: forgets the game and the gallery
    Ref<Widget> bg;
    Ref<SceneObject> close, feedbackLabel;
    Ref<Grid> rows;

    void UpdateState();
    void ShowFeedbackLabel();  // room for it with the publisher's login
    static void Reset();

    void OnCreate() override;
    void OnBeginShow() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void BindButtons();
    void SetSensitivity();
    void SwitchQuality();
    void SwitchSignIn();
    static void AskForReset();

    int CountLines() const;  // of rows, which stand side by side in wide windows

    int i_lines = 0;             // as laid out
    int frame_quality = -1;      // of the last switch: one a frame, from touch and Enter together
    bool b_isRedrawing = false;  // the slider moves by itself
};
