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

// Shows a reward that was chosen before it turns: its slice comes to the pointer, and its picture leaps out. It
// gives nothing itself.
//
//   wheel.init({GC_Power::Type::Remove, GC_Power::Type::Swap}, {0.4f, 0.4f}, 1);   // 0.2 are left: no reward
//   wheel.OnFinish = [] { Give(); };                                             // once a show
//   UIController::Instance->AddViewOnTop(UIView::Surv_Reward, false, false);
//
// Slices follow each other clockwise from the pointer; what the chances leave of the wheel comes first, plain wood.
// Their colours are sectors that open counter-clockwise, each over the one before.
class RewardWheelComponent : public GenericMenuViewComponent {
public:
    using Power = GC::GC_Power::Type;

    struct Params {
        bool b_chosenAtStart = false;  // the chosen one fills the wheel before it turns
        int i_chosenIndex = 0;         // beyond the rewards: none
        std::vector<Power> l_rewards;
        std::vector<float> l_rewardChances;  // shares of the full turn
        bool b_canFail = false;
        float f_failChance = 0;
        std::vector<int> i_chosenIndice;  // of each arm
    };
    struct RewardView {
        Ref<SceneObject> parent;
        Ref<TextureWidget> tex;
        Ref<SpriteWidget> spr;
        Ref<Label> lbl;       // shown with the prize
        Ref<Widget> current;  // the picture in use
        void Bind(Binder& binder);
    };

    std::function<void()> OnFinish;
    Params param;

    Ref<RewardWheelArm> prefab_arm, board;
    Ref<SceneObject> parent_arm;
    std::vector<Ref<RewardWheelArm>> l_arms;  // that turn in this show
    bool b_boardAsArm = true;                 // the board turns below a fixed pointer
    float f_armPortion = 1.5f;                // degrees kept from the edges of a slice

    Range_Float range_startVelocity, range_gainVelocityDelayTime, range_gainVelocityTime;
    Curve curve_gainVelocity;
    Range_Int range_decelLoopAndTime;  // turns, and seconds
    Range_Float range_armVelocity;     // arms are quicker than the board,
    Range_Int range_armDecel;          // and sooner at their goal
    std::vector<Colour> col_bg;

    std::vector<RewardView> l_rewardView;
    std::vector<Ref<SceneObject>> l_posBase, l_pos;  // a slice's middle, and its picture's place
    std::vector<Ref<PictureWidget>> l_fillSpr;
    Ref<SceneObject> trans_scale;  // where the prize leaps to
    Ref<Widget> widget_wheel;
    float posLocalY = 100, posLocaY_alt = 130;  // every other thin slice holds its picture further out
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
    void Active();  // lays out and spins at once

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
    void ForgetReveal();
    void DOChosenSlice(int index);
    void GetReady();
    void startWheel();
    void TurnArms();
    void Reveal(int index);
    void ShowHint();

    std::vector<float> m_l_allChances;  // as drawn now
    bool m_b_readyStart = false, m_b_readyEnd = false, m_b_turning = false;
    float f_hintShowTimer = 0, f_autoFinishTimer = 0;
};
