#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/Collider.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/records/DailyDeals.h"
#include "game/screens/economy/shop/PricePill.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/UITweenerAnimation.h"

// One deal of the day. Bought, its card greys and gets a tick until midnight.
class ShopDailyDealsBtn : public Component {
public:
    Ref<SpriteWidget> sprBg, sprDiamond, sprItem;
    Ref<Label> lblTimes;
    Ref<PricePill> pill;
    Ref<SceneObject> goItem;         // hidden for tickets
    Ref<SceneObject> goHideContent;  // there while it can be bought
    Ref<SceneObject> goTick;         // there once it is
    Ref<GenericMenuViewBtn> btn, btnInfo;
    Ref<UITweenerAnimation> uiAnim;

    void Init(const DailyDeals& deal);
    void BoughtItem(bool isBought);
    bool BuyItem();
    static void PopupNotEnoughGem(int gems, int price);

    void Bind(Binder& binder) override;

private:
    int i_deal = 0;  // the deal's number: it may have changed since
};
