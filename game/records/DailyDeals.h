#pragma once

#include <string>

// One deal of the day.
struct DailyDeals {
    int Index = 0;
    std::string Item;      // "Rewind", "Remove", "Renew", "Upgrade" or "Ticket"
    std::string Key;       // its name in reports
    int Value = 0;         // step of the price, in gems
    int Min = 0, Max = 0;  // how many; the upper end is left out
    int Precent = 0;
    bool Selected = false;  // bought today
    int Times = 0;          // today's number
    int Price = 0;          // today's price, in gems

    template <class Binder>
    void Bind(Binder& binder) {
        binder.Field("Index", Index);
        binder.Field("Item", Item);
        binder.Field("Key", Key);
        binder.Field("Value", Value);
        binder.Field("Min", Min);
        binder.Field("Max", Max);
        binder.Field("Precent", Precent);
        binder.Field("Selected", Selected);
        binder.Field("Times", Times);
        binder.Field("Price", Price);
    }
};
