/*
 * Tracks whether a banner takes up room and supplies the matching anchor for each named position.
 * Ad, purchase and screen events change b_showing and b_loaded, and only both together select the
 * positions for a shown banner. After a change OnBannerUpdated makes the listeners fetch their
 * position again. Changes of the screen or camera only set b_pendingUpdate, which OnLateFrame
 * turns into a single new placement and notification.
 */
#include "game/screens/ads/BannerViewController.h"

#include "engine/base/Build.h"
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/draw/Screen.h"
#include "engine/platform/Device.h"
#include "engine/scene/Scenes.h"
#include "engine/widgets/Layout.h"
#include "engine/widgets/UiCamera.h"
#include "game/model/ads/AdsController.h"
#include "game/model/ads/adapters/BannerSize.h"
#include "game/model/economy/IAPController.h"
#include "game/model/player/PlayerData.h"
#include "game/screens/root/UIController.h"
#include "game/screens/root/UIController_Global.h"

// Runs before the components that request a position.
REGISTER_COMPONENT_ORDERED(BannerViewController, -100);

void BannerPosition::Bind(Binder& binder) {
    FIELD(id);
    FIELD(go);
    FIELD(anchor);
}

void BannerViewController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(position);
    FIELD(l_bannerPosition_show);
    FIELD(l_bannerPosition_hide);
    FIELD(l_bannerPosition_hide_ipx);
    // The debug switches and methods are bound in development builds only.
    if (!Build::IsDevelopment()) return;
    FIELD(d_show);
    FIELD(d_hide);
    binder.Method("d_OnBannerShow", this, &BannerViewController::d_OnBannerShow);
    binder.Method("_OnBannerHide", this, &BannerViewController::_OnBannerHide);
}

void BannerViewController::OnCreate() {
    // A second instance destroys itself before it adds listeners or fills maps, so the first one
    // stays in charge.
    if (_Instance && _Instance.Get() != this) {
        Log::Warning("More than 1 BannerViewController. Delete. Return.");
        return Object().Destroy();
    }
    _Instance = this;
    addListener();
    // The maps refer to the same anchors as the lists, so PlaceShown can move the anchors later
    // without rebuilding the maps.
    _bannerPosMap_show = MapOf(l_bannerPosition_show);
    _bannerPosMap_hide = MapOf(l_bannerPosition_hide);
    _bannerPosMap_hide_ipx = MapOf(l_bannerPosition_hide_ipx);
    PlaceShown();
}

void BannerViewController::addListener() {
    AdMediationController::OnBannerLoaded.Add(this, &BannerViewController::_OnBannerLoaded);
    AdMediationController::OnBannerRequest.Add(this, &BannerViewController::_OnBannerRequest);
    Layout::OnScreenResized.Add(this, &BannerViewController::UpdateLater);
    Listen(UIController::OnUpdatedView, &BannerViewController::_OnUpdatedView);
    Listen(UIController::OnFinishedTweening, &BannerViewController::_OnFinishedTweening);
    // Their objects were aligned with the upper edge before the screens reached their place.
    Listen(UIController_Global::OnOpenedWhileCovered, &BannerViewController::UpdateLater);
    IAPController::OnPurchaseSuccess.Add(this, &BannerViewController::_OnPurchaseSuccess);
}

// Among duplicate names the first one is used.
BannerViewController::Map BannerViewController::MapOf(const std::vector<BannerPosition>& positions) {
    Map map;
    for (const BannerPosition& one : positions) map.try_emplace(one.id, one.anchor);
    return map;
}

int BannerViewController::BannerHeight_Native() { return BannerSize::Height(Device::DotsPerInch(), Screen::Height()); }

// Positions at the banner's edge move by the height of the banner; the others keep their default place. The network
// reports the height in pixels; if it is unknown, a fraction of the screen height is used.
void BannerViewController::PlaceShown() {
    constexpr float DEFAULT_HEIGHT_SHARE = 0.095f;
    const bool isTop = position == Position::Top;
    const int native = BannerHeight_Native();
    for (const BannerPosition& one : l_bannerPosition_show) {
        if (!one.anchor) continue;
        // Both values are cleared first, because an earlier call may have set the fraction and
        // this one sets the offset, or the reverse; otherwise the two would add up.
        one.anchor->SetFraction({});
        one.anchor->SetOffset({});
        if (!one.id.starts_with(isTop ? 'T' : 'B')) continue;
        if (native < 1) {
            // Up is positive, so a position at the top moves down by 9.5% and one at the bottom
            // moves up by 9.5%.
            one.anchor->SetFraction({0, isTop ? -DEFAULT_HEIGHT_SHARE : DEFAULT_HEIGHT_SHARE});
            continue;
        }
        const SceneObject* parent = one.anchor->Object().Parent();
        // The screen is two world units high, and the offset is measured in the scale of the
        // parent. With a parent scale of 0.01 and 1000 pixels, a pixel is 2 / (0.01 * 1000) = 0.2
        // units, so a banner of 100 pixels moves the position by 20.
        const float unitsPerPixel = 2 / ((parent ? parent->Scale().y : 1) * static_cast<float>(Screen::Height()));
        const float pixels = isTop ? -AdsController::GetAdBannerHeight() : static_cast<float>(native);
        one.anchor->SetOffset({0, pixels * unitsPerPixel});
    }
    for (const BannerPosition& one : l_bannerPosition_show) {
        // Anchors that are inactive keep their new values but aren't recalculated here.
        if (one.anchor && one.anchor->IsActiveAndEnabled()) one.anchor->UpdateNow();
    }
}

SceneObject* BannerViewController::GetbannerPosition(const std::string& id, bool ipx) const {
    // The place for tall screens only matters while no banner takes room, and only for names that
    // have one; other names fall back to the ordinary hidden position.
    const Map& map = TakesRoom()                                  ? _bannerPosMap_show
                     : ipx && _bannerPosMap_hide_ipx.contains(id) ? _bannerPosMap_hide_ipx
                                                                  : _bannerPosMap_hide;
    const auto found = map.find(id);
    // A name can be known while its anchor is missing or gone, so both are checked.
    if (!Ensure(found != map.end() && found->second, "-BVC -GetbannerPosition() gameObject is Null")) return nullptr;
    return &found->second->Object();
}

// --- showing and hiding

void BannerViewController::ShowBanner() {
    // Once the ads have been removed, ShowBanner and HideBanner do nothing. RemoveBanner leaves
    // out this check, so it still works after the purchase.
    if (PlayerData::Instance().b_remove_ads) return;
    b_showing = true;
    if (b_loaded) {
        AdsController::ShowBanner();
    } else {
        // Nothing can be shown yet, so the request is withdrawn. A banner that loads afterwards
        // stays hidden until ShowBanner is called again, for example by _OnFinishedTweening.
        b_showing = false;
        if (AdsController::Instance) AdsController::Instance->RetryBannerLater();
    }
    OnBannerUpdated();
}

void BannerViewController::HideBanner() {
    if (PlayerData::Instance().b_remove_ads) return;
    // Before a banner has loaded, the request is left standing, so that _OnBannerLoaded can still
    // show it if the view allows it.
    if (b_loaded && b_showing) b_showing = false;
    AdsController::HideBanner();
    OnBannerUpdated();
}

void BannerViewController::RemoveBanner() {
    b_showing = false;
    AdsController::HideBanner();
    OnBannerUpdated();
}

void BannerViewController::_OnPurchaseSuccess(const InAppPurchaseInfo& pack) {
    if (pack.ID == "remove_ads") RemoveBanner();
}

void BannerViewController::_OnBannerLoaded() {
    b_loaded = true;
    PlaceShown();  // the height is only known after loading
    const bool isItsPlace = !UIController::Instance || UIController::Instance->CanShowBannerThisView();
    if (b_showing && isItsPlace)  // another screen may have opened since the request
        ShowBanner();
    else
        HideBanner();
}

// Hides the banner for these views without waiting for _OnFinishedTweening, which decides for
// every view.
void BannerViewController::_OnUpdatedView(UIView view) {
    constexpr UIView VIEWS_WITHOUT_BANNER[] = {UIView::Logging_In, UIView::Theme, UIView::Kesh_Describe,
                                               UIView::Kesh_WorldMapPanel, UIView::MP_Main};
    if (std::ranges::find(VIEWS_WITHOUT_BANNER, view) != std::end(VIEWS_WITHOUT_BANNER)) HideBanner();
}

void BannerViewController::_OnFinishedTweening() {
    if (UIController::Instance && UIController::Instance->CanShowBannerThisView())
        ShowBanner();
    else
        HideBanner();
}

// Changes the layout without calling the AdsController. The positions for a shown banner are still
// used only if b_loaded is set too.
void BannerViewController::d_OnBannerShow() {
    b_showing = true;
    OnBannerUpdated();
}

void BannerViewController::_OnBannerHide() {
    b_showing = false;
    OnBannerUpdated();
}

// --- each frame

void BannerViewController::OnFrame() {
    if (const UiCamera* handler = UiCamera::Current()) {
        for (const auto* positions : {&l_bannerPosition_show, &l_bannerPosition_hide, &l_bannerPosition_hide_ipx}) {
            for (const BannerPosition& one : *positions) {
                // Only anchors with another camera are touched, so frames without a change of
                // camera cause no new layout.
                if (!one.anchor || one.anchor->GetCamera() == handler->GetCamera()) continue;
                one.anchor->SetCamera(handler->GetCamera());
                one.anchor->UpdateNow();
                b_pendingUpdate = true;
            }
        }
    }
    // The exchange resets the switch, so that setting it once acts once.
    if (std::exchange(d_show, false)) {
        b_loaded = true;
        if (b_showing && UIController::Instance && UIController::Instance->CanShowBannerThisView()) ShowBanner();
    }
    if (std::exchange(d_hide, false)) {
        b_loaded = false;
        Log::Error("banner: hidden by the debug switch");
        HideBanner();
    }
}

void BannerViewController::OnLateFrame() {
    if (!std::exchange(b_pendingUpdate, false)) return;
    // The positions move first, because listeners of OnBannerUpdated copy them.
    PlaceShown();
    OnBannerUpdated();
}
