#pragma once

// Consent to personalised advertisements. None is asked for, as there are none.
class QorvinGDPRUtils {
public:
    static bool checkIsGDPREnforcedCountry() { return false; }
    static bool checkIfGDPRAgreedAdStayInformed() { return false; }
};
