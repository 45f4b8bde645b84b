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

// The cards of the shop, one a pack. Each is a copy of a hidden one, filled once.

namespace ShopCards {
void ShowPicture(const Ref<SpriteWidget>& sprite, const std::string& id);  // as the pack's presentation has it
void ShowInfo(const std::string& key);                                     // that text, in a popup
}  // namespace ShopCards

// Gems.
class ShopBtn : public Component {
public:
    Ref<SpriteWidget> spr_bg;   // the picture
    Ref<SpriteWidget> spr_gem;  // the sign of gems, beside their number
    Ref<Label> lbl_gem;         // how many of it
    Ref<GenericMenuViewBtn> btn;
    Ref<PricePill> pill;

    virtual void Init(const InAppPurchaseInfo& pack, std::function<void()> press);
    virtual void addListeners() {}
    virtual void removeListeners() {}

    void OnFirstFrame() override { addListeners(); }
    void OnDestroy() override { removeListeners(); }
    void Bind(Binder& binder) override;
};

// Tools and continues: told more about by "i", and hops when its own goods have been announced.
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
    std::string boughtID;  // of the last pack that anybody bought
};

// Hearts.
class ShopHeartsPackageBtn : public ShopBtn {};

// What is bought once, with a name and a sentence.
class ShopPackageBtn : public Component {
public:
    Ref<TextureWidget> tex_title, tex_desc;  // pictures with words, where there are any
    Ref<SpriteWidget> spr_title, spr_bg;
    Ref<Label> lbl_title, lbl_desc;
    Ref<GenericMenuViewBtn> btn, genMenuBtn;
    Ref<PricePill> pill;
    InAppPurchaseInfo info;

    void Init(const InAppPurchaseInfo& pack, std::function<void()> press);
    void showinfo();
    void Bind(Binder& binder) override;
};
