#pragma once

#include "engine/widgets/Collider.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/older/screens/RewardWheelArm.h"
#include "game/records/Range_Float.h"
#include "game/session/GC_Power.h"
#include "game/ui/GenericMenuViewComponent.h"
#include "game/ui/PlayTween.h"
#include "game/ui/TweenData.h"

#include <functional>
#include <vector>

// Shows a reward that was chosen in advance: its segment stops at the pointer, and its picture pops out. Doesn't grant
// the reward.
//
//   wheel.init({GC_Power::Type::Remove, GC_Power::Type::Swap}, {0.4f, 0.4f}, 1);   // the remaining 0.2: no reward
//   wheel.OnFinish = [] { Give(); };                                             // called once per spin
//   UIController::Instance->AddViewOnTop(UIView::Surv_Reward, false, false);
//
// Segments are arranged clockwise from the pointer, starting with the part without a reward. Their colours are sectors
// that open counter-clockwise, each drawn over the previous one.
class RewardWheelComponent : public GenericMenuViewComponent {
public:
    using Power = GC::GC_Power::Type;

    struct Params {
        bool b_chosenAtStart = false;  // the chosen reward fills the wheel before the spin
        int i_chosenIndex = 0;         // number of rewards or more: no reward
        std::vector<Power> l_rewards;
        std::vector<float> l_rewardChances;  // fractions of the full circle
        bool b_canFail = false;
        float f_failChance = 0;
        std::vector<int> i_chosenIndice;  // one per arm
    };
    struct RewardView {
        Ref<SceneObject> parent;
        Ref<TextureWidget> tex;
        Ref<SpriteWidget> spr;
        Ref<Label> lbl;       // shown with the prize
        Ref<Widget> current;  // the visible picture
        void Bind(Binder& binder);
    };

    std::function<void()> OnFinish;
    Params param;

    Ref<RewardWheelArm> prefab_arm, board;
    Ref<SceneObject> parent_arm;
    std::vector<Ref<RewardWheelArm>> l_arms;  // the arms used in this spin
    bool b_boardAsArm = true;                 // the board rotates below a fixed pointer
    float f_armPortion = 1.5f;                // minimum distance from the edges of a segment, in degrees

    Range_Float range_startVelocity, range_gainVelocityDelayTime, range_gainVelocityTime;
    Curve curve_gainVelocity;
    Range_Int range_decelLoopAndTime;  // turns and seconds
    Range_Float range_armVelocity;     // arms rotate faster than the board
    Range_Int range_armDecel;          // and stop earlier
    std::vector<Colour> col_bg;

    std::vector<RewardView> l_rewardView;
    std::vector<Ref<SceneObject>> l_posBase, l_pos;  // the centre of each segment, and the position of its picture
    std::vector<Ref<PictureWidget>> l_fillSpr;
    Ref<SceneObject> trans_scale;  // position of the enlarged prize
    Ref<Widget> widget_wheel;
    float posLocalY = 100, posLocaY_alt = 130;  // in narrow segments, every second picture is placed further out
    float portionForPosLocalY_alt = 0.0625f;

    TweenData_float twnData_alpha;
    TweenData_Vector3 twnData_scale;
    std::vector<Ref<ParticleSystem>> l_vfx_wheel;
    Ref<PlayTween> twn_boxFade, twn_result;
    Ref<TweenColor> twn_bg;
    Ref<Collider> col_next;
    Ref<SceneObject> go_hint;

    float f_chosenSliceDuration = 1;
    Curve curve_chosenSlice;
    int d_choseSliceI = 0;

    void init(const std::vector<Power>& rewards, const std::vector<float>& chances, int chosen);
    void OnClickNext();
    void Active();  // lays out the wheel and starts the spin

    void d_debug();
    void d_debug2();
    void d_debug3();
    void d_3();

    void OnCreate() override;
    void OnBeginShow() override;
    void OnFinishShow() override;
    void OnFrame() override;
    void OnBack() override { OnClickNext(); }
    void OnEnter() override { OnClickNext(); }
    bool WaitsForChoice() const override { return false; }
    void Bind(Binder& binder) override;

private:
    bool IsReward(int index) const { return index >= 0 && static_cast<size_t>(index) < param.l_rewards.size(); }
    float TargetAngle(int index) const;
    void PrepareArms();
    void MakeArms();
    void initWheelByGift(const std::vector<float>& shares, float iconScale);
    void ShowReward(size_t index, float iconScale);
    void setWheelTransforms(const std::vector<float>& shares);
    void ResetReveal();
    void DOChosenSlice(int index);
    void EnableStart();
    void startWheel();
    void TurnArms();
    void Reveal(int index);
    void ShowHint();

    std::vector<float> m_l_allChances;  // as currently drawn
    bool m_b_readyStart = false, m_b_readyEnd = false, m_b_turning = false;
    float f_hintShowTimer = 0, f_autoFinishTimer = 0;
};
