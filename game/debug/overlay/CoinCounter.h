#pragma once

#include "game/ui/TweenLabel.h"

// Shows the player's gems and counts up or down to changes.
struct CoinCounter {
    static void Show(const Ref<Label>& label, int& shown);
    static void Update(const Ref<Label>& label, const Ref<TweenLabel>& tweener, int& shown);
};
