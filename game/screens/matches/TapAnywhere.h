#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/TouchListener.h"

class MPScreen;

// A collider behind all buttons: a tap beside them ends the counting, and does nothing else.
class TapAnywhere : public Component, public TouchListener {
public:
    void OnClick() override;
    bool IgnoresHastyTaps() const override { return false; }
    void Bind(Binder& binder) override;

private:
    Ref<MPScreen> screen;
};
