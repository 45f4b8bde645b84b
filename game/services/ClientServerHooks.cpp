/*
 * Makes the server calls available by name through the binder. The d_ fields serve as arguments
 * and have to be set first; each d_ method passes on what they hold at that moment, so a value
 * stays in use until it is set again. The outcome shows up in the log.
 */
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "game/services/ClientServerController.h"

// For developers: each call of the game server by hand, as in
//   set Services.ClientServerController.d_cID c4
//   call Services.ClientServerController.d_buyChar

namespace {

// Success is logged at the error level too, so such a line in the log doesn't mean that something
// went wrong.
ClientServerController::Success Told() {
    return [] { Log::Error("Success"); };
}
ClientServerController::Failure Refused() {
    // The code is dropped: a refusal and an unreachable server differ here only in their sentence.
    return [](int, const std::string& why) { Log::Error("Fail: {}", why); };
}

}  // namespace

void ClientServerController::BindHooks(Binder& binder) {
    FIELD(d_name);
    FIELD(d_roomID);
    FIELD(d_sID);
    FIELD(d_cID);
    FIELD(d_rank);
    // Bound to the real method, without Told and Refused. Its outcome goes to OnReset or
    // OnResetFailed instead of this log.
    binder.Method("reset", this, &ClientServerController::reset);
    binder.Method("d_setName", this, &ClientServerController::d_setName);
    binder.Method("d_startBattle", this, &ClientServerController::d_startBattle);
    binder.Method("d_completeBattle", this, &ClientServerController::d_completeBattle);
    binder.Method("d_giveUpBattle", this, &ClientServerController::d_giveUpBattle);
    binder.Method("d_unlockCharLvl", this, &ClientServerController::d_unlockCharLvl);
    binder.Method("d_buyChar", this, &ClientServerController::d_buyChar);
    binder.Method("d_buySkin", this, &ClientServerController::d_buySkin);
    binder.Method("d_watchAdForSkin", this, &ClientServerController::d_watchAdForSkin);
    binder.Method("d_refillEnergy", this, &ClientServerController::d_refillEnergy);
    binder.Method("d_double", this, &ClientServerController::d_double);
    binder.Method("d_watchAdsSP", this, &ClientServerController::d_watchAdsSP);
}

void ClientServerController::d_setName() { SetName(d_name, Told(), Refused()); }
void ClientServerController::d_startBattle() { StartBattle(d_roomID, d_cID, Told(), Refused()); }
// Room and character come from the fields, not from the saved match, and the place isn't saved
// before sending.
void ClientServerController::d_completeBattle() { CompleteBattle(d_rank, d_roomID, d_cID, Told(), Refused()); }
void ClientServerController::d_giveUpBattle() { GiveUpBattle(d_roomID, d_cID, Told(), Refused()); }
void ClientServerController::d_unlockCharLvl() { UnlockCharLv(d_cID, Told(), Refused()); }
void ClientServerController::d_buyChar() { BuyChar(d_cID, Told(), Refused()); }
void ClientServerController::d_buySkin() { BuySkin(d_sID, Told(), Refused()); }
void ClientServerController::d_watchAdForSkin() { WatchAdFor(d_sID, Told(), Refused()); }
void ClientServerController::d_refillEnergy() { RefillEnergy(d_cID, Told(), Refused()); }
void ClientServerController::d_double() { DoubleReward(Told(), Refused()); }
// Also logs "Success" when WatchAdSingle sends nothing, as it does with the player's own server.
void ClientServerController::d_watchAdsSP() { WatchAdSingle(Told(), Refused()); }
