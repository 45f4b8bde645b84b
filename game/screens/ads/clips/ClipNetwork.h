#pragma once

#include "engine/scene/Component.h"

#include <string>

// The built-in ad network. Instead of advertisements it shows short films of our own. Like any other network it is
// called through AdSdk.h, and its events arrive on a separate thread.
//
// This component updates it every frame. In development builds it can set the result of the next request:
//
//   set Services.ClipNetwork.nextLoad fails        or never; nextShow likewise
//   set Services.ClipNetwork.loadSeconds 12
//   set Services.ClipNetwork.partner MTGToAdmobRewardVideoAdapter
//   set Services.ClipNetwork.film tidewater_tram
//
// and start a film without a screen that offers one:
//
//   call Services.ClipNetwork.PlayRewarded                rewarded; "paid" and "brokenOff" count the results
//   call Services.ClipNetwork.Play pocket_orchard  without a reward
class ClipNetwork : public Component {
public:
    void OnFrame() override;
    void OnDestroy() override;
    void OnFieldsChanged() override;
    void Bind(Binder& binder) override;

    // Ends the network's thread until it's needed again. Call it before forking the game: threads aren't copied.
    static void RestThread();

private:
    void PlayRewarded();
    void Play(const std::string& film);

    int i_paidRewards = 0, i_cancelledFilms = 0;
};
