#pragma once

#include "engine/base/Random.h"
#include "tools/stages/Road.h"
#include "tools/stages/StageList.h"

// Generates a symmetric board with aims of suitable size. Its difficulty must be tested by simulation (Play.h).
StageLine Propose(int stage, const StageRange& range, Random& chance);
