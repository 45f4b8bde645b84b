/*
 * Registers the component with the engine; its methods are defined inline in the header.
 */
#include "game/stage/model/KeshGameAchievementController.h"

REGISTER_COMPONENT(KeshGameAchievementController);
