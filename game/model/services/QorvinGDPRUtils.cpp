#include "game/model/services/QorvinGDPRUtils.h"

#include "engine/base/AddressScope.h"
#include "engine/data/Preferences.h"
#include "engine/data/Settings.h"
#include "engine/net/WebAddress.h"
#include "engine/platform/Driver.h"
#include "game/model/services/GameServer.h"

#include <nlohmann/json.hpp>

REGISTER_COMPONENT(QorvinGDPRUtils);

namespace {

constexpr const char* CONSENT_KEY = "reportsAgreed";

#ifdef BUILD_DEVELOPMENT
const bool b_hasAgreeCommand = Driver::Add("agree", "yes|no", [](const Driver::Arguments& given) {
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
    const auto isOutside = [](const char* setting) {
        const std::string address = Settings::Text(setting);
        return !address.empty() && ScopeOf(WebAddress(address).s_host) != AddressScope::ThisMachine;
    };
    const bool isAttributed = isOutside("attribution.address") && !Settings::Text("attribution.key").empty();
    return isOutside("reports.address") || isAttributed || !GameServer::IsLocal();
}

bool QorvinGDPRUtils::IsQuestionDue() const {
    return b_isDialogRequested && !Preferences::Has(CONSENT_KEY) && checkIsGDPREnforcedCountry();
}

bool QorvinGDPRUtils::checkIfGDPRAgreedAdStayInformed() { return Preferences::Int(CONSENT_KEY) == 1; }

void QorvinGDPRUtils::setGDPRAgreedAdStayInformed(bool isAgreed) {
    Preferences::SetInt(CONSENT_KEY, isAgreed ? 1 : 0);
    Preferences::FlushAsync();
    onGDPRAgreeEvent(isAgreed);
}
