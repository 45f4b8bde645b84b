#include "game/ads/model/AdMediationController.h"

REGISTER_COMPONENT(AdMediationController);
