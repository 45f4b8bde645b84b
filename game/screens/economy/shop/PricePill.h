#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"

#include <string>
#include <utility>

// What a thing costs, on a white pill with the sign of its coin. Too dear, only the number turns grey: it follows the
// player's purse by itself.
class PricePill : public Component {
public:
    Ref<SpriteWidget> spr_sign;
    Ref<Label> lbl_price;

    void ShowPack(const std::string& id);  // by the store's offer
    void ShowGems(int price);

    void OnLateFrame() override;
    void Bind(Binder& binder) override;

private:
    void Refresh();
    void Show(const std::string& text, const std::string& sign, bool isAffordable);

    std::string s_pack;
    int i_gems = 0;
    std::pair<int, int> m_purse;  // gems and tickets that it was shown for
};
