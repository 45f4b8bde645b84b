#pragma once

#include "engine/base/Curve.h"
#include "engine/scene/Component.h"

#include <string>
#include <string_view>
#include <vector>

namespace MyAnimationTool {

struct PresetData {
    std::string presetName;
    Curve curve;
    void Bind(Binder& binder);
};

// Named curves from the prefab "Prefabs/CurveData".
class MyAnimationCurvePreset : public Component {
public:
    std::vector<PresetData> datas;

    // An unknown name gives an ease-in-out curve.
    static Curve Get(std::string_view name);

    void Bind(Binder& binder) override;
};

}  // namespace MyAnimationTool
