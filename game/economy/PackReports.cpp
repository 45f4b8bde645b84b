/*
 * Turns the course of a purchase into statistics: Asked when it begins, Ended with its outcome.
 * Packs unknown to both are ignored, and board packs are reported only when asked for.
 */
#include "game/economy/PackReports.h"

#include "game/services/FlurryController.h"
#include "game/services/VantorController.h"

namespace {

constexpr std::string_view STARTER = "special_offer", NO_ADS = "remove_ads";

// An empty result means that the pack isn't one of boards, so Asked sends nothing.
std::string_view BoardsOf(std::string_view pack) {
    return pack == "expand_board_5"       ? "5x5"
           : pack == "expand_board_6"     ? "6x6"
           : pack == "expand_board_5and6" ? "5x5 + 6x6"
                                          : "";
}

}  // namespace

void PackReports::Asked(std::string_view pack) {
    if (pack == STARTER) VantorController::ReportStarpackShow("1");
    if (pack == NO_ADS) {
        // Set before the report, so that it is in place when the report is made.
        VantorController::NoAdsSource = std::string("2");  // only the shop sells it
        VantorController::ReportRemoveAds("1");
    }
    if (const std::string_view boards = BoardsOf(pack); !boards.empty()) FlurryController::Report_Expand_Buy(boards);
}

void PackReports::Ended(std::string_view pack, PackStore::Ending ending) {
    const bool isBought = ending == PackStore::Ending::Bought, isCalledOff = ending == PackStore::Ending::CalledOff;
    if (pack == STARTER) {
        // Called off gives a click "1" and no result. Otherwise the click is "2", followed by "1"
        // for bought or "0" for failed.
        VantorController::ReportStarpackClick(isCalledOff ? "1" : "2");
        if (!isCalledOff) VantorController::ReportStarpackBuyresult(isBought ? "1" : "0");
    }
    // Continues the "1" from Asked with "2" for bought or "3" for failed; nothing follows if
    // called off.
    if (pack == NO_ADS && !isCalledOff) VantorController::ReportRemoveAds(isBought ? "2" : "3");
}
