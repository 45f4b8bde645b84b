#pragma once

#include "engine/data/Field.h"

#include <string>

// How many videos were watched for an item.
struct AdData {
    int i_count = 0;
    std::string s_ID;

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(i_count);
        FIELD(s_ID);
    }
};
