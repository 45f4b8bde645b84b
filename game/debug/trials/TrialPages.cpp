#include "game/debug/panels/DebugPages.h"

namespace {

// Runs during static initialization; the second scene is added only if the first call succeeds.
const bool b_areTrialsListed =
    DebugPages::AddScene("Trials", "Trials", "Trials") && DebugPages::AddScene("Trials", "Older matches", "OlderMatch");

}  // namespace
