#include "game/world/model/KeshShopBuildingController.h"

REGISTER_COMPONENT(KeshShopBuildingController);
