#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/screens/DialogComponent.h"
#include "game/ui/SimpleTweeners.h"

// Offers a better beginning for the game that has just begun, behind the dialog. It only asks; what the answers
// do is told by whoever fills it.
class HeadstartComponent : public DialogComponent {
public:
    Ref<GenericMenuViewBtn> btn_ok, btn_cancel;
    void Bind(Binder& binder) override;

protected:
    void Offer(Action ok, Action cancel);
};

// Merges pay their gems twice for some minutes.
class HeadstartComponent_DC : public HeadstartComponent {
public:
    Ref<Label> lbl_msg;
    void Init(Action _a_ok, Action _a_cancel);
    void Bind(Binder& binder) override;
};

// One building of the board becomes a tall one. A crane lets it down.
class HeadstartComponent_Upgrade : public HeadstartComponent {
public:
    Ref<Label> lbl_desc;
    Ref<Sprite2DWidget> spr_ground, spr_building;
    Ref<SceneObject> go_hook;  // holds the building by its top
    // Levels beyond the highest that has a picture show that one.
    void Init(int _buildingLvl, Action _a_ok, Action _a_cancel);
    void Bind(Binder& binder) override;
};
