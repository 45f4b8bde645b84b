#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"
#include "game/model/shell/DebugLog.h"

#include <string>

enum class LoadMode;

// Entry point of the game: runs seven startup steps in seven frames (the table in the source file), then loads the
// scene "start". Errors are logged with the name of the call, and startup continues with the next one.
//
// The controllers live in the first scene for the whole run. Each one is inactive until the table calls it.
class InitializationController : public Component, public DebugSwitch {
public:
    static inline Ref<InitializationController> Instance;
    // Raised when the scene "start" was requested; it is loaded in a later frame.
    static inline Event<> OnFinishedLoading{"InitializationController.OnFinishedLoading"};

    // Called when the first theme is loaded: requests the time from the time service.
    void Init2ndStage();

    void OnCreate() override;
    void OnFirstFrame() override;
    void Bind(Binder& binder) override;

private:
    Routine _Init();
    void LogLoadedScene(std::string name, LoadMode mode);
};
