/*
 * Registers the component, whose Init does nothing.
 */
#include "game/services/NotificationLogic.h"

REGISTER_COMPONENT(NotificationLogic);
