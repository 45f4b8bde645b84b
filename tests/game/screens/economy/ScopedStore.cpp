#include "tests/game/screens/economy/ScopedStore.h"

REGISTER_COMPONENT(FakeStore);
