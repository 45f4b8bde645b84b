#pragma once

#include "engine/base/Enums.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/widgets/Anchor.h"
#include "game/ui/UIView.h"

#include <map>
#include <string>
#include <vector>

struct InAppPurchaseInfo;

// A named position. The first character of its name is the edge at which it makes room for the banner: "T" for top, "B"
// for bottom.
struct BannerPosition {
    std::string id;
    Ref<SceneObject> go;
    Ref<Anchor> anchor;
    void Bind(Binder& binder);
};

// Requests the banner on the title screen and in games, and provides the positions of UI elements with and without the
// banner. Elements that make room for it have a BannerUpdate.
class BannerViewController : public Component {
public:
    static inline Ref<BannerViewController> _Instance;
    static BannerViewController* GetInstance() { return _Instance; }
    static inline Event<> OnBannerUpdated{"BannerViewController.OnBannerUpdated"};  // the layout has to be updated

    enum class Position { Top, Bottom };

    // Returns null and logs an error for unknown names. `ipx`: use the position for tall screens with a border.
    SceneObject* GetbannerPosition(const std::string& id, bool ipx) const;
    bool TakesRoom() const { return b_showing && b_loaded; }
    void ShowBanner();
    void HideBanner();
    void RemoveBanner();  // after the player has bought the removal of ads
    static int BannerHeight_Native();

    void OnCreate() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

private:
    using Map = std::map<std::string, Ref<Anchor>>;
    static Map MapOf(const std::vector<BannerPosition>& positions);
    void addListener();
    void PlaceShown();
    void _OnBannerRequest() { b_loaded = false; }
    void _OnBannerLoaded();
    void _OnPurchaseSuccess(const InAppPurchaseInfo& pack);
    void _OnUpdatedView(UIView view);
    void _OnFinishedTweening();
    void UpdateLater() { b_pendingUpdate = true; }
    void d_OnBannerShow();
    void _OnBannerHide();

    Position position = Position::Top;
    std::vector<BannerPosition> l_bannerPosition_show, l_bannerPosition_hide, l_bannerPosition_hide_ipx;
    Map _bannerPosMap_show, _bannerPosMap_hide, _bannerPosMap_hide_ipx;
    bool b_showing = true;  // the banner is requested
    bool b_loaded = false;  // the last request has been completed
    bool b_pendingUpdate = false;
    bool d_show = false, d_hide = false;  // debug switches
};
constexpr EnumNames<BannerViewController::Position> NamesOf(BannerViewController::Position) {
    return {"Top", "Bottom"};
}
