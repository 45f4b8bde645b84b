#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/Collider.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/records/DailyDeals.h"
#include "game/screens/economy/shop/PricePill.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/UITweenerAnimation.h"

// One of the daily deals. After the purchase its card is greyed out with a check mark until midnight.
class ShopDailyDealsBtn : public Component {
public:
    Ref<SpriteWidget> sprBg, sprDiamond, sprItem;
    Ref<Label> lblTimes;
    Ref<PricePill> pill;
    Ref<SceneObject> goItem;         // hidden for tickets
    Ref<SceneObject> goHideContent;  // visible while the deal is available
    Ref<SceneObject> goTick;         // visible after the purchase
    Ref<GenericMenuViewBtn> btn, btnInfo;
    Ref<UITweenerAnimation> uiAnim;

    void Init(const DailyDeals& deal);
    void BoughtItem(bool isBought);
    bool BuyItem();
    static void PopupNotEnoughGem(int gems, int price);

    void Bind(Binder& binder) override;

private:
    int i_dealIndex = 0, i_price = 0;  // of the displayed deal, to detect that the deals have changed
};
