#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "game/records/ScoreTable.h"

#include <functional>
#include <string>

// The table of best scores that everybody on one game server shares. Whoever has signed in stands in it; nobody does
// so unasked, and what was agreed to holds for that server alone.
class SocialController : public Component {
public:
    static inline Ref<SocialController> Instance;

    using Answer = std::function<void(bool)>;
    // Others will see name and score on that host: does the player want it?
    static inline Event<const std::string&, const Answer&> OnAskToJoin{"SocialController.OnAskToJoin"};
    static inline Event<> OnShowLeaderboard{"SocialController.OnShowLeaderboard"};

    static constexpr const char* s_leaderboardID = "veldaria-classic-1";
    static bool b_authenicated();
    bool b_forceSignout = false;  // one is owed before the table shows
    bool b_authenicatedOnce = false;

    void Init();
    void SignIn(const Answer& _callback);
    void SignOut();
    void ShowLeaderboard();  // signs in first
    void Sync();             // the best score, if signed in
    void _ReportScore() { Sync(); }

    // What the table shows, after a report that is on its way. One of the two is called.
    void LoadTable(std::function<void(const ScoreTable&)> done, std::function<void()> failed);

    void OnCreate() override { Instance = this; }

private:
    void EndReport(bool isReached);

    bool b_isReporting = false;
    int i_reported = 0;        // and accepted
    double d_reported = -100;  // real time
    std::vector<std::function<void(bool isReached)>> l_afterReport;
};
