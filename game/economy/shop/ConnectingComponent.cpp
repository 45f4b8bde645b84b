/*
 * Registers the component; its empty OnBack and OnEnter in the header ignore those keys.
 */
#include "game/economy/shop/ConnectingComponent.h"

REGISTER_COMPONENT(ConnectingComponent);
