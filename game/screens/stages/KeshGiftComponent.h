#pragma once

#include "game/board/effects/TrailVFX.h"
#include "game/model/stages/GiftDraw.h"
#include "game/ui/Delivery.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"
#include "game/ui/TweenPosition.h"

#include <string_view>

class Label;

// The box after a stage that was won: it shakes, its lid jumps off, and what was in it rises and flies to the
// counters above.
//
//   KeshGiftComponent::Instance->Open(12, 210, true, 1, false);   // stage 12, for a video, at the first attempt
//
// The player owns the goods before the lid moves; whatever follows only tells of it.
class KeshGiftComponent : public GenericMenuViewComponent {
public:
    static inline Ref<KeshGiftComponent> Instance;

    // Draws, pays and shows one gift. times: how often the stage was begun. leadsBack: to the map of stages, not on.
    void Open(int curStage, int maxStage, bool isReward, int times, bool isNormalGift, bool leadsBack = false);
    void Init(int curStage, int maxStage, bool isReward, int times, bool isNormalGift);
    // The plain one of a won stage whose box nobody could choose any more, without a show.
    void GiveOwedGift();

    void OnBack() override;
    void OnEnter() override;
    bool WaitsForChoice() const override { return false; }
    void OnBeginHide() override;
    void OnCreate() override;
    void OnFirstFrame() override;
    void Bind(Binder& binder) override;

private:
    using Result = GiftDraw::Result;

    // One kind of goods: a row with icon and amount, which part.
    struct Row {
        Ref<SceneObject> go, sparks, start;  // the flight begins at `start`
        Ref<TweenPosition> icon, label;
        Ref<Label> lbl;
        Ref<TrailVFX> trail;
        void Bind(Binder& binder);
    };

    Row* RowOf(std::string_view name);
    void Pay(const Result& goods, int times) const;
    void PayAll(int times);
    void calculatePosition();
    void Place(Row& row, const Result& goods, float y);
    static Counted CounterOf(std::string_view name);
    void Fly(const std::string& name, const Delivery& goods);
    void Land(const std::string& name);
    void calculateTicketShow();
    void playFinished();
    void showRewardPanel();
    void Leave();

    GiftDraw m_draw;
    int _curStage = 0, _maxStage = 0;
    bool b_leadsBack = false;
    bool isFirstShow = false, isBuyTicketShow = false;  // the popups about tickets that are due

    Row diamond, ticket, heart;
    Ref<SceneObject> go_Gift, go_Gift_Reward;  // the plain box and that of a video
    Ref<SceneObject> go_morestage;
    Ref<GenericMenuViewBtn> btn_gift_back, btn_nextstage;
};
