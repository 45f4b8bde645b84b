#include "game/screens/root/HintManager.h"

#include "engine/base/Clock.h"

void HintManager::Update(bool isBoardSeen, bool isPlayerBusy) {
    b_isBoardSeen = isBoardSeen;
    b_isPlayerBusy = isPlayerBusy;
    std::erase_if(l_hints, [](const Hint& hint) {
        if (hint.IsSeen() && hint.m_isNeeded()) return false;
        if (hint.m_object) hint.m_object->SetActive(false);
        return true;
    });
}

bool HintManager::HasHint() { return std::ranges::any_of(l_hints, &Hint::IsSeen); }

bool HintManager::HasHintIn(const SceneObject& place) {
    return std::ranges::any_of(l_hints, [&place](const Hint& hint) {
        const SceneObject* object = hint.IsSeen() ? hint.m_object.Get() : nullptr;
        while (object && object != &place) object = object->Parent();
        return object != nullptr;
    });
}

bool HintManager::CanShowHint() { return b_isBoardSeen && !b_isPlayerBusy && !HasHint(); }

bool HintManager::Show(const Ref<SceneObject>& hint, Need isNeeded) {
    if (!hint) return false;
    if (!hint->IsActiveInHierarchy() && !CanShowHint()) return false;
    std::erase_if(l_hints, [&hint](const Hint& one) { return one.m_object == hint; });
    hint->SetActive(true);
    if (!hint->IsActiveInHierarchy()) {
        hint->SetActive(false);
        return false;
    }
    l_hints.push_back({hint, std::move(isNeeded)});
    return true;
}

HintManager::Need HintManager::For(float seconds) {
    return [end = Clock::GameTime() + static_cast<double>(seconds)] { return Clock::GameTime() < end; };
}

void HintManager::HideHints() {
    for (const Hint& hint : std::exchange(l_hints, {})) {
        if (hint.m_object) hint.m_object->SetActive(false);
    }
}
