/*
 * Puts a number on a note and removes the note's view when its button is pressed. The button is
 * bound once at creation, so Init can be called again just to change the number.
 */
#include "game/ui/screens/PopupNotes.h"

#include "engine/data/Binder.h"
#include "engine/widgets/Label.h"
#include "game/ui/screens/root/UIController.h"

REGISTER_COMPONENT(PopupItemBuySus);
REGISTER_COMPONENT(PopupContinueBuySus);

void PopupNote::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(lbl_num);
    FIELD(btn_confirm);
}

void PopupNote::OnCreate() {
    GenericMenuViewComponent::OnCreate();
    btn_confirm->SetCallback([this] { Close(); });
}

void PopupNote::Init(int num) {
    // Without a label the number is dropped and the note still works.
    if (lbl_num) lbl_num->SetText(std::to_string(num));
}

void PopupNote::Close() { UIController::Instance->RemoveAllViews(m_view); }
