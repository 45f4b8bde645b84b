#pragma once

#include "game/board/effects/TrailVFX.h"
#include "game/model/stages/GiftPicker.h"
#include "game/ui/Delivery.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"
#include "game/ui/TweenPosition.h"

#include <string_view>

class Label;

// The gift box after a won stage: it shakes and opens, and the rewards fly to the counters at the top.
//
//   KeshGiftComponent::Instance->Open(12, 210, true, 1, false);   // stage 12, for a video, at the first attempt
//
// The rewards are granted before the animation starts.
class KeshGiftComponent : public GenericMenuViewComponent {
public:
    static inline Ref<KeshGiftComponent> Instance;

    // Draws, grants and shows a gift. times: number of attempts at the stage. leadsBack: closing returns to the map of
    // stages instead of the next stage.
    void Open(int curStage, int maxStage, bool isReward, int times, bool isNormalGift, bool leadsBack = false);
    void Init(int curStage, int maxStage, bool isReward, int times, bool isNormalGift);
    // Grants the normal gift of a won stage without animation, if the player could not choose one.
    void GivePendingGift();

    void OnBack() override;
    void OnEnter() override;
    bool WaitsForChoice() const override { return false; }
    void OnBeginHide() override;
    void OnCreate() override;
    void OnFirstFrame() override;
    void Bind(Binder& binder) override;

private:
    using Result = GiftPicker::Result;

    // One kind of reward: a row with icon and amount that fly separately.
    struct Row {
        Ref<SceneObject> go, sparks, start;  // start: where the flight begins
        Ref<TweenPosition> icon, label;
        Ref<Label> lbl;
        Ref<TrailVFX> trail;
        void Bind(Binder& binder);
    };

    Row* RowOf(std::string_view name);
    void Give(const Result& goods, int times) const;
    void GiveAll(int times);
    void calculatePosition();
    void AnimateRow(Row& row, const Result& goods, float y);
    static CounterKind CounterOf(std::string_view name);
    void Fly(const std::string& name, const Delivery& goods);
    void Land(const std::string& name);
    void calculateTicketShow();
    void playFinished();
    void showRewardPanel();
    void Leave();

    GiftPicker m_picker;
    int _curStage = 0, _maxStage = 0;
    bool b_leadsBack = false;
    bool isFirstShow = false, isBuyTicketShow = false;  // which notices about tickets to show

    Row diamond, ticket, heart;
    Ref<SceneObject> go_Gift, go_Gift_Reward;  // the normal box and the one for a video
    Ref<SceneObject> go_morestage;
    Ref<GenericMenuViewBtn> btn_gift_back, btn_nextstage;
};
