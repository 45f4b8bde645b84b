/*
 * Registers the component; its answers about sales are inline in the header.
 */
#include "game/economy/model/PriceController.h"

REGISTER_COMPONENT(PriceController);
