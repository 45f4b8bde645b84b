/*
 * Chains a button press to asked(), then to the video and, once it was watched, to watched(). A
 * flag shared by all copies of the callback ends the offer after payment.
 */
#include "game/model/ads/VideoOffer.h"

#include "game/model/ads/AdsController.h"

#include <memory>

std::function<void()> MakeVideoCallback(std::function<void()> asked, std::function<void()> watched) {
    return [asked = std::move(asked), watched = std::move(watched), isPaid = std::make_shared<bool>(false)] {
        if (*isPaid || !AdsController::CanShowIncentivizedAd()) return;  // also while a video is showing
        if (asked) asked();
        AdsController::ShowIncentivizedAd(
            [watched, isPaid] {
                *isPaid = true;
                // The flag is already set, so a press from within watched() can't start another
                // video.
                watched();
            },
            nullptr);
    };
}
