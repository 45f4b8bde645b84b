#include "game/model/services/Purposes.h"

#include "engine/data/Preferences.h"
#include "game/model/services/GameServer.h"
#include "game/model/services/QorvinGDPRUtils.h"

namespace {

bool Always() { return true; }
bool HasAgreed() { return QorvinGDPRUtils::checkIfGDPRAgreedAdStayInformed(); }
// Requests to a server on this device need no consent.
bool HasAgreedOrIsLocal() { return GameServer::IsLocal() || HasAgreed(); }
bool HasJoinedOrIsLocal() { return GameServer::IsLocal() || Purposes::HasJoinedScores(); }

}  // namespace

namespace Purposes {

const Purpose MATCHES{"matches", Always};
const Purpose COMMENT{"comment", Always};
const Purpose REPORTS{"reports", HasAgreed};
const Purpose INSTALLATION{"installation", HasAgreed};
const Purpose ACCOUNT{"account", HasAgreedOrIsLocal};
const Purpose CONNECTION{"connection", HasAgreed};
const Purpose SCORES{"best scores", HasJoinedOrIsLocal};
const Purpose CONFIGURATION{"configuration", Always};
const Purpose TIME{"time", Always};

bool HasJoinedScores() { return Preferences::Text(SCORES_JOINED_KEY) == GameServer::Name(); }

std::span<const Purpose* const> All() {
    static constexpr const Purpose* ALL[] = {&MATCHES,    &COMMENT, &REPORTS,       &INSTALLATION, &ACCOUNT,
                                             &CONNECTION, &SCORES,  &CONFIGURATION, &TIME};
    return ALL;
}

}  // namespace Purposes
