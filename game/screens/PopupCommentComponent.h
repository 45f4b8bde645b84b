#pragma once

#include "engine/scene/VisibleInstance.h"
#include "game/records/CommentForm.h"
#include "game/screens/DialogComponent.h"

#include <functional>
#include <string>

class TextField;
class Toggle;

// Asks for feedback: six topics to select and a text field. Fill it, then open the view Popup_Comment.
class PopupCommentComponent : public DialogComponent {
public:
    static inline VisibleInstance<PopupCommentComponent> Instance;

    using Form = CommentForm;

    Ref<Toggle> toggle_gameplay, toggle_control, toggle_sound, toggle_art, toggle_ui, toggle_others;
    Ref<TextField> input_comment;
    Ref<GenericMenuViewBtn> btn_yes, btn_no;

    void Init(std::function<void(const Form&)> _yes, std::function<void()> _no);

    void OnFinishShow() override;
    void OnLateFrame() override;
    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    Form Read() const;
    bool AcceptsPress() const;

    float _timer = 0;  // seconds since it was opened; presses are ignored at first
};
