#include "tests/game/economy/OpenStore.h"

REGISTER_COMPONENT(PretendedStore);
