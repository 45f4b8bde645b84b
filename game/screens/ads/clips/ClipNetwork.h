#pragma once

#include "engine/scene/Component.h"

#include <string>

// The network that lives in the game: instead of advertisements it shows little worlds of our own. What it is
// asked for comes through AdSdk.h, as from any other network; its events arrive from a thread of its own.
//
// This component gives it the game's frames. Development builds say how the next request ends:
//
//   set Services.ClipNetwork.nextLoad fails        or never; nextShow likewise
//   set Services.ClipNetwork.loadSeconds 12
//   set Services.ClipNetwork.partner MTGToAdmobRewardVideoAdapter
//   set Services.ClipNetwork.world tidewater_tram
//
// and can ask for one without a screen that offers it:
//
//   call Services.ClipNetwork.Watch                for a reward; "paid" and "brokenOff" count how it ended
//   call Services.ClipNetwork.Play pocket_orchard  for its own sake
class ClipNetwork : public Component {
public:
    void OnFrame() override;
    void OnDestroy() override;
    void OnFieldsChanged() override;
    void Bind(Binder& binder) override;

private:
    void Watch();
    void Play(const std::string& world);

    int i_paid = 0, i_brokenOff = 0;
};
