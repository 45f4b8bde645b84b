#pragma once

#include "engine/motion/Timeline.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/Slider.h"
#include "game/records/ResultData.h"
#include "game/screens/matches/MPScreen.h"

// Shows the coins and experience that the match earned, and offers to double them for a video. It only displays: the
// rewards have already been saved.
class MPComponent_Result_Char : public MPScreen {
public:
    static inline Event<> OnReplay{"MPComponent_Result_Char.OnReplay"};
    static inline Event<> OnHome{"MPComponent_Result_Char.OnHome"};
    static inline Event<> OnWatchAds{"MPComponent_Result_Char.OnWatchAds"};

    Ref<Label> lbl_coin_gain, lbl_exp_gain;
    // Stacked bars on a track that represents twice the gain: experience by place, with the level bonus, with the
    // first-win bonus, and the part that a video adds.
    Ref<ProgressBar> sld_exp_gain_base, sld_exp_gain_mul, sld_exp_gain_fw, sld_exp_gain_ad;
    Ref<SceneObject> gain;  // their parent
    Ref<Grid> grid_parts;   // explains the colours, if there are bonuses
    Ref<SceneObject> go_part_mul, go_part_fw;
    Ref<Label> lbl_part_org, lbl_part_mul, lbl_part_fw;
    Ref<TextureWidget> tex_char;
    Ref<ProgressBar> sld_char_exp;
    Ref<Label> lbl_char_lvl, lbl_char_exp;
    Ref<SceneObject> go_ad, go_next;
    Ref<GenericMenuViewBtn> btn_ad;
    Ref<GenericMenuViewBtn> btn_replay, btn_home;

    void Init(const ResultData& data);
    void WatchedAds(const ResultData& data);

    void OnBeginShow() override;
    void OnFinishShow() override;
    void FinishMotion() override;
    void OnBack() override { btn_home->a_callback(); }
    void Bind(Binder& binder) override;

private:
    void ShowNext();
    float Fraction(int level, float experience) const;  // progress within the character's level, 0 to 1
    void ShowCharacter(int level, float experience);
    Tween RaiseCharacter(int fromLevel, float from, int toLevel, float to);

    ResultData m_data;
    bool m_animating = false;
    bool b_isDoubled = false;  // by a video
};
