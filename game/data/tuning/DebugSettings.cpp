#include "game/data/tuning/DebugSettings.h"

#include <optional>

namespace {
std::optional<DebugSettings> m_instance;
}

DebugSettings& DebugSettings::Instance() {
    if (!m_instance) LoadDebugSettings();
    return *m_instance;
}

void DebugSettings::LoadDebugSettings() { m_instance = Default(); }

DebugSettings DebugSettings::Default() {
    DebugSettings settings;
    settings.sensitivity_cm = 0.4f;
    settings.sensitivity_remove_cm = 0.35f;
    settings.f_bloomThreshold = 0.28f;
    settings.f_bloomIntensity = 0.5f;
    settings.f_bloomSize = 7;
    settings.i_bloomIteration = 1;
    settings.b_sky = false;
    return settings;
}
