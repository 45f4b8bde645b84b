#pragma once

#include "engine/scene/Component.h"

// Makes so many of its units the height of the screen, whatever the window.
class UiRoot : public Component {
public:
    float Height() const { return f_height; }
    void SetHeight(float units);

    void OnCreate() override { Apply(); }
    void OnFieldsChanged() override { Apply(); }
    void Bind(Binder& binder) override;

private:
    void Apply();
    float f_height = 1080;
};
