#include "game/ui/MyAnimationCurvePreset.h"

#include "engine/data/Binder.h"
#include "engine/data/Resources.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Template.h"

namespace MyAnimationTool {

REGISTER_COMPONENT(MyAnimationCurvePreset);

namespace {

// Cached until the file is read again, because curves are requested at the start of every movement.
const std::vector<PresetData>& Presets() {
    static std::shared_ptr<const Template> source;
    static std::vector<PresetData> presets;
    const auto stored = Resources::Load<Template>("Prefabs/CurveData");
    if (!stored || stored == source) return presets;
    SceneObject& object = stored->Make(nullptr, false);
    if (const auto* component = object.Get<MyAnimationCurvePreset>()) presets = component->datas;
    object.DestroyNow();
    source = stored;
    return presets;
}

}  // namespace

Curve MyAnimationCurvePreset::Get(std::string_view name) {
    const std::vector<PresetData>& presets = Presets();
    const auto found = std::find_if(presets.begin(), presets.end(),
                                    [name](const PresetData& data) { return data.presetName == name; });
    return found != presets.end() ? found->curve : Curve({{0, 0, 0, 0}, {1, 1, 0, 0}});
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
