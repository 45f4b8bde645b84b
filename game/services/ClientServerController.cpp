#include "game/services/ClientServerController.h"

REGISTER_COMPONENT(ClientServerController);
