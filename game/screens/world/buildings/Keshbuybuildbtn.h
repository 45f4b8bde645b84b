#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"

#include <string>

// The button beside the board that opens the shop for building tiles. It looks different while one of them can be had
// for a video.
class Keshbuybuildbtn : public Component {
public:
    static inline bool ENTER_WITH_SUGGESTION = true;  // an animated finger was pointing at it when it was pressed last

    void RefreshIcon();

    void OnEnable() override { RefreshIcon(); }
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void UpdateUI();

    Ref<SpriteWidget> sp_icon, sp_bar;  // icon and background
    std::string name_icon_ad, name_icon_buy, name_bar_ad, name_bar_buy;
    Ref<Label> lbl_tip;
    Colour cl_tip_ad, cl_tip_buy;
    int canAD = 0, lastCanAD = -1;  // -1: unknown
};
