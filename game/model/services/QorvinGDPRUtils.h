#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

// The player's consent to requests that the game sends on its own: usage statistics, attribution, a login at startup.
// Without an answer, nothing is sent.
//
// The player is asked once, and only if the settings contain an address outside of this computer for any of these. A
// screen shows the question when IsQuestionDue returns true.
class QorvinGDPRUtils : public Component {
public:
    static inline Ref<QorvinGDPRUtils> Instance;  // the first instance; others do nothing
    static inline Event<bool> onGDPRAgreeEvent{"QorvinGDPRUtils.onGDPRAgreeEvent"};

    static bool checkIsGDPREnforcedCountry();  // whether there is anything to ask; the same in all countries
    static bool checkIfGDPRAgreedAdStayInformed();
    static bool checkIfGDPRAgreedPolicyUpdates() { return checkIfGDPRAgreedAdStayInformed(); }
    static void setGDPRAgreedAdStayInformed(bool isAgreed);  // a refusal takes effect immediately

    void Init() { showGDPRDialog(); }
    void showGDPRDialog() { b_isDialogRequested = true; }  // shown as soon as the title screen is at rest
    bool IsQuestionDue() const;

    void OnCreate() override;

private:
    bool b_isDialogRequested = false;
};
