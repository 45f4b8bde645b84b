#pragma once

#include "engine/base/Build.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <array>
#include <string>

// The presents of seven days: which day the player is on, what was claimed, what a claim pays. Days are
// counted by claims, not by dates: whoever stays away goes on where he was.
//
// A date can be claimed plainly and by a video. Whichever comes first moves the player on by a day; a video
// that comes first pays twice and closes the plain claim, one that comes second pays once more.
class SignInController : public Component {
public:
    static constexpr int DAYS = 7;
    using Amounts = std::array<int, DAYS>;
    enum class Kind { Gems, Remove, Renew, Upgrade, Tickets };
    static constexpr std::array<Kind, DAYS> KINDS{Kind::Gems,    Kind::Remove, Kind::Renew,  Kind::Gems,
                                                  Kind::Upgrade, Kind::Gems,   Kind::Tickets};

    static inline Ref<SignInController> Instance;
    // The run begins, and a new date's present waits.
    static inline Event<> OnShowSignView{"SignInController.OnShowSignView"};

    Amounts dailyRewardsFromRemote{500, 1, 1, 1000, 1, 2000, 200};
    std::string nowDataNet;                        // the date on which the video was begun
    bool b_trustsDevice = Build::IsDevelopment();  // needs no time service

    void InitDailyRewardsFromRemote();
    void ShowSignViewOnStart();

    // --- the date
    bool IsAvailable() const;  // it is known
    bool NeedPopUpView() const;
    static bool IsNewPlayer();  // the first time it is asked
    bool IsNewDay() const;
    std::string Today() const;  // "26/03/09"

    // --- the cycle
    int GetHasSignedTimes() const;  // days claimed, 0 to 7
    int GetNowDay() const;          // the day that the player is on
    static int GetClaimedDay();     // the day of the last claim, from 1

    // --- claims
    void StartUpdateData() const;  // a new date opens both
    static bool IsCanClickSignBtn();
    static bool IsCanClickADSignBtn();
    void SignClickUpdateData() const;
    void SignClickADUpdateData() const;  // on the date nowDataNet
    static void AddSignTimes();
    // Of the last claim; stored together with it.
    void GetRewards(int multiple) const;
    int GetAmount(int day, int multiple) const;

    void OnCreate() override;
    void Bind(Binder& binder) override;
};
