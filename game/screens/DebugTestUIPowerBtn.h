#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/ui/Counter.h"
#include "game/ui/GenericMenuViewBtn.h"

// A tool button beside the board: name, remaining uses, and a lock if the stage forbids the tool.
class DebugTestUIPowerBtn : public Component {
public:
    static constexpr const char* EN_SPR_NAME = "btn_gen_1_enable";
    static constexpr const char* DIS_SPR_NAME = "btn_gen_1_disable";

    Ref<GenericMenuViewBtn> btn;
    Ref<SpriteWidget> spr;              // background
    Ref<SceneObject> go_cost, go_free;  // parents of price and count; prices are hidden
    Ref<SceneObject> go_more;           // shown instead of a count of 0: opens the shop
    Ref<Label> lbl_cost, lbl_free, lbl_name;
    Ref<SceneObject> go_lock;
    bool banByLogic = false;

    SceneObject* go_lblfree() const { return lbl_free ? &lbl_free->Object() : nullptr; }  // target of a flying reward
    bool CanPress() const { return btn && btn->IsActiveAndEnabled() && btn->IsPressable(); }

    void Active(bool on);
    void UpdateUI();  // updates the count at once; it also updates itself
    void ShowPrice(int price, const Colour& colour);
    void ResetUI();
    void BanToolItemLogic();
    void BanToolItemAnim(float startDelay);  // seconds

    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    void ShowLock();
    void ShowMore(int count);
    void Hop();
    Counter* FindCounter() const { return lbl_free ? lbl_free->Object().Get<Counter>() : nullptr; }

    int i_price = -1;
};
