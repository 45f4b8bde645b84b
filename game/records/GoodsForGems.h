#pragma once

#include "engine/data/Field.h"

#include <string>

// A character, his next level or clothes of his, asked for but not paid yet; see UnpaidGoods.
struct GoodsForGems {
    std::string s_cID;
    std::string s_skin = {};  // none: the character himself
    int i_level = 1;
    int i_gems = 0;
    bool b_isAwaited = false;  // the answer may still come, in this run

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(s_cID);
        FIELD(s_skin);
        FIELD(i_level);
        FIELD(i_gems);
    }
};
