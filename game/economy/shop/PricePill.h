#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"

#include <string>

// What a thing costs, on a white pill with the sign of its coin. Too dear, only the number turns grey.
class PricePill : public Component {
public:
    Ref<SpriteWidget> spr_sign;
    Ref<Label> lbl_price;

    void ShowPack(const std::string& id);  // by the store's offer
    void ShowGems(int price);
    void Refresh();  // the player has more or less than before

    void Bind(Binder& binder) override;

private:
    void Show(const std::string& text, const std::string& sign, bool isAffordable);

    std::string s_pack;
    int i_gems = 0;
};
