#include "game/ads/CrossPromotionViewController.h"

REGISTER_COMPONENT(CrossPromotionViewController);
