#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/ui/GenericMenuViewComponent.h"

// Whether the next victory pays more, or when it will. Over the quick match alone: friends play for nothing.
class MPComponent_WinBonus : public GenericMenuViewComponent {
public:
    void OnBeginShow() override;
    void OnFrame() override;
    void OnBack() override {}  // the screen below it answers
    void Bind(Binder& binder) override;

    static std::string TimeText(double seconds);

private:
    static float WantedAlpha();

    Ref<SpriteWidget> spr_ribbon;
    Ref<SceneObject> go_on, go_off;
    Ref<Label> lbl_timeleft;
    int i_shownMinutes = -1;
};
