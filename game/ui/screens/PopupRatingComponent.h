#pragma once

#include "game/ui/framework/GenericMenuViewComponent.h"

#include <functional>

// Asks whether to rate the game, now or later. Fill it, then push the view Popup_Rating.
class PopupRatingComponent : public GenericMenuViewComponent {
public:
    void Init(std::function<void()> _a_yes, std::function<void()> _a_no);
};
