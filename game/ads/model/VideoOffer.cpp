/*
 * Makes a button action that offers a video and pays at most once.
 */
#include "game/ads/model/VideoOffer.h"

#include "game/ads/model/AdsController.h"

#include <memory>

std::function<void()> VideoOffer(std::function<void()> asked, std::function<void()> watched) {
    // Copies of the action share isTaken; only a video broken off clears it.
    return [asked = std::move(asked), watched = std::move(watched), isTaken = std::make_shared<bool>(false)] {
        if (*isTaken || !AdsController::CanShowIncentivizedAd()) return;
        *isTaken = true;
        if (asked) asked();
        AdsController::ShowIncentivizedAd(watched, [isTaken] { *isTaken = false; });
    };
}
