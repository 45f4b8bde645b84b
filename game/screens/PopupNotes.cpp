#include "game/screens/PopupNotes.h"

#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/widgets/Label.h"
#include "game/screens/root/UIController.h"

REGISTER_COMPONENT(PopupItemBuySus);
REGISTER_COMPONENT(PopupContinueBuySus);

void PopupNote::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(lbl_num);
    FIELD(l_others);
    FIELD(btn_confirm);
}

void PopupNote::OnCreate() {
    GenericMenuViewComponent::OnCreate();
    btn_confirm->SetCallback([this] { Close(); });
}

void PopupNote::Init(int num) {
    const std::string text = "× " + Format::Number(num, "N0");
    if (lbl_num) lbl_num->SetText(text);
    for (const Ref<Label>& other : l_others) other->SetText(text);
}

void PopupNote::Close() { UIController::Instance->RemoveAllViews(m_view); }
