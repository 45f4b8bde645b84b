/*
 * Writes the player's i_coins to a label, either at once or through a tween.
 */
#include "game/debug/overlay/CoinCounter.h"

#include "engine/data/Format.h"
#include "game/model/player/PlayerData.h"

void CoinCounter::Show(const Ref<Label>& label, int& shown) {
    shown = PlayerData::Instance().i_coins;
    if (label) label->SetText(std::to_string(shown));
}

void CoinCounter::Update(const Ref<Label>& label, const Ref<TweenLabel>& tweener, int& shown) {
    const int gems = PlayerData::Instance().i_coins;
    if (shown == gems || !label || !tweener) return;
    // Stored before the tween ends, so that the next calls don't restart it.
    shown = gems;
    // Starting from the visible text lets a change during a running tween continue from there.
    tweener->from = Parse::Int(label->Text()).value_or(0);
    tweener->to = gems;
    tweener->ResetToBeginning();
    tweener->PlayForward();
}
