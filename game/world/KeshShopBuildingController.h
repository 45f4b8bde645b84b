#pragma once

class BuildShopCellData;

// The shop for building tiles. It isn't open yet, so no cell is ever chosen.
class KeshShopBuildingController {
public:
    static inline BuildShopCellData* curSelected = nullptr;
};
