#pragma once

#include "engine/scene/Component.h"

class BuildShopCellData;

// The shop for building tiles. It isn't open yet, so no cell is ever chosen.
class KeshShopBuildingController : public Component {
public:
    static inline Ref<KeshShopBuildingController> Instance;
    static inline BuildShopCellData* curSelected = nullptr;
    void Init() {}
    static bool HaveADCell() { return false; }  // one is paid by watching a video

    void OnCreate() override { Instance = this; }
};
