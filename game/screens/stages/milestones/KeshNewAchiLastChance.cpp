#include "game/screens/stages/milestones/KeshNewAchiLastChance.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(KeshNewAchiLastChance);

void KeshNewAchiLastChance::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(btn_close);
}

void KeshNewAchiLastChance::OnCreate() {
    GenericMenuViewComponent::OnCreate();
    m_keys.Refill({btn_close}, KeyboardMatrix::Horizontal());
    if (btn_close) btn_close->SetCallback([this] { OnBack(); });
}
