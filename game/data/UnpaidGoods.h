#pragma once

#include "engine/data/Field.h"

#include <string>

// The game server gives characters and clothes; their gems are paid here, once it has answered. What is asked for is
// noted before: should the game end in between, the next run's login pays for what has come.
namespace UnpaidGoods {

struct Goods {
    std::string s_cID;
    std::string s_skin = {};  // none: the character himself
    int i_level = 1;
    int i_gems = 0;

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(s_cID);
        FIELD(s_skin);
        FIELD(i_level);
        FIELD(i_gems);
    }
};

void Note(const Goods& goods);
void Forget();  // the caller pays, and saves
void PayWhatCame();

}  // namespace UnpaidGoods
