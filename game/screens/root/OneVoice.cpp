#include "game/screens/root/OneVoice.h"

void OneVoice::Follow(bool isBoardSeen, bool isPlayerBusy) {
    b_isBoardSeen = isBoardSeen;
    b_isPlayerBusy = isPlayerBusy;
}

bool OneVoice::HasHint() {
    std::erase_if(l_hints, [](const Ref<SceneObject>& hint) { return !hint || !hint->IsActiveSelf(); });
    return !l_hints.empty();
}

bool OneVoice::IsQuiet() { return b_isBoardSeen && !b_isPlayerBusy && !HasHint(); }

bool OneVoice::Show(const Ref<SceneObject>& hint) {
    if (!hint) return false;
    if (hint->IsActiveSelf()) return true;
    if (!IsQuiet()) return false;
    hint->SetActive(true);
    l_hints.push_back(hint);
    return true;
}

void OneVoice::Hush() {
    for (const Ref<SceneObject>& hint : std::exchange(l_hints, {})) {
        if (hint) hint->SetActive(false);
    }
}
