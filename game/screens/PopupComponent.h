#pragma once

#include "engine/scene/VisibleInstance.h"
#include "game/screens/DialogComponent.h"

#include <string>

class Label;
class SpriteWidget;
enum class TextAlign;

// A message with one or two buttons. Fill it, then open the view Popup (UIController::NewPopup does both). A button
// without an action closes it. There is only one popup object: filling it again replaces its whole content.
class PopupComponent : public DialogComponent {
public:
    static inline VisibleInstance<PopupComponent> Instance;
    static inline Event<> OnFilled{"PopupComponent.OnFilled"};

    Ref<Label> lbl_msg, lbl_yes, lbl_no, lbl_ok;
    Ref<GenericMenuViewBtn> btn_yes, btn_no, btn_ad, btn_ok;
    Ref<SceneObject> go_double, go_single;  // rows: "no" and "yes" (or a video), or only "ok"
    Ref<SceneObject> go_yes, go_ad;
    Ref<SpriteWidget> spr_ad;

    // With _wait, presses are ignored for half a second, to avoid accidental answers.
    void Init(const std::string& _msg, const std::string& _yes, const std::string& _no, Action _a_yes, Action _a_no,
              bool _wait);
    // "Yes" plays a video; enabled while one is available.
    void InitAD(const std::string& _msg, const std::string& _no, Action _a_yes, Action _a_no);
    void Init(const std::string& _msg, const std::string& _ok, Action _a_ok, TextAlign alignment);

    void OnLateFrame() override;
    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    void Fill(const std::string& message, TextAlign alignment, bool isDouble);
    void PlaceMessage();
    void BindActions(Action confirm, Action back);
    Action IgnoreEarlyPresses(Action action);
    void ShowVideoState();

    bool b_wait = false, b_ad = false;
    float f_timer = 0;  // seconds on top since it was filled
};
