#pragma once

#include "engine/base/Build.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <array>
#include <string>

// The sign-in rewards, in cycles of seven days: current day, claims and amounts. Days are counted by claims, not by
// dates, so players who miss a date continue where they stopped.
//
// Each date allows a plain claim and a claim by video. The first one advances the player by a day. If the video comes
// first, it pays twice and replaces the plain claim; if it comes second, it pays once more.
class SignInController : public Component {
public:
    static constexpr int DAYS = 7;
    using Amounts = std::array<int, DAYS>;
    enum class Kind { Gems, Remove, Renew, Upgrade, Tickets };
    static constexpr std::array<Kind, DAYS> KINDS{Kind::Gems,    Kind::Remove, Kind::Renew,  Kind::Gems,
                                                  Kind::Upgrade, Kind::Gems,   Kind::Tickets};

    static inline Ref<SignInController> Instance;
    // Raised at the start of the run if today's reward is still unclaimed.
    static inline Event<> OnShowSignView{"SignInController.OnShowSignView"};

    static constexpr Amounts DEFAULT_AMOUNTS{500, 1, 1, 1000, 1, 2000, 200};
    Amounts dailyRewardsFromRemote = DEFAULT_AMOUNTS;
    std::string nowDataNet;                        // date on which the video was started
    bool b_trustsDevice = Build::IsDevelopment();  // doesn't need the time service

    void InitDailyRewardsFromRemote();
    void ShowSignViewOnStart();

    // --- date
    bool IsAvailable() const;  // whether the date is known
    bool NeedPopUpView() const;
    static bool IsNewPlayer();  // returns true only on the first call
    bool IsNewDay() const;
    std::string Today() const;  // "26/03/09"

    // --- cycle
    int GetHasSignedTimes() const;  // days claimed, 0 to 7
    int GetNowDay() const;          // current day
    static int GetClaimedDay();     // the day of the last claim, from 1

    // --- claims
    void StartUpdateData() const;  // enables both claims on a new date
    static bool IsCanClickSignBtn();
    static bool IsCanClickADSignBtn();
    void SignClickUpdateData() const;
    void SignClickADUpdateData() const;  // uses the date in nowDataNet
    static void AddSignTimes();
    // Pays the rewards of the last claim, saved together with it.
    void GetRewards(int multiple) const;
    int GetAmount(int day, int multiple) const;

    void OnCreate() override;
    void Bind(Binder& binder) override;
};
