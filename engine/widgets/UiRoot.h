#pragma once

#include "engine/scene/Component.h"

// Scales its object so that the screen has a fixed height in units, whatever the window size.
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
