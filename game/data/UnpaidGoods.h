#pragma once

#include "engine/data/Field.h"

#include <string>

// The game server gives characters and clothes; their gems are paid here, once it has answered. What is asked for is
// noted in the player's record before. Should the answer be lost, the next login tells what has come, and that is
// paid then.
namespace UnpaidGoods {

struct Goods {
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

void Note(Goods goods);           // unless they cost no gems
void Forget(const Goods& goods);  // the caller pays, and saves
void StopAwaiting(const Goods& goods);
void PayWhatCame();

}  // namespace UnpaidGoods
