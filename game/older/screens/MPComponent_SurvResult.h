#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

#include <memory>

struct PlayerState;

// The earlier result screen of a match: the players behind this one, and a chest depending on the place. The button
// first opens the chest, then leaves.
class MPComponent_SurvResult : public GenericMenuViewComponent {
public:
    std::vector<Ref<Label>> l_names;  // by place, like all lists here
    std::vector<Ref<SpriteWidget>> l_colors;
    std::vector<Ref<UITweenerAnimation>> l_anims_names;  // "Show", "Move", "Hide"
    std::vector<Ref<Label>> l_lbl_place;
    std::vector<Ref<UITweenerAnimation>> l_anims_place;  // "Hide", "Move"
    Ref<UITweenerAnimation> anim_box;                    // "Show", "OpenTreasure"
    Ref<SpriteWidget> spr_box, spr_open;                 // closed and open
    Ref<UITweenerAnimation> anim_gift;                   // "Show"
    Ref<SpriteWidget> spr_gift;
    Ref<Label> lbl_gift;
    Ref<GenericMenuViewBtn> btn_next;  // shown by the animation "nextBtn"
    int i_self_place = 0, i_shown_place = 0, i_total_players = 0;

    void Init(int place, int players, const std::vector<std::shared_ptr<PlayerState>>& byPlace);

    void OnFinishShow() override;
    void OnBeginHide() override;
    void OnBack() override { btn_next->clicked(); }
    void OnEnter() override { btn_next->clicked(); }
    bool WaitsForChoice() const override { return false; }
    void Bind(Binder& binder) override;

private:
    size_t RowFromBelow(int i) const { return static_cast<size_t>(i_total_players - 1 - i); }
    void ShowNames(const std::vector<std::shared_ptr<PlayerState>>& byPlace);
    void ShowPrize();
    void Rewind();
    void OpenTreasure();
};
