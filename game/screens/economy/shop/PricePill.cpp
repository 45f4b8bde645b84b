#include "game/screens/economy/shop/PricePill.h"

#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "game/model/economy/IAPController.h"
#include "game/model/player/PlayerData.h"

REGISTER_COMPONENT(PricePill);

void PricePill::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(spr_sign);
    FIELD(lbl_price);
}

void PricePill::ShowPack(const std::string& id) {
    s_pack = id;
    Refresh();
}

void PricePill::ShowGems(int price) {
    s_pack.clear();
    i_gems = price;
    Refresh();
}

void PricePill::OnLateFrame() {
    const PlayerData& player = PlayerData::Instance();
    if (m_shownBalance != std::pair{player.i_coins, player.i_Ticket}) Refresh();
}

void PricePill::Refresh() {
    const PlayerData& player = PlayerData::Instance();
    m_shownBalance = {player.i_coins, player.i_Ticket};
    if (s_pack.empty() && i_gems == 0) return Show(Texts::Get("free"), "", true);
    if (s_pack.empty()) return Show(Format::Number(i_gems, "N0"), "icon_gem", player.i_coins >= i_gems);
    const auto offer = IAPController::getStoreKitProductByID(s_pack);
    if (offer) Show(offer->s_price, offer->s_icon, offer->b_isAffordable);
}

void PricePill::Show(const std::string& text, const std::string& sign, bool isAffordable) {
    constexpr Colour INK{0x2B / 255.0f, 0x3A / 255.0f, 0x5C / 255.0f},
        GREY{0x8A / 255.0f, 0x95 / 255.0f, 0xAB / 255.0f};
    constexpr float SIGN_WIDTH = 34, GAP = 6;
    lbl_price->SetText(text);
    lbl_price->SetColour(isAffordable ? INK : GREY);
    spr_sign->SetSpriteName(sign);

    // Centres icon and number together.
    const float shift = sign.empty() ? 0 : (SIGN_WIDTH + GAP) / 2;
    const float half = std::min(lbl_price->TextSize().x, static_cast<float>(lbl_price->Width())) / 2;
    lbl_price->Object().SetLocalPosition({shift, 1, 0});
    spr_sign->Object().SetLocalPosition({shift - half - GAP - SIGN_WIDTH / 2, 0, 0});
}
