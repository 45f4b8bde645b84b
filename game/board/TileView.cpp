#include "game/board/TileView.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "game/board/Obstacles.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/GameUtils.h"
#include "game/session/GameController.h"
#include "game/ui/TweenTransformVariant.h"

REGISTER_COMPONENT(TileView);

void TileView::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(ID);
    FIELD(x);
    FIELD(y);
    FIELD(i_lvl);
    FIELD(i_logicalDepth);
    FIELD(b_inUse);
    FIELD(b_isNight);
    FIELD(b_showingNight);
    FIELD(f_time_night_start);
    FIELD(f_time_night_end);
    FIELD(forBuyBuild);
    FIELD(forTujian);

    FIELD(spr_tile);
    FIELD(spr_building);
    FIELD(spr_light);
    FIELD(spr_tile_white);
    FIELD(spr_building_white);
    FIELD(spr_chosen);
    FIELD(sprU2d_tile);
    FIELD(sprU2d_building);
    FIELD(sprU2d_light);
    FIELD(l_wids);
    FIELD(l_wids_level);
    FIELD(l_wids_front);
    FIELD(go_level);
    FIELD(lbl_lvl_building);
    FIELD(go_night);
    FIELD(anim);
    FIELD(twn_move);
    FIELD(twn_swap);
    FIELD(go_add);
    FIELD(template_addStar);
    FIELD(lbl_addStar);
    FIELD(grid_add_1);
    FIELD(grid_add_2);
    FIELD(spr_stone_bg);
    FIELD(spr_stone_charge);
    FIELD(lbl_lvl);
    FIELD(spr_bomb_bg);
    FIELD(spr_bomb_charge);
    FIELD(lbl_bomb_timer);
    FIELD(wid_bomb_plate);
    FIELD(anim_bomb);
}

void TileView::OnFrame() {
    if (d_disableUpdate) return;
    UpdateLightFade();
    UpdateColor();
    UpdateBomb();
}

// --- set-up

void TileView::Init() {
    if (d_disableUpdate) return;
    AllowUpdateTileColor = true;
    b_isChosen = false;
    f_lightAlpha = 0;
    Timelines::Kill(this);
    if (go_add) go_add->SetActive(false);
    if (anim) {
        if (anim->Contains("DestroyBySkill")) anim->Finish("DestroyBySkill", false);
        if (anim->Contains("CreateBySkill")) anim->Finish("CreateBySkill", true);
        if (anim->Contains("Destroy")) anim->Finish("Destroy", false);
        if (anim->Contains("Chosen")) anim->Finish("Chosen", false);
        anim->Finish("Create", true);
    }
    if (spr_building_white) {
        const GameController* session = view_controller ? view_controller->Session() : nullptr;
        spr_building_white->Object().SetActive(session && session->IsMultiplayer());
    }
}

SceneObject* TileView::trans_tile(int cellX, int cellY) const {
    return view_controller ? view_controller->trans_tile(cellX, cellY) : nullptr;
}

void TileView::SetNight(bool b) {
    if (d_disableUpdate) return;
    b_showingNight = b;
    if (b && go_night) go_night->SetActive(true);
}

void TileView::UpdateLightFade() {
    constexpr float FADE_SECONDS = 2;
    const float target = b_showingNight ? 1 : 0;
    if (f_lightAlpha == target) return;
    const float step = Clock::FrameTime() / FADE_SECONDS;
    f_lightAlpha = b_showingNight ? std::min(f_lightAlpha + step, target) : std::max(f_lightAlpha - step, target);
    if (f_lightAlpha == 0 && go_night) go_night->SetActive(false);
}

// --- drawing order

namespace {

void SetOrder(const Ref<SpriteRenderer>& part, int order) {
    if (part) part->SetOrder(order);
}
void SetOrder(const std::vector<Ref<SpriteRenderer>>& parts, int order) {
    for (const Ref<SpriteRenderer>& part : parts) SetOrder(part, order);
}

}  // namespace

void TileView::UpdateLogicalDepth(int i) {
    constexpr int SLIDING_DEPTH = 12;  // additional depth of tiles that slide over others
    constexpr int CHOSEN_DEPTH = 120;  // larger than the difference between any two cells
    i_logicalDepth = i;
    const int step = GameSettings::Instance().i_indicePerLogicalDepth, above = b_isChosen ? CHOSEN_DEPTH : 0;
    const int lowest = (i + above) * step;
    const int front =
        view_controller ? (view_controller->BaseLogicalDepth(0, 0) + SLIDING_DEPTH + above) * step : lowest;
    for (size_t k = 0; k < l_wids_front.size(); ++k) {
        if (l_wids_front[k]) l_wids_front[k]->SetDepth(front + static_cast<int>(k));
    }
    for (size_t k = 0; k < l_wids.size(); ++k) {
        if (l_wids[k]) l_wids[k]->SetDepth(lowest + static_cast<int>(k));
    }
    SetOrder(spr_tile, lowest);
    SetOrder(spr_chosen, lowest + 1);
    SetOrder(spr_building, lowest + 1);
    SetOrder(spr_light, lowest + 2);
    if (go_add && go_add->IsActiveSelf()) SetOrder(l_addStar, lowest + 3);
    SetOrder(spr_tile_white, lowest + 3);
    SetOrder(spr_building_white, lowest + 4);
    SetOrder(spr_bomb_bg, lowest + 5);
    SetOrder(spr_bomb_charge, lowest + 6);
    SetOrder(spr_stone_bg, lowest + 7);
    SetOrder(spr_stone_charge, lowest + 8);
    if (obj_TileBlock) obj_TileBlock->UpdateSortingOrder(lowest);
    if (obj_RoadBlock) obj_RoadBlock->UpdateSortingOrder(lowest + 1);  // below its lamps
    if (spr_iceBlock) spr_iceBlock->UpdateSortingOrder(lowest + 3);
}

void TileView::SetChosen(bool chosen) {
    if (b_isChosen == chosen) return;
    b_isChosen = chosen;
    UpdateLogicalDepth(i_logicalDepth);
    if (anim && anim->Contains("Chosen")) anim->Play("Chosen", chosen, false);
}

// --- movement

void TileView::PlayBetween(const char* set, TweenTransform* tweener, SceneObject* from, SceneObject* to, float time,
                           bool forward) {
    if (!tweener || !anim) return;
    tweener->from = from;
    tweener->to = to;
    tweener->duration = time;
    anim->Play(set, forward, true);
}

void TileView::StopSliding() {
    if (twn_move) twn_move->SetEnabled(false);
    if (twn_swap) twn_swap->SetEnabled(false);
}

// Both animate the same object: the one that ends later would move it back to its previous cell.
void TileView::DoMove(SceneObject* from, SceneObject* to, float time, bool forward) {
    StopSliding();
    PlayBetween("Move", twn_move, from, to, time, forward);
}

void TileView::DoSwap(SceneObject* from, SceneObject* to, float time, bool forward) {
    StopSliding();
    const SceneObject *corner = trans_tile(0, 0), *next = trans_tile(0, 1);
    auto* bowed = dynamic_cast<TweenTransformVariant*>(twn_swap.Get());
    if (bowed && from && to && corner && next) {
        const float pitch = (next->Position() - corner->Position()).Length();
        const float way = (to->Position() - from->Position()).Length();
        bowed->variant_right = pitch > 0 ? way / pitch * 0.1f : 0;
    }
    PlayBetween("Swap", twn_swap, from, to, time, forward);
}

void TileView::DoClockwise(float time, bool reverse) {
    if (!view_controller) return;
    Timelines::Kill(this);
    Cell corner, target;
    const int steps = GameUtils::RotateBoard(view_controller->Side(), x, y, corner, target, reverse);
    const Cell start{x, y};
    const auto seconds = [steps, time](Cell a, Cell b) {
        const int cells = std::max(std::abs(a.x - b.x), std::abs(a.y - b.y));
        return steps > 0 ? static_cast<float>(cells) / static_cast<float>(steps) * time : 0;
    };
    const float toCorner = seconds(start, corner), toTarget = seconds(corner, target);
    const int depth = view_controller->BaseLogicalDepth(target.x, target.y);
    x = target.x;
    y = target.y;
    UpdateLogicalDepth(depth + view_controller->BaseLogicalDepth(0, 0));  // above everything at rest

    Sequence legs = Sequence::Make().SetId(this).SetTarget(this);
    const auto add = [&legs, this](Cell from, Cell to, float leg) {
        if (leg <= 0) return;
        legs.AppendCallback(
            [this, from, to, leg] { DoMove(trans_tile(from.x, from.y), trans_tile(to.x, to.y), leg, true); });
        legs.AppendInterval(leg);
    };
    add(start, corner, toCorner);
    add(corner, target, toTarget);
    legs.AppendCallback([this, depth] { UpdateLogicalDepth(depth); });
}

float TileView::DoMerged(bool forward) { return anim ? anim->Play("Merged", forward, true) : 0; }

float TileView::DoUpgraded() { return anim ? anim->Play("Upgraded") : 0; }

float TileView::DoCreate(bool forward, bool immediate) {
    constexpr float IMMEDIATE_SECONDS = 0.01f;
    if (!anim) return IMMEDIATE_SECONDS;
    const bool hasDestroy = anim->Contains("Destroy");
    if (!forward && hasDestroy) {
        if (!immediate) {
            anim->Finish("Create", true);
            return anim->Play("Destroy");
        }
        anim->Finish("Create", false);
        anim->Finish("Destroy", true);
        return IMMEDIATE_SECONDS;
    }
    if (hasDestroy) anim->Finish("Destroy", false);
    if (!immediate) return anim->Play("Create", forward, true);
    anim->Finish("Create", forward);
    return IMMEDIATE_SECONDS;
}

float TileView::DoCreateBySkill() {
    if (!anim || !anim->Contains("CreateBySkill")) return DoCreate(true, false);
    if (anim->Contains("Destroy")) anim->Finish("Destroy", false);
    anim->Finish("Create", false);
    return anim->Play("CreateBySkill");
}

float TileView::DoDestroyBySkill() {
    if (!anim || !anim->Contains("DestroyBySkill")) return DoCreate(false, false);
    return anim->Play("DestroyBySkill");
}
