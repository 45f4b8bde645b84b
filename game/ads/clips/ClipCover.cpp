#include "game/ads/clips/ClipCover.h"

// Nothing is shown yet.
void ShowWorld(const WorldInfo& /*world*/, std::function<void()> closed) {
    if (closed) closed();
}
