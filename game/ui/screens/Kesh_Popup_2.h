#pragma once

#include "game/ui/framework/GenericMenuViewComponent.h"

#include <functional>
#include <string>

// A titled message with one button and, if wanted, one that closes. Push the view Kesh_Popup_2, then fill it.
class Kesh_Popup_2 : public GenericMenuViewComponent {
public:
    using Action = std::function<void()>;
    void Init(const std::string& _title, const std::string& _desc, const std::string& _ok, Action _a_ok, Action _a_close, bool showClose);
};
