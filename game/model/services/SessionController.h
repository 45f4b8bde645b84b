#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

// Divides the use of the game into sessions and reports their length. One survives an absence of three
// minutes, also when the program ended meanwhile: its begin and the last pause are kept among the preferences.
// Times are those of TimeController; while that has no answer nothing is decided.
class SessionController : public Component {
public:
    static inline Event<> OnSessionStart{"SessionController.OnSessionStart"};
    static inline Event<> OnSessionContinue{"SessionController.OnSessionContinue"};
    static inline Event<> OnSessionEnd{"SessionController.OnSessionEnd"};  // after it was reported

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
