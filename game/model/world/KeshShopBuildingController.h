#pragma once

#include "engine/scene/Component.h"

#include <string>
#include <vector>

class BuildShopCellData;

// The shop for building tiles: prices, and which cells are paid by video. The cells are stored in the player's record
// and recreated for each game. The setting "Construction_buy" applies to cells created after it has changed.
class KeshShopBuildingController : public Component {
public:
    static inline Ref<KeshShopBuildingController> Instance;

    int startBuildLevel = 5, endBuildLevel = 13;
    int buyPrice = 600;                  // gems for the first tile of the lowest level
    float buyPriceModify_level = 2;      // multiplier for each further level
    float buyPriceModify_count = 1.17f;  // multiplier for each purchase in this game
    float buyPrice_ADrate = 0.2f;        // share of the reached levels that is paid by video

    void Init() { ReadPrices(); }
    void CalCellDatas();
    static std::vector<BuildShopCellData>& cellDatas();  // created if missing
    static bool HaveADCell();                            // whether any tile is available for a video now

    // The cell of the current purchase, or null.
    static BuildShopCellData* curSelected();
    static void Select(const BuildShopCellData& cell);
    static void Deselect() { i_selectedLevel = 0; }

    // Shuffles the list, except for the last element.
    static std::vector<int> GetRandomList(std::vector<int> list);

    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    void ReadPrices();
    std::vector<int> PickVideoLevels() const;

    static inline int i_selectedLevel = 0;  // not a pointer, because the record may be replaced
};
