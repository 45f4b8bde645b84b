#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/screens/DialogComponent.h"
#include "game/ui/SimpleTweeners.h"

// Offers a bonus for the game that has just begun, beside its board. A player who plays on or touches another control
// declines; Enter accepts. The dialog only asks; the caller provides the actions.
class HeadstartComponent : public DialogComponent {
public:
    Ref<GenericMenuViewBtn> btn_ok, btn_cancel;
    void addListeners() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

protected:
    void Offer(Action ok, Action cancel);

private:
    bool IsAnswerable() const;
    void DeclineBySwipe();
};

// Double gems for merges, for some minutes.
class HeadstartComponent_DC : public HeadstartComponent {
public:
    Ref<Label> lbl_msg;
    void Init(Action _a_ok, Action _a_cancel);
    void Bind(Binder& binder) override;
};

// Replaces a building on the board with a taller one, which a crane lowers.
class HeadstartComponent_Upgrade : public HeadstartComponent {
public:
    Ref<Label> lbl_desc;
    Ref<Sprite2DWidget> spr_ground, spr_building;
    Ref<SceneObject> go_hook;  // carries the building at its top
    // Levels without a picture use the picture of the highest level that has one.
    void Init(int _buildingLvl, Action _a_ok, Action _a_cancel);
    void Bind(Binder& binder) override;
};
