#pragma once

#include "engine/data/Field.h"

// A milestone reward: gems, or a number of tools of one type.
struct KeshGameAchi1Reward {
    enum class ItemType { none, rewind, remove, renew, upgrade };

    int gems = 0;
    ItemType itemType = ItemType::none;
    int itemCount = 0;

    bool IsGems() const { return itemType == ItemType::none; }

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(gems);
        FIELD(itemType);
        FIELD(itemCount);
    }
};
