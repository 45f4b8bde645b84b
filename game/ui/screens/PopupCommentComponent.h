#pragma once

#include "game/ui/framework/GenericMenuViewComponent.h"

#include <functional>
#include <string>

// Asks what should be better. Fill it, then push the view Popup_Comment.
class PopupCommentComponent : public GenericMenuViewComponent {
public:
    struct Form {
        bool b_gameplay = false, b_control = false, b_sound = false, b_art = false, b_ui = false, b_others = false;
        std::string s_comment;
    };
    void Init(std::function<void(const Form&)> _yes, std::function<void()> _no);
};
