#include "game/screens/KeshStopCollectingComponent.h"

#include "engine/data/Binder.h"
#include "game/model/services/QorvinGDPRUtils.h"
#include "game/model/sound/AudioSet.h"
#include "game/screens/root/UIController.h"

REGISTER_COMPONENT(KeshStopCollectingComponent);

void KeshStopCollectingComponent::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(btn_confirm);
    FIELD(btn_cancel);
    FIELD(btn_around);
}

void KeshStopCollectingComponent::OnCreate() {
    GenericMenuViewComponent::OnCreate();
    const auto close = [] {
        AudioSet::playGenericSFX();
        UIController::Instance->RemoveAllViews(UIView::Kesh_StopCollectingDialog);
    };
    btn_confirm->SetCallback([close] {
        QorvinGDPRUtils::setGDPRAgreedAdStayInformed(false);
        close();
    });
    btn_cancel->SetCallback(close);
    btn_around->SetCallback(close);
}

void KeshStopCollectingComponent::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    m_keys.Refill({btn_cancel, btn_confirm}, KeyboardMatrix::Horizontal());
}

void KeshStopCollectingComponent::OnEnter() { m_keys.i_selected == -1 ? OnBack() : m_keys.Press(); }
