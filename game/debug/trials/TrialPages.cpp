// Without the panels these scenes are opened by the driver alone.
#if __has_include("game/debug/panels/DebugPages.h")

#include "game/debug/panels/DebugPages.h"

namespace {

const bool b_areListed =
    DebugPages::AddScene("Trials", "Trials", "Trials") && DebugPages::AddScene("Trials", "Older matches", "OlderMatch");

}  // namespace

#endif
