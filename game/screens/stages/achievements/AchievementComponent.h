#pragma once

#include "engine/widgets/Grid.h"
#include "engine/widgets/ScrollView.h"
#include "game/screens/stages/achievements/AchievementItemView.h"
#include "game/ui/GenericMenuViewComponent.h"

#include <map>
#include <string>

// The list of achievements. The player claims an earned star by watching a video:
//
//   button -> video -> Ach_Claim, which checks again -> Ach_Claim_Success grants the reward and shows the star
//
// When opened, it scrolls to the first star that can be claimed.
class AchievementComponent : public GenericMenuViewComponent {
public:
    static inline Ref<AchievementComponent> Instance;

    void Refresh();
    void ClaimedAchievement(const std::string& key);  // updates its row, animated
    SceneObject& TrailPosition(const std::string& key) const;

    void Ach_Claim(const std::string& key);
    void Ach_Claim_Success(const std::string& key);

    void addListeners() override;
    void OnBeginShow() override;
    void OnFinishShow() override;
    void OnCreate() override;
    void HandleKeys(bool back, bool enter) override;
    void Bind(Binder& binder) override;

private:
    void FullReset();
    void WatchAndClaim(const std::string& key);
    void FlyReward(const std::string& key, const AchievementProfile& reward) const;
    void OnVideosChanged();
    void Centre(int index, bool immediate) const;

    Ref<ScrollView> scroll_item;
    Ref<Grid> grid_item;
    Ref<AchievementItemView> template_item;  // inactive
    Ref<GenericMenuViewBtn> btn_back;
    std::map<std::string, Ref<AchievementItemView>> d_items;
    int i_centerIndex = -1;
    bool b_isWatching = false;
};
