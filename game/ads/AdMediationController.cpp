#include "game/ads/AdMediationController.h"

REGISTER_COMPONENT(AdMediationController);
