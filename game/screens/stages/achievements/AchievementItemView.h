#pragma once

#include "engine/widgets/Collider.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/Slider.h"
#include "game/records/AchievementProfile.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/UITweenerAnimation.h"

#include <array>
#include <functional>
#include <string>
#include <vector>

// A row of the list: achievement, progress, reward of the next star, and the button that claims it.
class AchievementItemView : public Component {
public:
    std::function<void(const std::string& key)> OnWatch;  // the button was pressed while a video was available
    Ref<GenericMenuViewBtn> btn_reward;

    // Animated: counts the numbers and shows a new star.
    void Refresh(const AchievementProfile& profile, bool animate);
    static std::string praseLocalization(const AchievementProfile& profile);

    void Bind(Binder& binder) override;

private:
    struct Reward {
        Ref<SceneObject> go;
        Ref<Label> lbl_num;
    };
    void ShowProgress(float current);
    void ShowRewards(const AchievementProfile& profile);
    void ShowButton(bool isComplete);
    void ShowStars(int watched, bool animate);

    Ref<SpriteWidget> spr, ticketSprite, sp_button;
    Ref<Label> lbl_name, lbl_progress_current;
    Ref<ProgressBar> sld_progress;
    Reward reward_ticket, reward_rewind, reward_upgrade, reward_remove, reward_rebuild;
    Ref<SceneObject> btn_ad, btn_finish;
    Ref<SceneObject> go_earned;  // shown while an earned star waits for a video
    std::vector<Ref<SpriteWidget>> stars;

    std::string s_key;
    int i_goal = 1, i_watched = 0;
    float f_progress_current = 0;
};
