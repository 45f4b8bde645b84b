#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "game/records/ScoreTable.h"

#include <functional>
#include <string>

// The table of high scores of a game server. Only contains players who have signed in, which always requires their
// consent; it is valid for that server only.
class SocialController : public Component {
public:
    static inline Ref<SocialController> Instance;

    using SignInCallback = std::function<void(bool)>;
    // Asks whether the player agrees to show their name and score to others on that server.
    static inline Event<const std::string&, const SignInCallback&> OnAskToJoin{"SocialController.OnAskToJoin"};
    static inline Event<> OnShowLeaderboard{"SocialController.OnShowLeaderboard"};

    static constexpr const char* s_leaderboardID = "veldaria-classic-1";
    static bool b_authenicated();
    bool b_forceSignout = false;  // new player or version: sign out once before the table is shown
    bool b_authenicatedOnce = false;

    void Init();
    void SignIn(const SignInCallback& _callback);
    void SignOut();
    void ShowLeaderboard();  // signs in first if necessary
    void Sync();             // reports the best score if signed in
    void _ReportScore() { Sync(); }

    // Loads the table, after a running report has ended. Calls one of the two functions.
    void LoadTable(std::function<void(const ScoreTable&)> done, std::function<void()> failed);

    void OnCreate() override { Instance = this; }

private:
    void EndReport(bool isReached);

    bool b_isReporting = false;
    int i_lastReportedScore = 0;     // last accepted score
    double d_lastReportTime = -100;  // time of the last report, in real time
    std::vector<std::function<void(bool isReached)>> l_afterReport;
};
