#include "game/services/SocialController.h"

REGISTER_COMPONENT(SocialController);
