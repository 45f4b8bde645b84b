#pragma once

#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Timeline.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/board/BoardView.h"
#include "game/ui/TweenTransform.h"
#include "game/ui/UITweenerAnimation.h"

#include <string>
#include <vector>

class iceBlock;
class RoadBlock;
class TileBlock;

// One tile as it is seen: a cell, a building on it, its lights at night, and what stones, bombs and
// buildings above the top level have besides. Decides nothing: its board tells it what to show and plays
// its named sets "Move", "Swap", "Merged", "Create", "Destroy", "CreateBySkill" and "DestroyBySkill".
//
// Every part may be missing in a template; then it is skipped. Views live in pools (TileViewPool.h).
// Sources: TileView.cpp (place, depth, motion), TileViewLook.cpp (colours, stars, stones, bombs).
class TileView : public Component {
public:
    static inline bool d_disableUpdate = false;  // for developers: no colours, no reset

    // --- what it shows
    std::string ID;    // of the tile
    int x = 0, y = 0;  // its cell
    int i_lvl = 0;     // level code, see Tile.h
    std::string uID;   // whose board it stands on
    int bID = -1;      // bomb id, or -1
    int belong = -1;   // seat of a stone's owner, or -1
    std::string s_theme{"US"};
    int i_logicalDepth = 0;

    // --- where it belongs
    Ref<BoardView> view_controller;  // none: a picture in a list
    bool b_inUse = false;            // taken from its pool and not yet given up
    int i_uses = 0;                  // counts the takings: who gave it up knows whether it is another's now
    float f_lastUsed = 0;            // when it was given up, in game time
    bool forBuyBuild = false, forTujian = false;  // pictures of the shop and the gallery

    // --- night
    bool b_showingNight = false;                                    // its lights are on
    bool b_isNight = false;                                         // its night has begun, with or without lights
    float f_time_night_start = 0, f_time_night_end = 0;             // in positions of the sky
    void SetNight(bool b);                                          // the lights come and go softly
    void FinishLight() { f_light = b_showingNight ? 1.0f : 0.0f; }  // or at once

    // --- set-up
    void Init();                                          // as new: fully shown, nothing pending
    SceneObject* trans_tile(int cellX, int cellY) const;  // the anchor of a cell of its board

    // --- order: see TileViewController for the depth of each cell
    void UpdateLogicalDepth(int i);

    // --- what stands on it in a stage
    Ref<iceBlock> spr_iceBlock;
    Ref<RoadBlock> obj_RoadBlock;
    Ref<TileBlock> obj_TileBlock;

    // --- motion; gives seconds
    void DoMove(SceneObject* from, SceneObject* to, float time, bool forward);
    void DoSwap(SceneObject* from, SceneObject* to, float time, bool forward);  // in a slight bow
    void StopSliding();                                                         // stays where it is
    void DoClockwise(float time, bool reverse);  // a quarter turn of the board, along its ring of cells
    float DoMerged(bool forward);
    float DoUpgraded();                            // with a hop
    float DoCreate(bool forward, bool immediate);  // backwards: disappears
    float DoCreateBySkill();
    float DoDestroyBySkill();

    // --- colour
    bool AllowUpdateTileColor = true;  // off: the cell keeps the colour that it has
    void EnableTileColor() { AllowUpdateTileColor = true; }
    void DisableTileColor() { AllowUpdateTileColor = false; }
    // Without a board: in shops, albums and dialogs. High buildings become smaller, so that none is higher than
    // `height`, and low ones don't grow beyond their ground's share of it.
    void ShowPicture(const std::string& theme, int level, float height);
    void ShowAsSilhouette();  // after that, a building that isn't known yet: without its ground
    void SetColor(Colour c);  // cell and building; their alpha stays
    void setTileColor(Colour c);
    void BuildingColor(Colour c);
    void SetTileAlpha(float a);
    void UpdateColor();   // each frame: what the board's state asks for
    void ShowAsNormal();  // pale, behind its level
    void ShowAsCannotSelect();

    // --- special parts
    void SetAdditional(int n);  // so many bonus stars
    void SetStoneLevel(int level);
    void UpdateStoneLevel(int level);  // the same, and it is of that level now
    void UpdateBomb();
    void UpdateSprite();  // the theme's stone or bomb

    void OnFrame() override;
    void Bind(Binder& binder) override;

    // --- parts
    Ref<SpriteRenderer> spr_tile, spr_building, spr_light;
    Ref<SpriteRenderer> spr_tile_white, spr_building_white;          // the same pictures as light, for blinking
    Ref<Sprite2DWidget> sprU2d_tile, sprU2d_building, sprU2d_light;  // of pictures in lists
    std::vector<Ref<Widget>> l_wids;                                 // in the tile's order, one step each
    std::vector<Ref<Widget>> l_wids_level;                           // those of the level's sign
    std::vector<Ref<Widget>> l_wids_front;                           // no other tile hides them
    Ref<SceneObject> go_level, go_night;
    Ref<Label> lbl_lvl_building;
    Ref<UITweenerAnimation> anim;
    Ref<TweenTransform> twn_move, twn_swap;
    Ref<SceneObject> go_add;  // bonus stars
    std::vector<Ref<SpriteRenderer>> l_addStar;
    Ref<SpriteRenderer> template_addStar;
    Ref<Label> lbl_addStar;
    Ref<Grid> grid_add_1, grid_add_2;
    Ref<SpriteRenderer> spr_stone_bg, spr_bomb_bg;
    std::vector<Ref<SpriteRenderer>> spr_stone_charge, spr_bomb_charge;
    Ref<Label> lbl_lvl;  // a stone's strength
    Ref<Label> lbl_bomb_timer;
    Ref<Widget> wid_bomb_plate;         // behind it
    Ref<UITweenerAnimation> anim_bomb;  // "BombAnimation1", and "BombAnimation2" when time runs out

private:
    void PlayBetween(const char* set, TweenTransform* tweener, SceneObject* from, SceneObject* to, float time,
                     bool forward);
    void ShowSelection(const BoardView& board, const BoardSelection& selection);
    void Light(Colour c);
    void FadeLight();
    float f_light = 0;  // how bright its lights are now
};
