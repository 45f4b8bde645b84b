#pragma once

#include "game/screens/ads/promotion/CrossPromotionTypes.h"

// The drawer of other games, as the galleries move it.
namespace Drawer {
void Move(CrossPromotionViewState state);
}
