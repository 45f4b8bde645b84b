/*
 * Registers the class whose inline CanDraw always answers false.
 */
#include "game/stage/KeshGameAchievementController.h"

REGISTER_COMPONENT(KeshGameAchievementController);
