#pragma once

#include "engine/scene/Component.h"

#include <string>
#include <vector>

class BuildShopCellData;

// The shop for building tiles: what its cells cost, and which of them are paid by a video. The cells lie in the
// player's record, new ones for each new game. The setting "Construction_buy" changes what those after it cost.
class KeshShopBuildingController : public Component {
public:
    static inline Ref<KeshShopBuildingController> Instance;

    int startBuildLevel = 5, endBuildLevel = 13;
    int buyPrice = 600;                  // gems for the first tile of the lowest level
    float buyPriceModify_level = 2;      // for each level more
    float buyPriceModify_count = 1.17f;  // for each time it was bought in this game
    float buyPrice_ADrate = 0.2f;        // the share of the reached levels that a video pays

    void Init() { ReadPrices(); }
    void CalCellDatas();
    static std::vector<BuildShopCellData>& cellDatas();  // made when there are none
    static bool HaveADCell();                            // one can be had for a video now

    // The cell whose purchase is under way, or none.
    static BuildShopCellData* curSelected();
    static void Select(const BuildShopCellData& cell);
    static void Deselect() { i_selectedLevel = 0; }

    // Shuffled, but the last one stays the last.
    static std::vector<int> GetRandomList(std::vector<int> list);

    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    void ReadPrices();
    std::vector<int> DrawVideoLevels() const;

    static inline int i_selectedLevel = 0;  // a place in the record would not outlive the record
};
