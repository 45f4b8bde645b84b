#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/screens/DialogComponent.h"
#include "game/screens/economy/shop/PricePill.h"

#include <string>

// Asks for confirmation before a pack is bought, with its picture, contents and price. Fill it, then push the view
// Popup_Bundle.
class PopupPackageComponent : public DialogComponent {
public:
    static inline Ref<PopupPackageComponent> Instance;

    Ref<TextureWidget> tex_poster, tex_poster_title;
    Ref<Label> lbl_title, lbl_desc, lbl_discount, lbl_ok, lbl_no;
    Ref<SpriteWidget> spr_sign;  // currency icon beside the price
    Ref<SceneObject> go_discount;
    Ref<GenericMenuViewBtn> btn_ok, btn_no;

    // Returns false and changes nothing if the pack has no pictures and texts.
    bool Init(const std::string& _ID, Action _a_yes, Action _a_no);
    void ShowPrice(const std::string& id);

    void OnFinishHide() override;
    void OnCreate() override;
    void Bind(Binder& binder) override;
};
