#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

// Divides the usage of the game into sessions and reports their length. A session continues after an absence of up to
// three minutes, even if the program was closed: its start and the last pause are stored in the preferences. Uses the
// time of TimeController, and does nothing until that is available.
class SessionController : public Component {
public:
    static inline Event<> OnSessionStart{"SessionController.OnSessionStart"};
    static inline Event<> OnSessionContinue{"SessionController.OnSessionContinue"};
    static inline Event<> OnSessionEnd{"SessionController.OnSessionEnd"};  // raised after the report

    void OnCreate() override;
    void OnFirstFrame() override { RequestValidation(); }
    void OnPause(bool paused) override;
    void OnQuit() override;

private:
    void RequestValidation();
    void _OnRefreshedTime();
    void ValidateSession();
    void SessionStart(double time);
    void ContinueSession(double time);
    void SessionEnd(double span);

    double session_start = 0;  // Unix seconds
    bool b_readyToValidate = false;
    double d_validationTimeSinceStartUp = 0;
    double d_newSessionInterval = 180;
};
