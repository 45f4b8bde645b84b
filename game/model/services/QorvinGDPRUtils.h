#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

// Whether the player has agreed that the game sends something by itself: what was played, which advertisement
// brought him, a login at the start. Without an answer it doesn't.
//
// He is asked once, and only where the settings name an address that any of it would go to. A screen does so when
// IsQuestionDue.
class QorvinGDPRUtils : public Component {
public:
    static inline Ref<QorvinGDPRUtils> Instance;  // the first one; others do nothing
    static inline Event<bool> onGDPRAgreeEvent{"QorvinGDPRUtils.onGDPRAgreeEvent"};

    static bool checkIsGDPREnforcedCountry();  // there is something to ask about; everybody is asked the same
    static bool checkIfGDPRAgreedAdStayInformed();
    static bool checkIfGDPRAgreedPolicyUpdates() { return checkIfGDPRAgreedAdStayInformed(); }
    static void setGDPRAgreedAdStayInformed(bool isAgreed);  // a no holds at once

    void Init() { showGDPRDialog(); }
    void showGDPRDialog() { b_isWanted = true; }  // once the title rests: before that there is no screen
    bool IsQuestionDue() const;

    void OnCreate() override;

private:
    bool b_isWanted = false;
};
