#pragma once

#include "game/ui/TweenLabel.h"

// The player's gems, counted up or down to what they are now.
struct CoinCounter {
    static void Show(const Ref<Label>& label, int& shown);
    static void Update(const Ref<Label>& label, const Ref<TweenLabel>& tweener, int& shown);
};
