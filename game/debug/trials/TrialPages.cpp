#include "game/debug/panels/DebugPages.h"

namespace {

const bool b_areListed =
    DebugPages::AddScene("Trials", "Trials", "Trials") && DebugPages::AddScene("Trials", "Older matches", "OlderMatch");

}  // namespace
