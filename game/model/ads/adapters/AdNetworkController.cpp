/*
 * Passes network events on to the main thread, whichever thread they were raised from.
 */
#include "game/model/ads/adapters/AdNetworkController.h"

#include "game/model/shell/Callback.h"

void AdNetworkController::Raise(AdEvent AdNetworkController::* event, const std::string& tag) {
    // The tag is captured by value, since the caller's string may be a temporary that is gone when
    // the function runs.
    Tarvik::Utils::Callback([this, event, tag] { (this->*event)(tag); });
}
