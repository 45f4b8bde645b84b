#pragma once

#include "engine/data/Field.h"

#include <string>

// A pending purchase: a character, a character's next level or a skin that was requested but not paid yet. See
// PendingPurchases.
struct PendingPurchase {
    std::string s_cID;
    std::string s_skin = {};  // empty: the character itself
    int i_level = 1;
    int i_gems = 0;
    bool b_isAwaited = false;  // waiting for the server's answer; not saved

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(s_cID);
        FIELD(s_skin);
        FIELD(i_level);
        FIELD(i_gems);
    }
};
