#include "game/ui/framework/CoversAll.h"

REGISTER_COMPONENT(CoversAll);
REGISTER_COMPONENT(Veiled);
