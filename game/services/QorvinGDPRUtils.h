#pragma once

#include "engine/base/Event.h"

// Whether the player has agreed that what the game notes is sent. Without an answer it is not.
class QorvinGDPRUtils {
public:
    static inline Event<bool> onGDPRAgreeEvent{"QorvinGDPRUtils.onGDPRAgreeEvent"};

    static constexpr bool checkIsGDPREnforcedCountry() { return false; }  // everybody is asked the same
    static bool checkIfGDPRAgreedAdStayInformed();
    static void setGDPRAgreedAdStayInformed(bool isAgreed);
};
