#include "game/screens/economy/shop/PopupPackageComponent.h"

#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "game/model/economy/IAPController.h"
#include "game/model/shell/PlatformSettings.h"
#include "game/model/shell/ResourceController.h"
#include "game/screens/economy/shop/OfferPicture.h"

REGISTER_COMPONENT(PopupPackageComponent);

void PopupPackageComponent::Bind(Binder& binder) {
    DialogComponent::Bind(binder);
    FIELD(tex_poster);
    FIELD(tex_poster_title);
    FIELD(lbl_title);
    FIELD(lbl_desc);
    FIELD(lbl_discount);
    FIELD(lbl_ok);
    FIELD(lbl_no);
    FIELD(spr_sign);
    FIELD(go_discount);
    FIELD(btn_ok);
    FIELD(btn_no);
}

void PopupPackageComponent::OnCreate() {
    DialogComponent::OnCreate();
    Instance = this;
}

bool PopupPackageComponent::Init(const std::string& _ID, Action _a_yes, Action _a_no) {
    const IAPBundleEntry* entry = ResourceController::Instance ? ResourceController::Instance->GetBundle(_ID) : nullptr;
    if (!entry) return false;
    OfferPicture::Show(tex_poster, entry->s_tex_poster_path);
    OfferPicture::ShowLocalized(tex_poster_title, entry->s_poster_title_path);

    const InAppPurchaseInfo* pack = PlatformSettings::GetCurrentPlatformInfo()->getInAppPurchaseInfoByID(_ID);
    const int amount = pack ? pack->amount : 0;
    lbl_title->SetText(Texts::Get(entry->s_title) + (amount > 0 ? " × " + Format::Number(amount, "N0") : ""));
    lbl_desc->Object().SetActive(true);
    lbl_desc->SetText(Texts::Get(entry->s_desc));
    lbl_no->SetText(Texts::Get("cancel"));
    ShowPrice(_ID);

    const float percent = pack ? pack->f_percent_off : 0;
    go_discount->SetActive(percent > 0);
    if (percent > 0) lbl_discount->SetText(fmt::format("-{}%", static_cast<int>(percent)));

    _a_no = ActionOrClose(std::move(_a_no));
    btn_no->SetCallback(_a_no);
    btn_ok->SetCallback(_a_yes);
    SetKeyActions(std::move(_a_yes), std::move(_a_no));
    m_keys.Add(btn_no, KeyboardMatrix::Horizontal());
    m_keys.Add(btn_ok, KeyboardMatrix::Horizontal().SetPriority(1));
    return true;
}

void PopupPackageComponent::ShowPrice(const std::string& id) {
    constexpr float SIGN_WIDTH = 44;
    const auto offer = IAPController::getStoreKitProductByID(id);
    if (!offer) return;
    lbl_ok->SetText(offer->s_price);
    spr_sign->SetSpriteName(offer->s_icon);
    const float shift = offer->s_icon.empty() ? 0 : SIGN_WIDTH / 2;
    lbl_ok->Object().SetLocalPosition({shift, 3, 0});
    spr_sign->Object().SetLocalPosition({shift - lbl_ok->TextSize().x / 2 - SIGN_WIDTH / 2 - 2, 3, 0});
}

void PopupPackageComponent::OnFinishHide() {
    DialogComponent::OnFinishHide();
    tex_poster->SetTexture(nullptr);
}
