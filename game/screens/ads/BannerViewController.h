#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/widgets/Anchor.h"
#include "game/ui/UIView.h"

#include <map>
#include <string>
#include <vector>

struct InAppPurchaseInfo;

// A place by name. Its first letter says which edge it gives way at: "T" the upper, "B" the lower one.
struct BannerPosition {
    std::string id;
    Ref<SceneObject> go;
    Ref<Anchor> anchor;
    void Bind(Binder& binder);
};

// Wants the banner on the title and in games, and knows where things lie with it and without it. Whoever makes
// room carries a BannerUpdate.
class BannerViewController : public Component {
public:
    static inline Ref<BannerViewController> _Instance;
    static BannerViewController* GetInstance() { return _Instance; }
    static inline Event<> OnBannerUpdated{"BannerViewController.OnBannerUpdated"};  // lay out again

    enum class Position { Top, Bottom };

    // None after an error for an unknown name. ipx: for what keeps clear of a tall screen's border.
    SceneObject* GetbannerPosition(const std::string& id, bool ipx) const;
    void ShowBanner();
    void HideBanner();
    void RemoveBanner();  // it was bought off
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
    void _OnScreenChanged() { b_pendingUpdate = true; }
    void d_OnBannerShow();
    void _OnBannerHide();

    Position position = Position::Top;
    std::vector<BannerPosition> l_bannerPosition_show, l_bannerPosition_hide, l_bannerPosition_hide_ipx;
    Map _bannerPosMap_show, _bannerPosMap_hide, _bannerPosMap_hide_ipx;
    bool b_showing = true;  // wanted
    bool b_loaded = false;  // since the last request
    bool b_pendingUpdate = false;
    bool d_show = false, d_hide = false;  // for developers
};
constexpr std::array<std::string_view, 2> NamesOf(BannerViewController::Position) { return {"Top", "Bottom"}; }
