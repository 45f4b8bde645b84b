// Navigation between the earlier match screens. Only developers can open them.

#include "game/match/rooms/NetConnectionTester.h"
#include "game/screens/root/UIController.h"

void UIController::Title_ReturnMP() { RemoveAllViews(UIView::MP_Start); }

void UIController::MP_StartSearch() { AddViewOnTop(UIView::MP_Search, false, false); }

void UIController::MP_CancelSearch() { RemoveAllViews(UIView::MP_Search); }

void UIController::ResultMP_Home() {
    RemoveAllViews(UIView::Surv_Result);
    if (NetConnectionTester::Instance) NetConnectionTester::Instance->Net_Disconnect();
}
