/*
 * Registers the top bar as a component and ties its diamond label and the label's tween to the
 * names under which Binder knows them.
 */
#include "game/ui/screens/TopBarBaseController.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(TopBarBaseController);

void TopBarBaseController::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("lbl_diamonds", lbl_diamonds);
    binder.Field("twn_sharedTopBar", twn_sharedTopBar);
}
void TopBarBaseController::RefreshTopUIData() {}
void TopBarBaseController::UpdateHeart(bool) {}
void TopBarBaseController::UpdateDiamonds(bool) {}
void TopBarBaseController::UpdateTicket(bool) {}
void TopBarBaseController::HideTopBar() {}
void TopBarBaseController::ShowTopBar() {}
