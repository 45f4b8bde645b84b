#include "game/ui/framework/MyAnimationCurvePreset.h"

#include "engine/data/Binder.h"
#include "engine/data/Resources.h"

namespace MyAnimationTool {

REGISTER_COMPONENT(MyAnimationCurvePreset);

void PresetData::Bind(Binder& binder) {
    binder.Field("presetName", presetName);
    binder.Field("curve", curve);
}

void MyAnimationCurvePreset::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("datas", datas);
}

}  // namespace MyAnimationTool
