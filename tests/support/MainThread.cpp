#include "game/model/shell/MainThreadCall.h"

namespace {

// Tests without a first scene: what is delivered on this thread runs at once, as in the running game.
const bool b_isTold = (MainThreadCall::MainThreadID = MainThreadCall::CurrentThreadID(), true);

}  // namespace
