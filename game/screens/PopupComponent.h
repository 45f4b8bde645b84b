#pragma once

#include "engine/scene/Shown.h"
#include "game/screens/DialogComponent.h"

#include <string>

class Label;
class SpriteWidget;
enum class TextAlign;

// A message with one or two buttons. Fill it, then push the view Popup (UIController::NewPopup does both).
// An action that is missing closes it. There is one popup: whoever fills it next replaces all.
class PopupComponent : public DialogComponent {
public:
    static inline Shown<PopupComponent> Instance;

    Ref<Label> lbl_msg, lbl_yes, lbl_no, lbl_ok;
    Ref<GenericMenuViewBtn> btn_yes, btn_no, btn_ad, btn_ok;
    Ref<SceneObject> go_double, go_single;  // the rows: no beside yes or video; ok alone
    Ref<SceneObject> go_yes, go_ad;
    Ref<SpriteWidget> spr_ad;

    // _wait: presses count only after half a second, so that nobody answers by accident.
    void Init(const std::string& _msg, const std::string& _yes, const std::string& _no, Action _a_yes, Action _a_no,
              bool _wait);
    // Yes is a video, open while one is ready.
    void InitAD(const std::string& _msg, const std::string& _no, Action _a_yes, Action _a_no);
    void Init(const std::string& _msg, const std::string& _ok, Action _a_ok, TextAlign alignment);

    void OnLateFrame() override;
    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    void Fill(const std::string& message, TextAlign alignment, bool isDouble);
    void BindKeys(Action confirm, Action back);
    Action OnceAwake(Action action);
    void ShowVideoState();

    bool b_wait = false, b_ad = false;
    float f_timer = 0;  // seconds in front since it was filled
};
