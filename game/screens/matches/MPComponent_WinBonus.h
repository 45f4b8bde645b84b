#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/ui/GenericMenuViewComponent.h"

// Shows whether the next victory earns a bonus, or the time until it does. Only for public matches, because private
// ones earn nothing.
class MPComponent_WinBonus : public GenericMenuViewComponent {
public:
    void OnBeginShow() override;
    void OnFrame() override;
    void OnBack() override {}  // handled by the screen below
    void Bind(Binder& binder) override;

    static std::string TimeText(double seconds);

private:
    static float WantedAlpha();

    Ref<SpriteWidget> spr_ribbon;
    Ref<SceneObject> go_on, go_off;
    Ref<Label> lbl_timeleft;
    int i_shownMinutes = -1;
};
