#pragma once

#include "engine/widgets/Label.h"

#include <vector>

// The four tools with how many of each the player has. It shows while one flies there.
class ToolTray : public Component {
public:
    std::vector<Ref<Label>> l_counts;  // undo, remove, renew, upgrade
    void ShowCounts() const;

    void OnEnable() override { ShowCounts(); }
    void Bind(Binder& binder) override;
};
