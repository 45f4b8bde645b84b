#pragma once

#include "game/multiplayer/net/MPType.h"
