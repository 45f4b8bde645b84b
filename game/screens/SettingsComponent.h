#pragma once

#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

class Grid;
class Label;
class Slider;
class SpriteWidget;
class Widget;

// The player's settings. Each change is applied and saved at once; UpdateState then shows the saved values.
class SettingsComponent : public GenericMenuViewComponent {
public:
    Ref<GenericMenuViewBtn> btn_bgm, btn_sfx, btn_notif, btn_gpgs;  // btn_gpgs: login with the platform's game services
    Ref<SpriteWidget> spr_bgm, spr_sfx, spr_notif, spr_gpgs;
    Ref<SceneObject> go_gpgs;
    Ref<Slider> sld_sen;  // minimum length of a swipe
    Ref<GenericMenuViewBtn> btn_quality, btn_lang;
    Ref<Label> lbl_quality, lbl_lang, lbl_ver;
    Ref<GenericMenuViewBtn> btn_close, btn_about;
    Ref<GenericMenuViewBtn> btn_reset;  // developers only: deletes the game in progress and the album
    Ref<Widget> bg;
    Ref<SceneObject> close, feedbackLabel;
    Ref<Grid> rows;

    void UpdateState();
    void ShowFeedbackLabel();  // only if there is room for it
    static void Reset();

    void OnCreate() override;
    void OnBeginShow() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void BindButtons();
    void ApplySensitivity();
    void SwitchQuality();
    void SwitchSignIn();
    static void AskForReset();

    int CountLines() const;  // number of lines: rows stand side by side in wide windows

    int i_lines = 0;             // at the last layout
    int frame_quality = -1;      // frame of the last change: a touch and Enter in the same frame must not switch twice
    bool b_isRedrawing = false;  // the slider is moved by code
};
