#pragma once

#include "game/ui/framework/GenericMenuViewComponent.h"

#include <functional>
#include <string>

// A message with an amount of gems, hearts or tickets. Fill it, then push the view Popup_Gem.
class PopupGemComponent : public GenericMenuViewComponent {
public:
    using Action = std::function<void()>;
    float f_invalidateTimer = 0;   // seconds in which the video button doesn't answer again

    void Init(const std::string& _msg, int _coins, const std::string& _yes, const std::string& _no, Action _a_yes, Action _a_no);
    void Init(const std::string& _msg, int _coins, const std::string& _no, Action _a_AD, Action _a_no);
    void InitSingle(const std::string& _msg, int _coins, const std::string& _ok, Action _a_ok);
    void InitTicketNotEnough(const std::string& _msg, int _hearts, const std::string& _ok, Action _a_ok);
    void InitHeartNotEnough(const std::string& _msg, int _hearts, const std::string& _ok, Action _a_ok);
    void InitAcquireHeart(const std::string& _msg, int _hearts, const std::string& _ok, Action _a_ok);
};
