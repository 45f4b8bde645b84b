#include "game/ui/framework/MyAnimationCurvePreset.h"

#include "engine/data/Binder.h"
#include "engine/data/Resources.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Template.h"

namespace MyAnimationTool {

REGISTER_COMPONENT(MyAnimationCurvePreset);

Curve MyAnimationCurvePreset::Get(std::string_view name) {
    const Curve easesInAndOut({{0, 0, 0, 0}, {1, 1, 0, 0}});
    const auto stored = Resources::Load<Template>("Prefabs/CurveData");
    if (!stored) return easesInAndOut;

    Curve curve = easesInAndOut;
    SceneObject& object = stored->Make(nullptr, false);
    if (const auto* presets = object.Get<MyAnimationCurvePreset>()) {
        const auto found = std::find_if(presets->datas.begin(), presets->datas.end(),
                                        [name](const PresetData& data) { return data.presetName == name; });
        if (found != presets->datas.end()) curve = found->curve;
    }
    object.DestroyNow();
    return curve;
}

void PresetData::Bind(Binder& binder) {
    FIELD(presetName);
    FIELD(curve);
}

void MyAnimationCurvePreset::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(datas);
}

}  // namespace MyAnimationTool
