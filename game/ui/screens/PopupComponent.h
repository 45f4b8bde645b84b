#pragma once

#include "game/ui/framework/GenericMenuViewComponent.h"

#include <functional>
#include <string>

enum class TextAlign;

// A message with one or two buttons. Fill it, then push the view Popup (UIController::NewPopup does both).
// An action that is missing closes it.
class PopupComponent : public GenericMenuViewComponent {
public:
    using Action = std::function<void()>;
    // _wait: presses count only after half a second, so that nobody answers by accident.
    void Init(const std::string& _msg, const std::string& _yes, const std::string& _no, Action _a_yes, Action _a_no, bool _wait);
    void InitAD(const std::string& _msg, const std::string& _no, Action _a_yes, Action _a_no);
    void Init(const std::string& _msg, const std::string& _ok, Action _a_ok, TextAlign alignment);
};
