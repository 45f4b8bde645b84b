#pragma once

#include "engine/widgets/Grid.h"
#include "game/screens/world/buildings/KeshBuyBuildingCell.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"
#include "game/ui/UIView.h"

#include <vector>

class BuildShopCellData;

// The shop for building tiles, over a running game. What was chosen is put on a free cell of the board; only
// there it is paid.
//
//   a card -> OnBuy -> perhaps a video -> ShowSelect: the shop closes, the player picks a cell
//          -> BuildShopCellData::Set, or nothing happened
class KeshBuyBuildingComponent : public GenericMenuViewComponent {
public:
    void Init(std::vector<BuildShopCellData>& cellDatas);

    void addListeners() override;
    void OnBeginShow() override;
    void OnBeginHide() override;
    void OnBack() override;
    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    void MakeCells(size_t count);
    void OnBuy(const BuildShopCellData& cell, bool canShowAD);
    void BuyForGems(BuildShopCellData& cell);
    void BuyForVideo(BuildShopCellData& cell);
    void PlaceWatched(BuildShopCellData& cell);
    void ShowSelect();
    static void ReportBuyFail();
    static void TellMissingGems(int missing);

    Ref<GenericMenuViewBtn> btn_back;
    Ref<KeshBuyBuildingCell> template_cell;
    Ref<Grid> grid;
    std::vector<Ref<KeshBuyBuildingCell>> cells;
};
