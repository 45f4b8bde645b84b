#pragma once

#include "engine/base/Random.h"
#include "tools/stages/Road.h"
#include "tools/stages/StageList.h"

// A board that looks intended, with aims of some size. Whether it is as hard as its place on the road asks is for
// the players to tell.
StageLine Propose(int stage, const Stretch& stretch, Random& chance);
