#pragma once

#include "game/screens/ads/promotion/CrossPromotionTypes.h"

// The drawer with other games, as used by the galleries.
namespace Drawer {
void Move(CrossPromotionViewState state);
}
