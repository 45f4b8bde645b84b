#include "game/world/KeshShopBuildingController.h"

REGISTER_COMPONENT(KeshShopBuildingController);
