#include "game/screens/ads/BannerUpdate.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "game/model/economy/IAPController.h"
#include "game/model/shell/Callback.h"
#include "game/screens/TopComponent.h"
#include "game/screens/ads/BannerViewController.h"
#include "game/screens/root/UIController.h"

// Runs after the anchors of the positions have been updated.
REGISTER_COMPONENT_ORDERED(BannerUpdate, 100);

void BannerUpdate::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(id);
    FIELD(runOnce);
    FIELD(ignoreIphoneXBorder);
}

// Also updates when shown again, because events are missed while the object is inactive.
void BannerUpdate::OnEnable() {
    updateSetting();
    Listen(BannerViewController::OnBannerUpdated, &BannerUpdate::updateSetting);
    Listen(TopComponent::onAdsBtnShow, &BannerUpdate::updateSetting);
    Listen(IAPController::OnPurchaseSuccess, &BannerUpdate::_onPurchaseSuccess);
}

void BannerUpdate::OnFrame() {
    if (!runOnce) updateSetting();
}

void BannerUpdate::updateSetting() {
    const BannerViewController* places = BannerViewController::GetInstance();
    const SceneObject* target = places ? places->GetbannerPosition(id, !ignoreIphoneXBorder) : nullptr;
    HandleSpecialCase(id);
    if (target) return UIAdaption(target);
    Log::Error("banner: position '{}' not found, used by '{}'", id, Object().Path());
}

// Lets stages update the layout of their title and board.
void BannerUpdate::HandleSpecialCase(const std::string& m_Id) const {
    UIController* screens = UIController::Instance;
    if (!screens || !screens->CanShowBannerThisView() || m_Id != id) return;
    OnSpecialCase();
}

void BannerUpdate::UIAdaption(const SceneObject* target) { Object().SetPosition(target->Position()); }

void BannerUpdate::_onPurchaseSuccess(const InAppPurchaseInfo& pack) {
    if (pack.ID == "remove_ads") updateSetting();
}
