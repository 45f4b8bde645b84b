#include "game/services/ClientServerController.h"

#include "game/shell/MainThreadCall.h"

REGISTER_COMPONENT(ClientServerController);

void ClientServerController::Init() {}

// There is no server to ask yet.
void ClientServerController::Ask(const Success& success, const Failure& failure) {
    if (b_dryRun) {
        if (success) success();
        return;
    }
    MainThreadCall::AddCall([failure] {
        if (failure) failure(1, "The server can't be reached.");
    });
}

void ClientServerController::Login(Success success, Failure failure) { Ask(success, failure); }
void ClientServerController::ResetAccount(Success success, Failure failure) { Ask(success, failure); }

void ClientServerController::StartBattle(const std::string&, const std::string&, Success success, Failure failure) {
    Ask(success, failure);
}
void ClientServerController::CompleteBattle(int, Success success, Failure failure) { Ask(success, failure); }
void ClientServerController::CompleteBattle(int, const std::string&, const std::string&, Success success,
                                            Failure failure) {
    Ask(success, failure);
}
void ClientServerController::GiveUpBattle(const std::string&, const std::string&, Success success, Failure failure) {
    Ask(success, failure);
}
void ClientServerController::CheckGiveUp() {}
void ClientServerController::DoubleReward(Success success, Failure failure) { Ask(success, failure); }

void ClientServerController::UnlockCharLv(const std::string&, Success success, Failure failure) {
    Ask(success, failure);
}
void ClientServerController::BuyChar(const std::string&, Success success, Failure failure) { Ask(success, failure); }
void ClientServerController::BuySkin(const std::string&, Success success, Failure failure) { Ask(success, failure); }
void ClientServerController::WatchAdFor(const std::string&, Success success, Failure failure) { Ask(success, failure); }
void ClientServerController::RefillEnergy(const std::string&, Success success, Failure failure) {
    Ask(success, failure);
}

void ClientServerController::SetName(const std::string&, Success success, Failure failure) { Ask(success, failure); }
void ClientServerController::ReportG(bool onlyLoggedIn, Success success, Failure failure) {
    if (!onlyLoggedIn || b_isLoggedIn) Ask(success, failure);
}
void ClientServerController::WatchAdSingle(Success success, Failure) {
    if (success) success();
}
void ClientServerController::reportInstallation(const std::string&, Success success, Failure) {
    if (success) success();
}
