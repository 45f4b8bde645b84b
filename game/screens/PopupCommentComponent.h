#pragma once

#include "engine/scene/Shown.h"
#include "game/records/CommentForm.h"
#include "game/screens/DialogComponent.h"

#include <functional>
#include <string>

class TextField;
class Toggle;

// Asks what should be better: six topics to tick and a line to write. Fill it, then push the view
// Popup_Comment.
class PopupCommentComponent : public DialogComponent {
public:
    static inline Shown<PopupCommentComponent> Instance;

    using Form = CommentForm;

    Ref<Toggle> toggle_gameplay, toggle_control, toggle_sound, toggle_art, toggle_ui, toggle_others;
    Ref<TextField> input_comment;
    Ref<GenericMenuViewBtn> btn_yes, btn_no;

    void Init(std::function<void(const Form&)> _yes, std::function<void()> _no);

    void OnFinishShow() override;
    void OnLateFrame() override;
    void TakeKeys(bool back, bool enter) override;
    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    Form Read() const;
    bool IsAwake() const;

    float _timer = 0;  // seconds since it was there; the first ones don't count
    bool b_isTyping = false;
};
