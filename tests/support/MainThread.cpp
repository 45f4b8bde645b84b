#include "game/model/shell/MainThreadCall.h"

namespace {

// For tests without a first scene: marks this thread as the main thread, so its callbacks run at once, as in the game.
const bool b_isMainThreadSet = (MainThreadCall::MainThreadID = MainThreadCall::CurrentThreadID(), true);

}  // namespace
