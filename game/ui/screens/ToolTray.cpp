/*
 * Writes the player's four tool counts into the labels each time the tray is enabled.
 */
#include "game/ui/screens/ToolTray.h"

#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "game/data/PlayerData.h"

#include <array>

REGISTER_COMPONENT(ToolTray);

void ToolTray::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(l_counts);
}

void ToolTray::ShowCounts() const {
    const PlayerData& player = PlayerData::Instance();
    // Paired with l_counts by position, so both orders must match; surplus labels keep their text.
    const std::array<int, 4> counts{player.rewind_count, player.remove_count, player.renew_count, player.upgrade_count};
    for (size_t i = 0; i < std::min(l_counts.size(), counts.size()); ++i)
        l_counts[i]->SetText(Format::Number(counts[i], "N0"));
}
