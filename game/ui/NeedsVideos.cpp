#include "game/ui/NeedsVideos.h"

#include "engine/scene/SceneObject.h"
#include "engine/widgets/TouchListener.h"
#include "game/model/ads/AdsController.h"
#include "game/model/ads/adapters/AdUnits.h"

REGISTER_COMPONENT(NeedsVideos);

bool NeedsVideos::AreVideosAvailable() {
    return !AdUnits::Rewarded().empty() || AdsController::CanShowIncentivizedAd();
}

void NeedsVideos::OnEnable() {
    if (AreVideosAvailable()) return ShowState();
    constexpr float MAX_DEVIATION = 1;
    const Vec3 place = Object().LocalPosition();
    for (SceneObject* other : Object().Parent()->Children()) {
        const Vec3 its = other->LocalPosition();
        const bool isMirrored = std::abs(its.x + place.x) < MAX_DEVIATION && std::abs(its.y - place.y) < MAX_DEVIATION;
        if (other != &Object() && isMirrored) other->SetLocalPosition({0, its.y, its.z});
    }
    Object().SetActive(false);
}

void NeedsVideos::SetAllowed(bool allowed) {
    b_isAllowed = allowed;
    ShowState();
}

void NeedsVideos::ShowState() {
    const bool isReady = b_isAllowed && AdsController::CanShowIncentivizedAd();
    if (auto* button = Object().Get<TouchListener>()) button->SetPressable(isReady);
}
