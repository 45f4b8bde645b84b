#include "game/model/shell/DontDestoryObj.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/scene/Scenes.h"

REGISTER_COMPONENT(DontDestoryObj);
REGISTER_COMPONENT(EmptySceneLog);
REGISTER_COMPONENT(UnifiedMethodCaller);
REGISTER_COMPONENT(JsonUtilityExtensions);

namespace {
void LogPhase(const char* phase) { Log::Info("Displayed, {}: {}", phase, Clock::RealTime()); }
}  // namespace

void DontDestoryObj::OnCreate() { Scenes::MakePersistent(Object()); }

void EmptySceneLog::OnCreate() { LogPhase("EnableCounter"); }
void EmptySceneLog::OnFirstFrame() { LogPhase("Start"); }

void EmptySceneLog::OnFrame() {
    if (b_started) return;
    LogPhase("Update");
    b_started = true;
}

void UnifiedMethodCaller::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(m_name);
}
