/*
 * Turns the opening and the outcome of a pack sale into analytics events, chosen by the pack's id;
 * ids without events of their own send nothing. GemPackStore calls ReportShown just before it
 * opens the dialog and ReportOutcome when a sale ends, which can also happen without a dialog.
 */
#include "game/screens/economy/PackReports.h"

#include "game/model/services/FlurryController.h"
#include "game/model/services/VantorController.h"

namespace {

constexpr std::string_view STARTER_PACK = "special_offer", NO_ADS = "remove_ads";

struct Boards {
    std::string_view s_pack, s_sides, s_code;
};
constexpr Boards BOARDS[]{
    {"expand_board_5", "5x5", "1"}, {"expand_board_6", "6x6", "2"}, {"expand_board_5and6", "5x5 + 6x6", "3"}};

const Boards* BoardsOf(std::string_view pack) {
    const auto* found = std::ranges::find(BOARDS, pack, &Boards::s_pack);
    return found == std::end(BOARDS) ? nullptr : found;
}

bool IsFromThemes() { return VantorController::CurtTrailEndBuySource == "2"; }

}  // namespace

void PackReports::ReportShown(std::string_view pack) {
    if (pack == STARTER_PACK) VantorController::ReportStarpackShow("1");
    if (pack == NO_ADS) {
        // Set before the report below, so the source is in place when that is sent.
        VantorController::NoAdsSource = std::string("2");  // source "2": it is only sold in the shop
        VantorController::ReportRemoveAds("1");
    }
    if (const Boards* boards = BoardsOf(pack)) {
        FlurryController::Report_Expand_Buy(boards->s_sides);
        if (IsFromThemes()) VantorController::ReportExpandPanelClick(boards->s_code);
    }
}

void PackReports::ReportOutcome(std::string_view pack, PackStore::Outcome outcome) {
    const bool isBought = outcome == PackStore::Outcome::Bought, isCancelled = outcome == PackStore::Outcome::Cancelled;
    if (pack == STARTER_PACK) {
        // A cancelled sale sends click "1" and no result; a refused one sends click "2" and result
        // "0".
        VantorController::ReportStarpackClick(isCancelled ? "1" : "2");
        if (!isCancelled) VantorController::ReportStarpackBuyresult(isBought ? "1" : "0");
    }
    if (const Boards* boards = BoardsOf(pack); boards && IsFromThemes() && !isCancelled)
        VantorController::ReportTrailEndIapResult(boards->s_code, isBought ? "1" : "2");
    // Continues the codes of ReportShown: "1" is shown, "2" bought, "3" neither bought nor
    // cancelled.
    if (pack == NO_ADS && !isCancelled) VantorController::ReportRemoveAds(isBought ? "2" : "3");
}
