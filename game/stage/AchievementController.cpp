/*
 * Registers the achievements component, whose methods are all defined inline.
 */
#include "game/stage/AchievementController.h"

REGISTER_COMPONENT(AchievementController);
