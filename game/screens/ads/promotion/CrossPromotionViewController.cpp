#include "game/screens/ads/promotion/CrossPromotionViewController.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/scene/Scenes.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Layout.h"
#include "game/model/player/AppConfigController.h"
#include "game/screens/ads/promotion/CrossPromotionCategoryBtn.h"
#include "game/screens/ads/promotion/CrossPromotionGenericBtn.h"
#include "game/screens/ads/promotion/CrossPromotionViewBtn.h"
#include "game/ui/TweenColor.h"
#include "game/ui/TweenTransform.h"
#include "game/ui/UITweenerAnimation.h"

REGISTER_COMPONENT(CrossPromotionViewController);

void CrossPromotionViewController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(go_cpRoot);
    FIELD(go_getRefBotBtnNormalContainer);
    FIELD(go_getRefBotBtnFeatureContainer);
    FIELD(go_getRefFullPageBtnContainer);
    FIELD(go_getRefFeatureBannerPage);
    FIELD(list_crossPromotionCategoryBtn);
    FIELD(go_botCPBtnList);
    FIELD(go_categoryList);
    FIELD(go_fullPageBanner);
    FIELD(go_fullPageIcon);
    FIELD(go_quitAppBtnSet);
    FIELD(go_inventedLine);
    FIELD(uiTable_fullPageBanner);
    FIELD(go_openCPIcon);
    FIELD(tt_page);
    FIELD(tc_bg);
    FIELD(btn_previousPage);
    FIELD(btn_nextPage);
    FIELD(tran_hide);
    FIELD(tran_start);
    FIELD(tran_end);
    FIELD(s_hotSpriteName);
    FIELD(s_newSpriteName);
    FIELD(btn_bubble);
    FIELD(twn_bubble);
    FIELD(currentState, {.readOnly = true});
    FIELD(currentCategory, {.readOnly = true});
    FIELD(currentPage, {.readOnly = true});
    binder.Method("finishTransform", this, &CrossPromotionViewController::finishTransform);
    binder.Method("backPreviousState", this, &CrossPromotionViewController::backPreviousState);
    binder.Method("activeCPUI", this, &CrossPromotionViewController::activeCPUI);
    binder.Method("isConnectinServer", this, &CrossPromotionViewController::isConnectinServer);
    binder.Method("showBubble", this, &CrossPromotionViewController::showBubble);
}

void CrossPromotionViewController::OnCreate() {
    if (_Instance && _Instance != this) {
        Log::Warning("More than 1 CrossPromotionViewController. Delete. Return.");
        return Object().DestroyNow();
    }
    _Instance = this;
    getBotCPBtn();
    getFullPageCPBtn();
    getCPBannerBtn();
    Listen(Layout::OnScreenResized, &CrossPromotionViewController::SpaceBanners);
}

void CrossPromotionViewController::OnFirstFrame() { StartRoutine(setCPState(State::Disable, false, true)); }

void CrossPromotionViewController::OnPause(bool paused) {
    if (!paused && currentState == State::SmallCP) updateBotPromotionBtn();
}

// --- games

void CrossPromotionViewController::Init() {
    const CPData* data = AppConfigController::GetInstance()->getCPData();
    if (!Ensure(data, "can not get current cp data")) return;
    constexpr auto TYPES = NamesOf(CPType{});
    for (const CPUnitData& unit : data->cpUnitData) {
        const auto type = std::ranges::find(TYPES, unit.cpType);
        if (!Ensure(type != TYPES.end(), "promotion: '{}' skipped, unknown cpType '{}'", unit.bundleID_GP, unit.cpType))
            continue;
        _cpTypeMap[static_cast<CPType>(type - TYPES.begin())].push_back(unit);
    }
    _inited = true;
}

const CrossPromotionViewController::Units& CrossPromotionViewController::UnitsOf(CPType type) const {
    static const Units none;
    const auto found = _cpTypeMap.find(type);
    return found == _cpTypeMap.end() ? none : found->second;
}

// --- loading queue

// If the button is already queued, it moves to the end with the new data.
void CrossPromotionViewController::queueBtnLoadingData(CrossPromotionGenericBtn& btn, CPUnitData data) {
    std::erase_if(_queuingLoadingBtnList, [&btn](const auto& queued) { return queued.first.Get() == &btn; });
    _queuingLoadingBtnList.emplace_back(&btn, std::move(data));
}

void CrossPromotionViewController::resetQueue() {
    StopRoutine("loadQueuingData");
    _queuingLoadingBtnList.clear();
}

void CrossPromotionViewController::startLoading() { StartRoutine(loadQueuingData(), "loadQueuingData"); }

Routine CrossPromotionViewController::loadQueuingData() {
    while (!_queuingLoadingBtnList.empty()) {
        co_await NextFrame{};
        if (_queuingLoadingBtnList.empty()) co_return;  // the queue has been emptied meanwhile
        const auto [btn, data] = _queuingLoadingBtnList.front();
        _queuingLoadingBtnList.erase(_queuingLoadingBtnList.begin());
        if (btn) btn->updateCPUnitData(data);
    }
}
