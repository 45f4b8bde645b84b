#pragma once

#include "game/model/economy/PackStore.h"

#include <string_view>

// Analytics for packs with their own events: the starter pack, larger boards, and the removal of ads.
namespace PackReports {

void ReportShown(std::string_view pack);  // the purchase dialog has opened
void ReportOutcome(std::string_view pack, PackStore::Outcome outcome);

}  // namespace PackReports
