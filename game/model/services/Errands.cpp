#include "game/model/services/Errands.h"

#include "engine/data/Preferences.h"
#include "game/model/services/GameServer.h"
#include "game/model/services/QorvinGDPRUtils.h"

namespace {

bool Always() { return true; }
bool HasAgreed() { return QorvinGDPRUtils::checkIfGDPRAgreedAdStayInformed(); }
// Requests to a server on this device need no consent.
bool HasAgreedOrIsHere() { return GameServer::IsHere() || HasAgreed(); }
bool HasJoinedOrIsHere() { return GameServer::IsHere() || Errands::HasJoinedScores(); }

}  // namespace

namespace Errands {

const Errand MATCHES{"matches", Always};
const Errand COMMENT{"comment", Always};
const Errand REPORTS{"reports", HasAgreed};
const Errand INSTALLATION{"installation", HasAgreed};
const Errand ACCOUNT{"account", HasAgreedOrIsHere};
const Errand CONNECTION{"connection", HasAgreed};
const Errand SCORES{"best scores", HasJoinedOrIsHere};
const Errand CONFIGURATION{"configuration", Always};
const Errand TIME{"time", Always};

bool HasJoinedScores() { return Preferences::Text(SCORES_JOINED) == GameServer::Name(); }

std::span<const Errand* const> All() {
    static constexpr const Errand* ALL[] = {&MATCHES,    &COMMENT, &REPORTS,       &INSTALLATION, &ACCOUNT,
                                            &CONNECTION, &SCORES,  &CONFIGURATION, &TIME};
    return ALL;
}

}  // namespace Errands
