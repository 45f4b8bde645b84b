/*
 * Keeps the player's answer about consent in Preferences and passes each new answer to the
 * listeners.
 */
#include "game/services/QorvinGDPRUtils.h"

#include <nlohmann/json.hpp>

#include "engine/data/Preferences.h"
#include "engine/platform/Driver.h"

namespace {

constexpr const char* ANSWER = "reportsAgreed";

#ifdef BUILD_DEVELOPMENT
// Until a screen asks the player.
const bool b_isAdded = Driver::Add("agree", "yes|no", [](const Driver::Arguments& given) {
    const std::string& answer = given.At(0);
    if (answer != "yes" && answer != "no") throw Driver::Error("yes or no");
    QorvinGDPRUtils::setGDPRAgreedAdStayInformed(answer == "yes");
    return Driver::Value{};
});
#endif

}  // namespace

bool QorvinGDPRUtils::checkIfGDPRAgreedAdStayInformed() { return Preferences::Int(ANSWER) == 1; }

void QorvinGDPRUtils::setGDPRAgreedAdStayInformed(bool isAgreed) {
    Preferences::SetInt(ANSWER, isAgreed ? 1 : 0);
    // Called after the answer is stored, so a listener that checks it finds the new one. It is
    // called even if the answer hasn't changed.
    onGDPRAgreeEvent(isAgreed);
}
