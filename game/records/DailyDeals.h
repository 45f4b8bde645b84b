#pragma once

#include "engine/data/Field.h"

#include <string>

// A daily deal.
struct DailyDeals {
    int Index = 0;
    std::string Item{};    // "Rewind", "Remove", "Renew", "Upgrade" or "Ticket"
    std::string Key{};     // its name in reports
    int Value = 0;         // price increment in gems
    int Min = 0, Max = 0;  // range of the quantity, excluding Max
    int Precent = 0;
    bool Selected = false;  // bought today
    int Times = 0;          // today's quantity
    int Price = 0;          // today's price in gems

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(Index);
        FIELD(Item);
        FIELD(Key);
        FIELD(Value);
        FIELD(Min);
        FIELD(Max);
        FIELD(Precent);
        FIELD(Selected);
        FIELD(Times);
        FIELD(Price);
    }
};
