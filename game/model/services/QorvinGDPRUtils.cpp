#include "game/model/services/QorvinGDPRUtils.h"

#include "engine/data/Preferences.h"
#include "engine/data/Settings.h"
#include "engine/platform/Driver.h"
#include "game/model/services/GameServer.h"

#include <nlohmann/json.hpp>

REGISTER_COMPONENT(QorvinGDPRUtils);

namespace {

constexpr const char* ANSWER = "reportsAgreed";

#ifdef BUILD_DEVELOPMENT
const bool b_isAgreeAdded = Driver::Add("agree", "yes|no", [](const Driver::Arguments& given) {
    const std::string& answer = given.At(0);
    if (answer != "yes" && answer != "no") throw Driver::Error("yes or no");
    QorvinGDPRUtils::setGDPRAgreedAdStayInformed(answer == "yes");
    return Driver::Value{};
});
#endif

}  // namespace

void QorvinGDPRUtils::OnCreate() {
    if (Instance) return;
    Instance = this;
    Init();
}

bool QorvinGDPRUtils::checkIsGDPREnforcedCountry() {
    const auto isSet = [](const char* setting) { return !Settings::Text(setting).empty(); };
    const bool isAttributed = isSet("attribution.address") && isSet("attribution.key");
    return isSet("reports.address") || isAttributed || isSet("ping") || !GameServer::IsHere();
}

bool QorvinGDPRUtils::IsQuestionDue() const {
    return b_isWanted && !Preferences::Has(ANSWER) && checkIsGDPREnforcedCountry();
}

bool QorvinGDPRUtils::checkIfGDPRAgreedAdStayInformed() { return Preferences::Int(ANSWER) == 1; }

void QorvinGDPRUtils::setGDPRAgreedAdStayInformed(bool isAgreed) {
    Preferences::SetInt(ANSWER, isAgreed ? 1 : 0);
    Preferences::FlushBeside();
    onGDPRAgreeEvent(isAgreed);
}
