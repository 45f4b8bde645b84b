/*
 * Registers the achievements component, whose Init and Save do nothing.
 */
#include "game/stage/model/AchievementController.h"

REGISTER_COMPONENT(AchievementController);
