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

// The view of a tile: cell, building, lights at night, and the additional parts of stones, bombs and buildings above
// the top level. Its board controls what it shows and plays its animations "Move", "Swap", "Merged", "Create",
// "Destroy", "CreateBySkill", "DestroyBySkill" and "Chosen".
//
// All parts are optional in templates. Views are pooled (TileViewPool.h).
// Sources: TileView.cpp (place, depth, motion), TileViewLook.cpp (colours, stars, stones, bombs).
class TileView : public Component {
public:
    static inline bool d_disableUpdate = false;  // for developers: disables colours and reset

    // --- content
    std::string ID;    // id of the tile
    int x = 0, y = 0;  // its cell
    int i_lvl = 0;     // level code, see Tile.h
    std::string uID;   // owner of the board
    int bID = -1;      // bomb id, or -1
    int belong = -1;   // seat of a stone's owner, or -1
    std::string s_theme{"US"};
    int i_logicalDepth = 0;

    // --- owner
    Ref<BoardView> view_controller;               // null: a picture in a list
    bool b_inUse = false;                         // taken from its pool
    int i_uses = 0;                               // incremented each time it is taken from the pool, to recognise reuse
    float f_lastUsed = 0;                         // game time when it was returned
    bool forBuyBuild = false, forTujian = false;  // pictures in the shop and the album

    // --- night
    bool b_showingNight = false;                         // its lights are on
    bool b_isNight = false;                              // its night has started, whether it has lights or not
    float f_time_night_start = 0, f_time_night_end = 0;  // in units of the sky's time
    void SetNight(bool b);                               // fades the lights
    void FinishLightFade() { f_lightAlpha = b_showingNight ? 1.0f : 0.0f; }  // ends the fading immediately

    // --- set-up
    void Init();                                          // resets it: fully visible, nothing pending
    SceneObject* trans_tile(int cellX, int cellY) const;  // position of a cell of its board

    // --- drawing order, see TileBoard.h for the depth of each cell
    void UpdateLogicalDepth(int i);
    void SetChosen(bool chosen);  // as the target of a tool: in front of all others

    // --- obstacles of stages
    Ref<iceBlock> spr_iceBlock;
    Ref<RoadBlock> obj_RoadBlock;
    Ref<TileBlock> obj_TileBlock;

    // --- movement; returns the duration in seconds
    void DoMove(SceneObject* from, SceneObject* to, float time, bool forward);
    void DoSwap(SceneObject* from, SceneObject* to, float time, bool forward);  // along a slight arc
    void StopSliding();                                                         // stops at the current position
    void DoClockwise(float time, bool reverse);  // a quarter turn of the board, along the tile's ring of cells
    float DoMerged(bool forward);
    float DoUpgraded();                            // with a small jump
    float DoCreate(bool forward, bool immediate);  // forward = false: disappears
    float DoCreateBySkill();
    float DoDestroyBySkill();

    // --- colour
    bool AllowUpdateTileColor = true;  // false: the cell keeps its current colour
    void EnableTileColor() { AllowUpdateTileColor = true; }
    void DisableTileColor() { AllowUpdateTileColor = false; }
    // For shops, albums and dialogs. Scales tall buildings down to `height`, and small ones in proportion to their
    // ground.
    void ShowPicture(const std::string& theme, int level, float height);
    void ShowAsSilhouette();  // call it afterwards for an unknown building; hides the ground
    void SetColor(Colour c);  // for cell and building; keeps their alpha
    void setTileColor(Colour c);
    void BuildingColor(Colour c);
    void SetTileAlpha(float a);
    void UpdateColor();   // called every frame
    void ShowAsNormal();  // pale, behind the level number
    void ShowAsCannotSelect();

    // --- optional parts
    void SetAdditional(int n);  // number of bonus stars
    void SetStoneLevel(int level);
    void UpdateStoneLevel(int level);  // also changes its level
    void UpdateBomb();
    void UpdateSprite();  // uses the stone or bomb of the country

    void OnFrame() override;
    void Bind(Binder& binder) override;

    // --- parts
    Ref<SpriteRenderer> spr_tile, spr_building, spr_light;
    Ref<SpriteRenderer> spr_tile_white, spr_building_white;          // the same pictures in white, for blinking
    Ref<SpriteRenderer> spr_chosen;                                  // the yellow slab of a chosen cell
    Ref<Sprite2DWidget> sprU2d_tile, sprU2d_building, sprU2d_light;  // pictures in lists
    std::vector<Ref<Widget>> l_wids;                                 // drawn one above the other
    std::vector<Ref<Widget>> l_wids_level;                           // parts of the level sign
    std::vector<Ref<Widget>> l_wids_front;                           // drawn in front of all tiles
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
    Ref<UITweenerAnimation> anim_bomb;  // "BombAnimation1", and "BombAnimation2" shortly before it explodes

private:
    void PlayBetween(const char* set, TweenTransform* tweener, SceneObject* from, SceneObject* to, float time,
                     bool forward);
    void ShowSelection(const BoardView& board, const BoardSelection& selection);
    void SetLightColour(Colour c);
    void UpdateLightFade();
    bool b_isChosen = false;
    float f_lightAlpha = 0;  // current brightness of its lights
};
