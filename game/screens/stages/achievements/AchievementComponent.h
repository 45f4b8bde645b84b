#pragma once

#include "engine/widgets/Grid.h"
#include "engine/widgets/ScrollView.h"
#include "game/screens/stages/achievements/AchievementItemView.h"
#include "game/ui/GenericMenuViewComponent.h"

#include <map>
#include <string>

// The wall of medals. A star that is due is claimed for a video:
//
//   a press -> the video -> Ach_Claim, which looks again -> Ach_Claim_Success pays and stamps the star on
//
// Opened, it shows the first row that can be claimed.
class AchievementComponent : public GenericMenuViewComponent {
public:
    static inline Ref<AchievementComponent> Instance;

    void Refresh();
    void ClaimedAchievement(const std::string& key);  // its row, with motion
    SceneObject& TrailPosition(const std::string& key) const;

    void Ach_Claim(const std::string& key);
    void Ach_Claim_Success(const std::string& key);

    void addListeners() override;
    void OnBeginShow() override;
    void OnFinishShow() override;
    void OnCreate() override;
    void TakeKeys(bool back, bool enter) override;
    void Bind(Binder& binder) override;

private:
    void FullReset();
    void WatchAndClaim(const std::string& key);
    void FlyReward(const std::string& key, const AchievementProfile& reward) const;
    void OnVideoLoaded();
    void Centre(int index, bool immediate) const;

    Ref<ScrollView> scroll_item;
    Ref<Grid> grid_item;
    Ref<AchievementItemView> template_item;  // asleep
    Ref<GenericMenuViewBtn> btn_back;
    std::map<std::string, Ref<AchievementItemView>> d_items;
    int i_centerIndex = -1;
    bool b_isWatching = false;
};
