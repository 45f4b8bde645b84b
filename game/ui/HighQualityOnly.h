#pragma once

#include "engine/scene/Component.h"

// Hides some objects at normal picture quality, such as additional particles of an effect.
class HighQualityOnly : public Component {
public:
    void OnEnable() override;
    void Bind(Binder& binder) override;

private:
    std::vector<Ref<SceneObject>> l_parts;
};
