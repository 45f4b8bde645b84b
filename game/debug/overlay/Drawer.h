#pragma once

#include "game/ads/promotion/CrossPromotionTypes.h"

// The drawer of other games, as the galleries move it.
namespace Drawer {
void Move(CrossPromotionViewState state);
}
