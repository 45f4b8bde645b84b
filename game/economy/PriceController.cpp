/*
 * Registers the component; its behaviour is inline in the header, including setting Instance.
 */
#include "game/economy/PriceController.h"

REGISTER_COMPONENT(PriceController);
