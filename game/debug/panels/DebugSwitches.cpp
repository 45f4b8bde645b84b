#include "game/debug/panels/DebugSwitches.h"

#include "engine/data/Binder.h"
#include "game/debug/panels/DebugPages.h"
#include "game/debug/panels/FieldPanel.h"
#include "game/rules/tuning/DebugOptions.h"

REGISTER_COMPONENT(DebugSwitches);

namespace {

// Also available without a scene.
void DrawSwitches() {
    DebugSwitches switches;
    FieldPanel::Draw(switches);
}

const bool b_areSwitchesListed = DebugPages::AddPanel("Tools", "Stress test and match log", &DrawSwitches);

}  // namespace

void DebugSwitches::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("b_mpMirror", DebugOptions::b_mpMirror);
    binder.Field("i_mpMirror", DebugOptions::i_mpMirror);
    binder.Field("b_mpLog", DebugOptions::b_mpLog);
    binder.Field("b_stressTest", DebugOptions::b_stressTest);
    binder.Field("b_stressTestAlwaysRetry", DebugOptions::b_stressTestAlwaysRetry);
    binder.Field("f_stressTestInputInterval", DebugOptions::f_stressTestInputInterval);
}
