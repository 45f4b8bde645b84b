#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/Label.h"
#include "game/ui/framework/TweenLabel.h"

// The strip of hearts, gems and tickets over all screens. It shows and never decides.
class TopBarBaseController : public Component {
public:
    Ref<Label> lbl_diamonds;
    Ref<TweenLabel> twn_sharedTopBar;       // counts lbl_diamonds

    void RefreshTopUIData();                // all three, without a jump
    void UpdateHeart(bool playAnim);
    void UpdateDiamonds(bool playAnim);
    void UpdateTicket(bool playAnim);
    void HideTopBar();
    void ShowTopBar();

    void Bind(Binder& binder) override;
};
