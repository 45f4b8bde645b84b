#include "game/screens/root/HintManager.h"

void HintManager::Update(bool isBoardSeen, bool isPlayerBusy) {
    b_isBoardSeen = isBoardSeen;
    b_isPlayerBusy = isPlayerBusy;
}

bool HintManager::HasHint() {
    std::erase_if(l_hints, [](const Ref<SceneObject>& hint) { return !hint || !hint->IsActiveSelf(); });
    return !l_hints.empty();
}

bool HintManager::CanShowHint() { return b_isBoardSeen && !b_isPlayerBusy && !HasHint(); }

bool HintManager::Show(const Ref<SceneObject>& hint) {
    if (!hint) return false;
    if (hint->IsActiveSelf()) return true;
    if (!CanShowHint()) return false;
    hint->SetActive(true);
    l_hints.push_back(hint);
    return true;
}

void HintManager::HideHints() {
    for (const Ref<SceneObject>& hint : std::exchange(l_hints, {})) {
        if (hint) hint->SetActive(false);
    }
}
