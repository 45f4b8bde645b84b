#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/records/InAppPurchaseInfo.h"
#include "game/screens/economy/shop/PricePill.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/UITweenerAnimation.h"
#include "game/ui/UIView.h"

#include <functional>
#include <string>

// The cards of the shop, one per pack. Each is a copy of a hidden template.

namespace ShopCards {
void ShowPicture(const Ref<SpriteWidget>& sprite, const std::string& id);  // uses the picture configured for the pack
void ShowInfo(const std::string& key);                                     // shows the text with this key in a popup
}  // namespace ShopCards

// A pack of gems.
class ShopBtn : public Component {
public:
    Ref<SpriteWidget> spr_bg;   // picture of the pack
    Ref<SpriteWidget> spr_gem;  // gem icon beside the amount
    Ref<Label> lbl_gem;         // amount
    Ref<GenericMenuViewBtn> btn;
    Ref<PricePill> pill;

    virtual void Init(const InAppPurchaseInfo& pack, std::function<void()> press);
    virtual void addListeners() {}
    virtual void removeListeners() {}

    void OnFirstFrame() override { addListeners(); }
    void OnDestroy() override { removeListeners(); }
    void Bind(Binder& binder) override;
};

// A pack of tools or continues. It has an info button, and hops after its purchase has been announced.
class ShopBtn2 : public ShopBtn {
public:
    Ref<UITweenerAnimation> uiAnim;
    Ref<GenericMenuViewBtn> btn_info;

    void Init(const InAppPurchaseInfo& pack, std::function<void()> press) override;
    void PlayBuyItemAnim();

    void addListeners() override;
    void Bind(Binder& binder) override;

private:
    void onPurchaseSuccess(const InAppPurchaseInfo& pack) { boughtID = pack.ID; }
    void OnFinishHideView(UIView view);

    InAppPurchaseInfo info;
    std::string boughtID;  // id of the last purchased pack, of any card
};

// A pack of hearts.
class ShopHeartsPackageBtn : public ShopBtn {};

// A pack that can be bought only once, with a name and a description.
class ShopPackageBtn : public Component {
public:
    Ref<TextureWidget> tex_title, tex_desc;  // pictures that contain text, if available
    Ref<SpriteWidget> spr_title, spr_bg;
    Ref<Label> lbl_title, lbl_desc;
    Ref<GenericMenuViewBtn> btn, genMenuBtn;
    Ref<PricePill> pill;
    InAppPurchaseInfo info;

    void Init(const InAppPurchaseInfo& pack, std::function<void()> press);
    void showinfo();
    void Bind(Binder& binder) override;
};
