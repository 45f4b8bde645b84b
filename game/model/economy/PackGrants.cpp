/*
 * Hands out a pack's content whenever IAPController raises OnSold while the component exists.
 */
#include "game/model/economy/PackGrants.h"

#include "game/model/economy/IAPController.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/services/ClientServerController.h"

REGISTER_COMPONENT(PackGrants);

void PackGrants::OnCreate() { IAPController::OnSold.Add(&PackGrants::Give); }

void PackGrants::OnDestroy() { IAPController::OnSold.Remove(&PackGrants::Give); }

void PackGrants::Give(const InAppPurchaseInfo& pack) {
    // Lasts until the listeners of OnPurchaseSuccess have returned, so what they save belongs to
    // the same batch.
    const PlayerData::SaveBatch together;
    if (PlayerDataController::Instance) PlayerDataController::Instance->_OnPurchaseSuccess(pack);
    ClientServerController::ProcessIAP(pack);
    IAPController::OnPurchaseSuccess(pack);
}
