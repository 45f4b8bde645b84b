#pragma once

#include "engine/widgets/Grid.h"
#include "game/screens/world/buildings/KeshBuyBuildingCell.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"
#include "game/ui/UIView.h"

#include <vector>

class BuildShopCellData;

// The shop for building tiles, opened during a game. The player places the chosen building on an empty cell and pays
// only then.
//
//   card -> OnBuy -> a video if needed -> ShowSelect: the shop closes, the player selects a cell
//          -> BuildShopCellData::Set; if the player cancels, nothing is paid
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
    void FillCells();
    void OnBuy(const BuildShopCellData& cell, bool canShowAD);
    void BuyForGems(BuildShopCellData& cell);
    void BuyForVideo(BuildShopCellData& cell);
    void PlaceWatched(BuildShopCellData& cell);
    void ShowSelect();
    static void ReportBuyFail();
    static void ShowNotEnoughGems(int missing);

    Ref<GenericMenuViewBtn> btn_back;
    Ref<KeshBuyBuildingCell> template_cell;
    Ref<Grid> grid;
    std::vector<Ref<KeshBuyBuildingCell>> cells;
};
