#pragma once

#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

class SpriteWidget;

// A gull brings a letter: may the game send something by itself? Opens once, when the title has come to rest and the
// lesson is over. The way back is a no, and no answer is nearer than the other.
class ConsentComponent : public GenericMenuViewComponent {
public:
    Ref<GenericMenuViewBtn> btn_yes, btn_no;
    Ref<SpriteWidget> spr_gull;

    void OnBeginShow() override;
    void OnBack() override { Answer(false); }
    void OnFrame() override;
    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    void Answer(bool isAgreed);
    void OpenWhenDue();
    void MoveWings();

    double d_shown = 0;      // real time
    double d_restsFrom = 0;  // the title does, since then; 0: it doesn't
};
