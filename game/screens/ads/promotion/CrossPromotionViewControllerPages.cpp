// The expanded drawer: two tabs, one with banners and one with icons.
#include "engine/widgets/Grid.h"
#include "game/rules/random/Picks.h"
#include "game/screens/ads/promotion/CrossPromotionCategoryBtn.h"
#include "game/screens/ads/promotion/CrossPromotionGenericBtn.h"
#include "game/screens/ads/promotion/CrossPromotionViewBtn.h"
#include "game/screens/ads/promotion/CrossPromotionViewController.h"
#include "game/ui/WhenWide.h"

#include <strings.h>

namespace {

std::vector<Ref<CrossPromotionGenericBtn>> ButtonsBelow(SceneObject& container) {
    container.SetActive(true);
    const auto found = container.GetAllInChildren<CrossPromotionGenericBtn>();
    container.SetActive(false);
    return {found.begin(), found.end()};
}

}  // namespace

void CrossPromotionViewController::getFullPageCPBtn() {
    list_fullPage_crossPromotionBtn = ButtonsBelow(*go_getRefFullPageBtnContainer);
}

void CrossPromotionViewController::getCPBannerBtn() {
    list_fullPage_Banner = ButtonsBelow(*go_getRefFeatureBannerPage);
}

CrossPromotionCategoryType CrossPromotionViewController::getCPCategoryType(std::string_view s) {
    for (const Category type : {Category::Feature, Category::Games}) {
        const std::string_view name = NameOf(type);
        if (s.size() == name.size() && strncasecmp(s.data(), name.data(), name.size()) == 0) return type;
    }
    return Category::None;
}

CPType CrossPromotionViewController::getCPTypeByCategoryType(Category type) {
    switch (type) {
        case Category::Feature: return CPType::Banner_Panel_Horizontal;
        case Category::Games: return CPType::Icon_Panel;
        case Category::None: break;
    }
    return CPType::Banner_Panel_FullScreen;
}

// --- contents

void CrossPromotionViewController::enableCategoryBar(bool b) {
    go_categoryList->SetActive(b);
    if (!b) return;
    currentCategory = Category::Feature;
    updateCategoryBtn();
}

void CrossPromotionViewController::enablePromotionInfo(bool b) {
    if (b) return updateFullPagePromotion();
    enableFeaturePage(false);
    enableIconPage(false);
}

void CrossPromotionViewController::enableFeaturePage(bool b) { go_fullPageBanner->SetActive(b); }

void CrossPromotionViewController::enableIconPage(bool b) {
    go_fullPageIcon->SetActive(b);
    if (!b) return;
    resetQueue();
    updateCategoryPageData();
    loadFullPageIcon();
}

void CrossPromotionViewController::featurePageUpdate() {
    resetQueue();
    updateCategoryPageData();
    loadFullScreenPage();
}

void CrossPromotionViewController::updateFullPagePromotion() {
    switch (currentCategory) {
        case Category::Games:
            enableFeaturePage(false);
            enableIconPage(true);
            return btnChecking();
        case Category::Feature:
            enableFeaturePage(true);
            enableIconPage(false);
            return featurePageUpdate();
        case Category::None: return;
    }
}

void CrossPromotionViewController::updateCategoryPageData() {
    if (!_inited) return;
    const Units& units = UnitsOf(getCPTypeByCategoryType(currentCategory));
    if (currentCategory == Category::Games) {
        const size_t slots = list_fullPage_crossPromotionBtn.size();
        currentCategoryOwnedPage = slots ? static_cast<int>((units.size() + slots - 1) / slots) : 0;
    } else if (currentCategory == Category::Feature) {
        list_currentFullPageBanner = units;
        const size_t slots = list_fullPage_Banner.size();
        if (units.size() <= slots) return;
        GenericUtils::Shuffle(list_currentFullPageBanner);  // random selection: shuffle, then keep the first ones
        list_currentFullPageBanner.resize(slots);
    }
}

void CrossPromotionViewController::loadFullScreenPage() {
    if (list_currentFullPageBanner.empty()) return;
    go_quitAppBtnSet->SetActive(needQuitAppBtnSet);
    for (size_t i = 0; i < list_fullPage_Banner.size(); ++i) {
        CrossPromotionGenericBtn& slot = *list_fullPage_Banner[i];
        const bool hasUnit = i < list_currentFullPageBanner.size();
        slot.SetEnabled(hasUnit);
        if (!hasUnit) continue;
        queueBtnLoadingData(slot, list_currentFullPageBanner[i]);
        slot.readyLoadingIcon();
    }
    startLoading();
    SpaceBanners();
    uiTable_fullPageBanner->Reposition();
}

// Wide windows show two in a line.
void CrossPromotionViewController::SpaceBanners() {
    const bool isWide = WhenWide::IsWide(*go_fullPageBanner);
    uiTable_fullPageBanner->v2_padding = {isWide ? 8.0f : 0, needQuitAppBtnSet ? 5.0f : isWide ? 24 : 8};
    uiTable_fullPageBanner->MarkForReposition();
}

void CrossPromotionViewController::loadFullPageIcon() {
    const Units& units = UnitsOf(getCPTypeByCategoryType(currentCategory));
    const size_t slots = list_fullPage_crossPromotionBtn.size();
    for (size_t i = 0; i < slots; ++i) {
        CrossPromotionGenericBtn& slot = *list_fullPage_crossPromotionBtn[i];
        const size_t unit = i + slots * static_cast<size_t>(currentPage);
        slot.enableBtn(unit < units.size());
        if (unit >= units.size()) continue;
        queueBtnLoadingData(slot, units[unit]);
        slot.readyLoadingIcon();
    }
    startLoading();
}

void CrossPromotionViewController::updateCategoryBtn() {
    for (const auto& tab : list_crossPromotionCategoryBtn) tab->updateIcon();
}

void CrossPromotionViewController::btnChecking() {
    btn_previousPage->enableBtn(currentPage > 0);
    btn_nextPage->enableBtn(currentPage < currentCategoryOwnedPage - 1);
}
