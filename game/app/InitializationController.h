#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"
#include "game/model/shell/DebugLog.h"

#include <string>

enum class LoadMode;

// Where the game begins: seven steps in seven frames, each a row of the table at the top of the source
// file, then the scene "start". What fails or is missing is logged by name and the next call runs.
//
// The controllers lie in the first scene and stay for the whole run. They do nothing by themselves: each
// works from its call in the table on.
class InitializationController : public Component, public DebugSwitch {
public:
    static inline Ref<InitializationController> Instance;
    // The scene "start" was asked for; it arrives in a later frame.
    static inline Event<> OnFinishedLoading{"InitializationController.OnFinishedLoading"};

    // Once the first theme stands: the clock asks for the time.
    void Init2ndStage();

    void OnCreate() override;
    void OnFirstFrame() override;
    void Bind(Binder& binder) override;

private:
    Routine _Init();
    void LogLoadedScene(std::string name, LoadMode mode);
};
