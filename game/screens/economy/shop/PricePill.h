#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"

#include <string>
#include <utility>

// Shows a price with its currency icon on a white pill. The number turns grey when the player can't afford it, and is
// updated automatically.
class PricePill : public Component {
public:
    Ref<SpriteWidget> spr_sign;
    Ref<Label> lbl_price;

    void ShowPack(const std::string& id);  // uses the price from the store
    void ShowGems(int price);

    void OnLateFrame() override;
    void Bind(Binder& binder) override;

private:
    void Refresh();
    void Show(const std::string& text, const std::string& sign, bool isAffordable);

    std::string s_pack;
    int i_gems = 0;
    std::pair<int, int> m_shownBalance;  // the player's gems and tickets at the last refresh
};
