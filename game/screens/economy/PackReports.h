#pragma once

#include "game/model/economy/PackStore.h"

#include <string_view>

// What is reported about packs that have reports of their own: the starter pack, larger boards, and no advertisements.
namespace PackReports {

void Asked(std::string_view pack);  // its dialog opens
void Ended(std::string_view pack, PackStore::Ending ending);

}  // namespace PackReports
