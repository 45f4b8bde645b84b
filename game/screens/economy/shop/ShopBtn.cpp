/*
 * Fills the shop's cards with the data of their packs and ties their buttons to actions. Init is
 * meant for a fresh copy whose widgets are already bound; it receives the pack and a callback for
 * the press, so the cards contain no buying logic. Pictures, and the texts of permanent packs,
 * come from the bundle configuration, looked up by pack id. Cards of tools and continues also
 * follow purchases, to play an animation once the purchase note has closed.
 */
#include "game/screens/economy/shop/ShopBtn.h"

#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "game/model/economy/IAPController.h"
#include "game/model/shell/ResourceController.h"
#include "game/screens/economy/shop/OfferPicture.h"
#include "game/screens/root/PopupManager.h"
#include "game/ui/GenericMenuViewControllerEnum.h"

REGISTER_COMPONENT(ShopBtn);
REGISTER_COMPONENT(ShopBtn2);
REGISTER_COMPONENT(ShopHeartsPackageBtn);
REGISTER_COMPONENT(ShopPackageBtn);

namespace {

// Callers must handle null, which is what they get while there is no ResourceController.
const IAPBundleEntry* FindBundleEntry(const std::string& id) {
    return ResourceController::Instance ? ResourceController::Instance->GetBundle(id) : nullptr;
}

}  // namespace

void ShopCards::ShowPicture(const Ref<SpriteWidget>& sprite, const std::string& id) {
    const IAPBundleEntry* entry = FindBundleEntry(id);
    if (entry && sprite) sprite->SetSpriteName(entry->s_bg_sprName);
}

void ShopCards::ShowInfo(const std::string& key) {
    if (PopupManager::Instance) PopupManager::Instance->NewPopup(Texts::Get(key), TextAlign::Left);
}

// --- gems

void ShopBtn::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(spr_bg);
    FIELD(spr_gem);
    FIELD(lbl_gem);
    FIELD(btn);
    FIELD(pill);
}

void ShopBtn::Init(const InAppPurchaseInfo& pack, std::function<void()> press) {
    if (spr_gem) spr_gem->SetSpriteName("icon_gem");
    ShopCards::ShowPicture(spr_bg, pack.ID);
    if (lbl_gem) lbl_gem->SetText(Format::Number(pack.amount, "N0"));
    if (pill) pill->ShowPack(pack.ID);
    btn->SetCallback(std::move(press));
}

// --- tools and continues

void ShopBtn2::Bind(Binder& binder) {
    ShopBtn::Bind(binder);
    FIELD(uiAnim);
    FIELD(btn_info);
}

void ShopBtn2::Init(const InAppPurchaseInfo& pack, std::function<void()> press) {
    // The pack is copied into a member because the info button reads it when pressed, when the
    // caller's reference may no longer be valid. For itemPack1 the text key becomes
    // 4.0.4_itemPack1_desc.
    info = pack;
    ShopBtn::Init(pack, std::move(press));
    btn_info->SetCallback([this] { ShopCards::ShowInfo("4.0.4_" + info.ID + "_desc"); });
}

void ShopBtn2::addListeners() {
    IAPController::OnPurchaseSuccess.Add(this, &ShopBtn2::onPurchaseSuccess);
    Listen(UIViews::OnFinishedHideView, &ShopBtn2::OnFinishHideView);
}

// onPurchaseSuccess stores the bought id on each listening card, so comparing it with the card's
// own id picks the right one. The animation waits until the note has closed, since the note lies
// on top of the shop.
void ShopBtn2::OnFinishHideView(UIView view) {
    const bool isNote = view == UIView::Kesh_Popup_ItemBuySus || view == UIView::Kesh_Popup_ContinueBuySus;
    if (isNote && info.ID == boughtID) PlayBuyItemAnim();
}

void ShopBtn2::PlayBuyItemAnim() {
    if (uiAnim) uiAnim->Play("buyItem");
}

// --- permanent packs

void ShopPackageBtn::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(tex_title);
    FIELD(tex_desc);
    FIELD(spr_title);
    FIELD(spr_bg);
    FIELD(lbl_title);
    FIELD(lbl_desc);
    FIELD(btn);
    FIELD(genMenuBtn);
    FIELD(pill);
}

void ShopPackageBtn::Init(const InAppPurchaseInfo& pack, std::function<void()> press) {
    info = pack;
    const IAPBundleEntry* entry = FindBundleEntry(pack.ID);
    OfferPicture::Show(tex_title, entry ? entry->s_tex_path : "");
    OfferPicture::ShowLocalized(tex_desc, entry ? entry->s_sprName : "");
    lbl_desc->SetText(entry ? Texts::Get(entry->s_desc) : "");
    // Without a configured entry the pictures and description have been given empty values, and
    // the title, price and callbacks stay unset.
    if (!entry) return;
    if (lbl_title) lbl_title->SetText(Texts::Get(entry->s_title));
    ShopCards::ShowPicture(spr_bg, pack.ID);
    if (pill) pill->ShowPack(pack.ID);
    btn->SetCallback(std::move(press));
    if (genMenuBtn) genMenuBtn->SetCallback([this] { showinfo(); });
}

void ShopPackageBtn::showinfo() {
    if (const IAPBundleEntry* entry = FindBundleEntry(info.ID)) ShopCards::ShowInfo(entry->s_desc);
}
