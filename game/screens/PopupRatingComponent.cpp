#include "game/screens/PopupRatingComponent.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(PopupRatingComponent);

void PopupRatingComponent::Bind(Binder& binder) {
    DialogComponent::Bind(binder);
    FIELD(btn_yes);
    FIELD(btn_no);
}

void PopupRatingComponent::OnCreate() {
    DialogComponent::OnCreate();
    Instance = this;
}

void PopupRatingComponent::Init(std::function<void()> _a_yes, std::function<void()> _a_no) {
    btn_yes->SetCallback(_a_yes);
    btn_no->SetCallback(_a_no);
    SetKeyActions(std::move(_a_yes), std::move(_a_no));
    m_keys.Add(btn_no, KeyboardMatrix::Horizontal());
    m_keys.Add(btn_yes, KeyboardMatrix::Horizontal().SetPriority(1));
}
