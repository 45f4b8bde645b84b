#pragma once

#include "engine/scene/Component.h"

#include <string>

// Buttons that send test reports. Visible while the debug panels are open.
class StartDemo : public Component {
public:
    std::string commonStr = "info will be shown here";

    void OnEnable() override;
    void OnDisable() override;
    void Bind(Binder& binder) override;

private:
    void OnGUI();
    void DrawText(float scale) const;
};
