#include "game/board/TileViewController.h"

REGISTER_COMPONENT(TileViewController);
