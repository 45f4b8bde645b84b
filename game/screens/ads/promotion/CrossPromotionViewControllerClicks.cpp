// Actions of the buttons in the drawer.
#include "engine/platform/Platform.h"
#include "game/model/services/AnalyticsController.h"
#include "game/model/shell/PlatformSettings.h"
#include "game/screens/ads/promotion/CPController.h"
#include "game/screens/ads/promotion/CrossPromotionViewController.h"
#include "game/screens/ads/promotion/PromotionAddress.h"

void CrossPromotionViewController::clickedViewBtn(CrossPromotionViewBtnType cpvb) {
    switch (cpvb) {
        case CrossPromotionViewBtnType::ToggleCP: return toggleCPPage();
        case CrossPromotionViewBtnType::PreviousPage: return clickedPreviousPage();
        case CrossPromotionViewBtnType::NextPage: return clickedNextPage();
        case CrossPromotionViewBtnType::QuitApp: return Platform::Quit();
        case CrossPromotionViewBtnType::StayApp: return backPreviousState();
    }
}

void CrossPromotionViewController::toggleCPPage() {
    if (currentState == State::FullScreenCP) {
        StartRoutine(setCPState(needQuitAppBtnSet ? State::HideCP : State::SmallCP));
    } else if (currentState == State::SmallCP) {
        StartRoutine(setCPState(State::FullScreenCP));
    }
}

void CrossPromotionViewController::clickedCategory(Category type) {
    if (type == currentCategory) return;
    currentCategory = type;
    if (type == Category::Games) currentPage = 0;
    updateCategoryBtn();
    updateFullPagePromotion();
    AnalyticsController::LogEvent("CP System", "Category Clicked", NameOf(type));
}

void CrossPromotionViewController::clickedPreviousPage() {
    if (currentPage <= 0) return;
    --currentPage;
    updateFullPagePromotion();
    btnChecking();
}

void CrossPromotionViewController::clickedNextPage() {
    if (currentPage >= currentCategoryOwnedPage - 1) return;
    ++currentPage;
    updateFullPagePromotion();
    btnChecking();
}

void CrossPromotionViewController::clickedGenericBtn(const CPUnitData& cud) {
    const CPUnitData unit = cud;  // copied, because the card may get new data before this function returns
    const std::string bundleID = CPController::getBundleID(unit);
    const bool installed = CPController::isAppInstalled(unit.urlScheme, bundleID);
    const std::string link =
        CPController::getDynamicLink(unit, NameOf(currentCategory), NameOf(currentState), installed);
    const bool isThisGame = unit.urlScheme == PlatformSettings::GetCurrentPlatformInfo()->urlScheme;
    if (link.empty() && installed && isThisGame) return;

    AnalyticsController::LogEvent("CP System", unit.cpType + (installed ? " - Switch App" : " - To App Store"),
                                  bundleID);
    if (!link.empty())
        PromotionAddress::Open(link);
    else if (!installed)
        PromotionAddress::Open(unit.storeURL);
    else
        CPController::openInstalledApp(unit.urlScheme, bundleID);
}
