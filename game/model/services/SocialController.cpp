/*
 * Gives players who have agreed to appear in it access to a server's high scores, and keeps their
 * own score there current. ShowLeaderboard goes through SignIn while no consent is stored, and
 * starts again once it is. Sync sends one report at a time; both of its callbacks end in
 * EndReport, which runs the loads that LoadTable has queued meanwhile.
 */
#include "game/model/services/SocialController.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Preferences.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/services/ClientServerController.h"
#include "game/model/services/GameServer.h"
#include "game/model/services/Purposes.h"

REGISTER_COMPONENT(SocialController);

bool SocialController::b_authenicated() { return Purposes::HasJoinedScores(); }

void SocialController::Init() {
    const PlayerDataController* record = PlayerDataController::Instance;
    b_forceSignout = record && (record->b_newSave || record->b_newVersion);
    Log::Info("game services: {}", b_authenicated() ? "signed in" : "signed out");
}

// --- sign-in

void SocialController::SignIn(const SignInCallback& _callback) {
    // The answer may come late. Consent is stored in any case, but the callback may use the
    // controller and is only called while self is set.
    const SignInCallback answered = [self = Ref(this), _callback](bool isWanted) {
        if (isWanted) {
            Preferences::SetText(Purposes::SCORES_JOINED_KEY, GameServer::Name());
            Preferences::FlushAsync();
            // Send the name that the player was shown, in case the server knows another one.
            ClientServerController* server = ClientServerController::Instance;
            if (server && !GameServer::IsLocal()) server->SetName(PlayerData::Instance().s_name);
        }
        if (self && _callback) _callback(isWanted);
    };
    if (GameServer::IsLocal() || b_authenicated()) return answered(true);
    OnAskToJoin(GameServer::Host(), answered);
}

void SocialController::SignOut() {
    Preferences::Delete(Purposes::SCORES_JOINED_KEY);
    Preferences::FlushAsync();
}

// --- high scores

void SocialController::ShowLeaderboard() {
    if (b_authenicated()) {
        Sync();
        return OnShowLeaderboard();
    }
    SignIn([this](bool) {
        b_authenicatedOnce = true;
        if (!b_authenicated()) return;
        // The flag is cleared before the call below, so the second pass can't sign out again.
        if (std::exchange(b_forceSignout, false)) SignOut();
        ShowLeaderboard();
    });
}

void SocialController::Sync() {
    ClientServerController* server = ClientServerController::Instance;
    if (!b_authenicated() || b_isReporting || !server) return;
    const int score = PlayerData::Instance().I_hScore();
    // The end of a game, the way to the title and the table report the same score.
    constexpr double REPORT_INTERVAL_SECONDS = 2;
    // A score of 500 accepted at second 10 isn't sent again at 11, but is at 12; 510 goes at once.
    if (score == i_lastReportedScore && Clock::RealTime() - d_lastReportTime < REPORT_INTERVAL_SECONDS) return;
    // Must precede ReportScore, because a reply during that call already clears it.
    b_isReporting = true;
    const auto done = [this, score] {
        i_lastReportedScore = score;
        d_lastReportTime = Clock::RealTime();
        EndReport(true);
    };
    constexpr int UNREACHED_CODE = 1;
    // Other error codes count as reached, so waiting loads still run. The score isn't noted as
    // accepted, and the next Sync sends it again.
    server->ReportScore(s_leaderboardID, score, done,
                        [this](int code, const std::string&) { EndReport(code != UNREACHED_CODE); });
}

void SocialController::EndReport(bool isReached) {
    b_isReporting = false;
    // The list is emptied first, so a function can queue another load without disturbing the loop.
    for (const auto& follow : std::exchange(l_afterReport, {})) follow(isReached);
}

void SocialController::LoadTable(std::function<void(const ScoreTable&)> done, std::function<void()> failed) {
    Sync();
    const auto load = [=](bool isReached) {
        ClientServerController* server = ClientServerController::Instance;
        if (!server || !isReached) return failed();
        server->GetScores(s_leaderboardID, done, [failed](int, const std::string&) { failed(); });
    };
    // Sync may have sent nothing, or its report may have ended already; then there is nothing to
    // wait for.
    if (b_isReporting)
        l_afterReport.emplace_back(load);
    else
        load(true);
}
