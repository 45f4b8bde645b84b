#pragma once

#include "engine/scene/VisibleInstance.h"
#include "game/screens/DialogComponent.h"

#include <functional>

// Asks the player to rate the game, now or later. Fill it, then open the view Popup_Rating.
class PopupRatingComponent : public DialogComponent {
public:
    static inline VisibleInstance<PopupRatingComponent> Instance;

    Ref<GenericMenuViewBtn> btn_yes, btn_no;

    void Init(std::function<void()> _a_yes, std::function<void()> _a_no);

    void OnCreate() override;
    void Bind(Binder& binder) override;
};
