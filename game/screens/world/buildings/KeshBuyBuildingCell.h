#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/board/TileView.h"
#include "game/screens/economy/shop/PricePill.h"
#include "game/ui/GenericMenuViewBtn.h"

#include <functional>
#include <string>

class BuildShopCellData;

// A card in the shop for building tiles: building, level and price. A building that wasn't reached yet is a silhouette
// without a price.
class KeshBuyBuildingCell : public Component {
public:
    Ref<GenericMenuViewBtn> btn_Click;

    // Argument: whether the card offered a video.
    void Init(const BuildShopCellData& data, std::function<void(bool canShowAD)> buy);

    void Bind(Binder& binder) override;

private:
    std::string str_canBuy, str_canNotBuy;  // background sprites
    Ref<SpriteWidget> spr_bg;
    Ref<TileView> tv_building;
    Ref<Label> lbl_buildlevel;
    Ref<PricePill> lbl_buycost;
    Ref<SceneObject> go_buy, go_ad;
};
