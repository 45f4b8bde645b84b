#include "game/screens/root/HintManager.h"

#include "engine/base/Clock.h"
#include "engine/widgets/Layout.h"

REGISTER_COMPONENT(Hint);

// A new window moves what it points at.
void Hint::OnCreate() { Listen(Layout::OnScreenResized, &Hint::Hide); }

void HintManager::Update(std::optional<UIView> screen, bool isPlayerBusy) {
    const bool isSameScreen = std::exchange(m_screen, screen) == screen;
    b_isPlayerBusy = isPlayerBusy;
    if (!isSameScreen || !HasHint() || !m_isNeeded()) HideHints();
}

bool HintManager::HasHintIn(const SceneObject& place) {
    const SceneObject* object = HasHint() ? &m_hint->Object() : nullptr;
    while (object && object != &place) object = object->Parent();
    return object != nullptr;
}

bool HintManager::CanShowHint(UIView screen) { return m_screen == screen && !b_isPlayerBusy && !HasHint(); }

bool HintManager::Show(const Ref<Hint>& hint, Need isNeeded, UIView screen) {
    if (!hint || !CanShowHint(screen)) return false;
    HideHints();
    m_hint = hint;
    m_isNeeded = std::move(isNeeded);
    hint->Object().SetActive(true);
    if (!HasHint()) HideHints();  // its place can't be seen
    return m_hint.Get() != nullptr;
}

HintManager::Need HintManager::For(float seconds) {
    return [end = Clock::GameTime() + static_cast<double>(seconds)] { return Clock::GameTime() < end; };
}

void HintManager::HideHints() {
    if (const Ref<Hint> hint = std::exchange(m_hint, nullptr)) hint->Hide();
    m_isNeeded = nullptr;
}
