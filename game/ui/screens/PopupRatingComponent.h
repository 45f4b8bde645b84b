#pragma once

#include "game/ui/framework/GenericMenuViewBtn.h"
#include "game/ui/framework/GenericMenuViewComponent.h"
#include "game/ui/screens/DialogKeys.h"

#include <functional>

// Asks whether to rate the game, now or later. Fill it, then push the view Popup_Rating.
class PopupRatingComponent : public GenericMenuViewComponent {
public:
    Ref<GenericMenuViewBtn> btn_yes, btn_no;

    void Init(std::function<void()> _a_yes, std::function<void()> _a_no);

    void OnLateFrame() override;
    void Bind(Binder& binder) override;

private:
    DialogKeys m_keys;
};
