/*
 * Drops waiting swipes older than f_totalAnimationTime in game time, so an outdated one isn't
 * executed when the board rests.
 */
#include "game/session/GC_Input.h"

#include "engine/base/Clock.h"
#include "game/model/player/GameSettings.h"

void GC::GC_Input::Update() {
    const double oldest = Clock::GameTime() - static_cast<double>(GameSettings::Instance().f_totalAnimationTime);
    std::erase_if(l_buffer, [oldest](const LogicalInput& input) { return static_cast<double>(input.time) < oldest; });
}
