/*
 * Sets how a tile view looks: its pictures, colours, bonus stars, stone charge and bomb timer.
 * UpdateColor chooses between the pale look while levels are shown, the colours of a selection,
 * and the plain lights of the board. The colour setters pass their colour on to the ice and road
 * blocks on the tile, so that these match it. Parts of a view may be missing and are then skipped.
 */
#include "game/board/TileView.h"

#include "game/board/BoardLights.h"
#include "game/board/BoardSelection.h"
#include "game/board/Obstacles.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/GC_Survival.h"
#include "game/model/player/GameUtils.h"
#include "game/model/shell/ResourceController.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/session/GameController.h"

namespace {

constexpr Colour WHITE{1, 1, 1, 1}, TRANSPARENT{0, 0, 0, 0};
constexpr float PALE_ALPHA = 160 / 255.0f;

void Show(const Ref<SpriteRenderer>& part, bool on) {
    if (part) part->Object().SetActive(on);
}

template <class Part>
void Paint(const Ref<Part>& part, Colour colour) {
    if (part) part->SetColour(colour);
}

}  // namespace

void TileView::ShowPicture(const std::string& theme, int level, float height) {
    constexpr float MIN_BUILDING_HEIGHT = 268;  // height in pixels of a building as wide as its ground
    const ResourceController* pictures = ResourceController::Instance;
    const Sprite* building = pictures ? pictures->GetBuildingSprite(theme, level) : nullptr;
    // Checked before anything is changed, so a missing building picture leaves the previous theme,
    // level and picture in place.
    if (!building || !sprU2d_tile || !sprU2d_building) return;
    s_theme = theme;
    i_lvl = level;
    sprU2d_tile->Object().SetActive(true);
    sprU2d_tile->SetSprite(pictures->GetTileSprite(theme, level));
    sprU2d_building->SetSprite(building);
    // Buildings up to 268 pixels high share one scale, so low ones stay low next to others; only
    // taller ones are shrunk to fit. With height 134, a building of 200 pixels gets 134 / 268 =
    // 0.5, and one of 536 pixels gets 0.25.
    Object().SetLocalScale(height / std::max(static_cast<float>(building->h), MIN_BUILDING_HEIGHT));
}

void TileView::ShowAsSilhouette() {
    constexpr Colour SLATE = Colour::Hex(0x93A0B8);
    const ResourceController* pictures = ResourceController::Instance;
    if (!pictures || !sprU2d_tile || !sprU2d_building) return;
    // A silhouette is shown without its ground; ShowPicture switches the ground on again. The
    // theme and level must have been set before, as they select the picture.
    sprU2d_tile->Object().SetActive(false);
    sprU2d_building->SetSprite(pictures->GetSilhouetteSprite(s_theme, i_lvl));
    sprU2d_building->SetColour(SLATE);
    Paint(sprU2d_light, TRANSPARENT);
}

// --- colour

void TileView::SetColor(Colour c) {
    if (d_disableUpdate) return;
    // Each part keeps its own alpha, so a faded part stays faded and the alpha of the given colour
    // has no effect.
    if (spr_tile) setTileColor(c.WithAlpha(spr_tile->Alpha()));
    if (spr_building) BuildingColor(c.WithAlpha(spr_building->Alpha()));
}

void TileView::setTileColor(Colour c) {
    // The flag protects only the ground's own sprite; a block on the tile still follows the
    // colour.
    if (AllowUpdateTileColor) Paint(spr_tile, c);
    if (obj_TileBlock) obj_TileBlock->UpdateColor(c);
}

void TileView::BuildingColor(Colour c) {
    Paint(spr_building, c);
    if (spr_iceBlock) spr_iceBlock->UpdateColor(c);
    if (obj_RoadBlock) obj_RoadBlock->UpdateColor(c);
}

void TileView::SetTileAlpha(float a) {
    if (spr_tile) spr_tile->SetAlpha(a);
}

// The alpha is scaled, not replaced: with f_lightAlpha 0.5, a colour of alpha 0.8 gives 0.4.
void TileView::SetLightColour(Colour c) { Paint(spr_light, c.WithAlpha(c.a * f_lightAlpha)); }

void TileView::UpdateColor() {
    const BoardView* board = view_controller;
    if (d_disableUpdate || !board) return;
    // A view with forTujian set ignores the selection and thus always ends at the plain lights
    // below.
    const BoardSelection* selection = forTujian ? nullptr : board->Selection();
    // Comes before the choice of colours, because the branches below return early and the mark has
    // to be right in each of them.
    SetChosen(selection && selection->IsChosen({x, y}));
    // Shown levels take precedence over a selection, except for views with forBuyBuild or
    // forTujian set.
    if (board->ShowsLevels() && !forBuyBuild && !forTujian) return ShowAsNormal();
    if (selection && selection->b_showingSelection) return ShowSelection(*board, *selection);

    setTileColor(board->Lights().color_sky);
    BuildingColor(board->Lights().color_building);
    SetLightColour(WHITE);
}

void TileView::ShowSelection(const BoardView& board, const BoardSelection& selection) {
    // Tested before IsChosen, so a tile that can't be selected is grey even if it is chosen.
    if (!selection.CanSelect(x, y)) {
        return ShowAsCannotSelect();
    }
    if (selection.IsChosen({x, y})) {
        setTileColor(selection.color_selected);
        // The building is made opaque, while the ground keeps the alpha of color_selected.
        BuildingColor(selection.color_selected.WithAlpha(1));
        return SetLightColour(WHITE);
    }
    setTileColor(board.Lights().color_sky);
    // A selectable tile is tinted by multiplying the board's light with color_selection; its lit
    // windows only take over the alpha.
    BuildingColor(board.Lights().color_building * selection.color_selection);
    SetLightColour(WHITE.WithAlpha(selection.color_selection.a));
}

void TileView::ShowAsNormal() {
    if (view_controller) {
        setTileColor(view_controller->Lights().color_sky);
        BuildingColor(view_controller->Lights().color_building.WithAlpha(PALE_ALPHA));
    }
    SetLightColour(WHITE.WithAlpha(PALE_ALPHA));
    // Takes back the slate colour of ShowAsSilhouette. These parts don't use the board's lights,
    // so they are painted even without a board.
    Paint(sprU2d_building, WHITE);
    Paint(sprU2d_light, TRANSPARENT);
}

void TileView::ShowAsCannotSelect() {
    if (view_controller) {
        const BoardSelection* selection = view_controller->Selection();
        const Colour sky = view_controller->Lights().color_sky;
        // Without a selection there is nothing to darken the tile with, and it gets the plain sky
        // colour.
        const Colour grey = selection ? sky * selection->color_cannot_select : sky;
        setTileColor(grey);
        BuildingColor(grey);
    }
    SetLightColour(TRANSPARENT);
}

// --- bonus stars: 17 in the first row, 16 in the second, the rest in the first again

void TileView::SetAdditional(int n) {
    // With n = 55, stars 0 to 16 go to the first row, 17 to 32 to the second and 33 to 49 to the
    // first again; the label shows "+5" for the rest.
    constexpr int MAX_STARS = 50, SECOND_ROW_BEGIN = 17, SECOND_ROW_END = 33;
    if (!go_add || !template_addStar || !grid_add_1 || !grid_add_2) return;
    go_add->SetActive(true);
    for (const Ref<SpriteRenderer>& star : l_addStar) {
        // The old stars must be gone before Reposition arranges the rows at the end.
        if (star) star->Object().DestroyNow();
    }
    l_addStar.clear();
    template_addStar->Object().SetActive(false);
    if (ResourceController::Instance) {
        template_addStar->SetSprite(ResourceController::Instance->GetStarSprite(s_theme));
    }
    for (int j = 0; j < std::min(n, MAX_STARS); ++j) {
        Grid& row = j >= SECOND_ROW_BEGIN && j < SECOND_ROW_END ? *grid_add_2 : *grid_add_1;
        SceneObject& star = template_addStar->Object().Copy(&row.Object(), false, true);
        star.SetLocalScale(100);
        l_addStar.push_back(star.Get<SpriteRenderer>());
    }
    grid_add_1->Reposition();
    grid_add_2->Reposition();
    if (!lbl_addStar) return;
    lbl_addStar->Object().SetActive(n > MAX_STARS);
    if (n > MAX_STARS) lbl_addStar->SetText(fmt::format("+{}", n - MAX_STARS));
}

// --- stones and bombs

void TileView::SetStoneLevel(int level) {
    // Stones have negative levels: level -2 with a limit of 5 reads "2/5" and shows the charges 0
    // and 1.
    if (lbl_lvl) lbl_lvl->SetText(fmt::format("{}/{}", -level, DebugSettings::Instance().i_surv_stone2dia_lvl));
    for (size_t k = 0; k < spr_stone_charge.size(); ++k) Show(spr_stone_charge[k], static_cast<int>(k) < -level);
}

void TileView::UpdateStoneLevel(int level) {
    i_lvl = level;
    SetStoneLevel(level);
}

void TileView::UpdateBomb() {
    constexpr int FULL_CHARGE = 10;
    constexpr float WARNING_SECONDS = 10;
    const GameController* session = view_controller ? view_controller->Session() : nullptr;
    // A bID of -1 means that there is no bomb to look up.
    if (i_lvl != Tile::LEVEL_BOMB || bID == -1 || !session) return;
    const BombState* bomb = session->gc_multiplayer->GetBombByID(bID);
    if (!bomb) return;
    for (size_t k = 0; k < spr_bomb_charge.size(); ++k) {
        // The parts go out as the charge rises: i_charge 3 leaves 10 - 3 = 7 of them, 0 to 6.
        Show(spr_bomb_charge[k], static_cast<int>(k) < FULL_CHARGE - bomb->i_charge);
    }
    // With an interval of 30 and a timer at 24, 6 seconds are left, which is below the warning
    // limit. An overdue bomb stays at 0 instead of turning negative.
    const float left = std::max(0.0f, session->gc_surv->GetBombInterval(bID) - bomb->f_timer);
    const bool isSoon = left < WARNING_SECONDS;
    if (anim_bomb) {
        const char *wanted = isSoon ? "BombAnimation2" : "BombAnimation1",
                   *other = isSoon ? "BombAnimation1" : "BombAnimation2";
        const bool isOwn = session->gc_multiplayer->BombBelongsTo(bID, uID);
        // A bomb of this view's own player has no animation. For others the animation changes when
        // the warning begins, and Play is skipped while the right one is running, so that repeated
        // calls don't restart it.
        if (isOwn || anim_bomb->IsPlaying(other)) anim_bomb->StopAll();
        if (!isOwn && !anim_bomb->IsPlaying(wanted)) anim_bomb->Play(wanted);
    }
    if (lbl_bomb_timer) {
        Paint(wid_bomb_plate, isSoon ? WHITE : Colour::Hex(0x2B3A5C, 0.85f));
        lbl_bomb_timer->SetText(fmt::format("{:.2f}", left));
        lbl_bomb_timer->SetColour(isSoon ? Colour{1, 0, 0, 1} : Colour{0, 1, 0, 1});
    }
}

void TileView::UpdateSprite() {
    if (!spr_building || !ResourceController::Instance) return;
    // Only stones and bombs get a new picture here. It depends on belong or bID, so these must be
    // set first.
    const TileType type = GameUtils::GetTileType(i_lvl);
    if (type == TileType::Stone) spr_building->SetSprite(ResourceController::Instance->GetStoneSprite(s_theme, belong));
    if (type == TileType::Bomb) spr_building->SetSprite(ResourceController::Instance->GetBombSprite(s_theme, bID));
}
