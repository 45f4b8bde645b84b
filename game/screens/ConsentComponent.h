#pragma once

#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

class SpriteWidget;

// A gull brings a letter that asks for consent to send data to the publisher. Opens once, when the title is at rest and
// the tutorial is over. "Back" means no, and both answers have equal weight on the screen.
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

    double d_shownAt = 0;    // real time
    double d_idleSince = 0;  // since when the title has been at rest; 0: it isn't
};
