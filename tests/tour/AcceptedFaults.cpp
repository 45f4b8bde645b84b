#include "tests/tour/AcceptedFaults.h"

#include <algorithm>
#include <array>

namespace {

// All as a part of the reported line.
constexpr std::array ACCEPTED_FAULTS = {
    // What moves or disappears by itself. Some are rarely in the way: only in one language, or at one moment.
    "is partly hidden by StageGame/Front/Aims/Panel/Score/Finger",  // points at the aim
    "is partly hidden by StageGame/Front/Aims/Panel/Time/Finger",
    "is partly hidden by DailySignIn/Root/Tray",  // shows where the reward goes
    "is partly hidden by Trails/",                // a reward flying to its counter
    "is partly hidden by Theme_Loading_Game/",    // its clouds move over everything
    "Game/Root/Foot/Lesson/Second/Hand covers a cell",
    "/Sway/Ufo/Finger covers a cell",
    "crosses the edge of Match/Plaza/Root/Fit/Place/Square/Pigeon/",
    "is partly hidden by DailySignIn/Root/Toast",      // shows the received reward for two seconds
    "Game/Root/Foot/Lesson/First/Hand covers a cell",  // demonstrates a swipe
    "crosses the edge of Game/Root/Head/Saucer/Sky/",  // flies past
    "Game/Root/Head/NewBuilding/Plate/",               // disappears at the next touch
    // The rest stays where it is.
    "/Focus",                                        // of the arrow keys, around its button
    "Kesh_Game_Over/Root/Lost/Plate covers a cell",  // the stage is over
    "OtherGames/Fit/Root/Body covers a cell",        // opened by the player
    "OtherGames/Fit/Root/Body/Handle covers a cell",
    "OtherGames/Fit/Root/Body/Row/Others/Card",
    // A progress bar behind its number.
    "crosses the edge of Achievement/Root/Body/Plate/List/Rows/Row(Clone)/Bar/Fill",
    "crosses the edge of Kesh_Game_Over/Root/Lost/Head/Reached/Bar",
    "Kesh_StageMap/Root/Road/Way/Stages/",                            // the road continues beyond the screen
    "/Name crosses the edge of StageGame/Root/Result/",               // of a present, on its shadow
    "lies over Match/MP_Char/Root/Body/Fit/Side/Skills/",             // hidden behind the description of a skill
    "can't be pressed for Match/MP_Char/Root/Body/Fit/Side/Skills/",  // the same
    "can't be pressed for Popup/Root/Tools/",                         // uses the tool
    "lies over Popup/Root/Tools/",                                    // the same, with the frame of the arrow keys
    "Game/Root/Head/Gems/Beside/Extra can't be pressed for ",         // a question about a stuck board comes first
    "StageGame/Front/Aims/Panel/Items/Item can't be pressed for ",    // so does one about a lost or stuck stage
    "StageGame/Front/Aims/Panel/Time can't be pressed for ",
    "StageGame/Front/Aims/Panel/Score can't be pressed for ",
    "Popup/Root/Plate/Text is too small to read",   // the longest possible name of a player
    "Postcard/Card/Greeting is too small to read",  // the card is shown smaller than it is saved
    "Postcard/Card/Record/Text is too small to read",
};

constexpr std::array ACCEPTED_TAPS = {
    "/Figure/Touch does nothing",                              // hops, often between two looks of the check
    "MP_Char/Root/Body/Fit/Side/US/Ring(Clone) does nothing",  // the same, if this character is already selected
    "ClipCover/View/Around/Close does nothing",                // if the film is about to end by itself
    "ClipBanner/Stage opens nothing",                          // its figures play with the finger
    "Achievement/Root/Body/Plate/Toys opens nothing",          // plays for longer than the check watches it
    "/Swap/Cells/",              // of a board: cells only answer while a tool needs a target
    "Connecting can't be left",  // these screens close by themselves
    "Logging_In can't be left",
    "Theme_Loading_Game can't be left",
    "MP_Result can't be left",
    "Root/TapAnywhere does nothing",   // only ends a counting that is running
    "/Party does nothing",             // only ends a celebration that is running
    "Result/Golden does nothing",      // grey while there is no video
    "OtherGames/Fit/Root/Body/Tabs/",  // already selected
    "Theme/Root/Body/Place/Bottom/Sizes/4 does nothing",
    "Theme/Root/Body/Place/Bottom/Sizes/5 does nothing",
    "Theme/Root/Body/Place/Bottom/Sizes/6 does nothing",
    "/Clothes/Grid/Card(Clone) does nothing",        // already selected
    "/Clothes/Grid/Card(Clone) opens nothing",       // selects itself
    "Popup_Comment/Root/Plate/Yes leaves an error",  // no server for comments
    "Match/MP_Lobby/Root/Body/Fit/Side/Host/Start",  // not connected to a room
    "Match/MP_Result/Root/Body/Fit/Side/Room/Rematch",
    "Ufo takes taps before it can be seen there",  // its largest picture is the light below it
};

template <class List>
bool Holds(const List& list, const ScreenCheck::Fault& fault) {
    const std::string line = fault.s_place + " " + fault.s_what;
    return std::ranges::any_of(list, [&line](const char* part) { return line.find(part) != std::string::npos; });
}

}  // namespace

bool IsAccepted(const ScreenCheck::Fault& fault) { return Holds(ACCEPTED_FAULTS, fault); }
bool IsAcceptedTap(const ScreenCheck::Fault& fault) { return Holds(ACCEPTED_TAPS, fault); }

std::vector<ScreenCheck::Fault> FindUnexpectedFaults() {
    std::vector<ScreenCheck::Fault> faults = ScreenCheck::FindFaults();
    std::erase_if(faults, IsAccepted);
    return faults;
}
