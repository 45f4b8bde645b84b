/*
 * Passes each sold pack on in a fixed order: player data, server, then the listeners of
 * OnPurchaseSuccess, which can thus rely on the earlier steps.
 */
#include "game/economy/model/PackGrants.h"

#include "game/data/PlayerDataController.h"
#include "game/economy/model/IAPController.h"
#include "game/services/ClientServerController.h"

REGISTER_COMPONENT(PackGrants);

void PackGrants::OnCreate() { IAPController::OnSold.Add(&PackGrants::Give); }

void PackGrants::OnDestroy() { IAPController::OnSold.Remove(&PackGrants::Give); }

void PackGrants::Give(const InAppPurchaseInfo& pack) {
    // Lives until the function returns, so it spans all three steps.
    const PlayerData::OneWrite together;
    if (PlayerDataController::Instance) PlayerDataController::Instance->_OnPurchaseSuccess(pack);
    ClientServerController::ProcessIAP(pack);
    IAPController::OnPurchaseSuccess(pack);
}
