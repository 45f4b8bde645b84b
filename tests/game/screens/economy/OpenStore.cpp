#include "tests/game/screens/economy/OpenStore.h"

REGISTER_COMPONENT(PretendedStore);
