/*
 * Plays the sounds of a move and reacts to its stages. Bombs tick when it begins, ice breaks or
 * attaches as two tiles merge or a merge is undone, and listeners hear of the merges once the
 * tiles have settled. OnMoveSettled reports the merged views one by one, then once for the whole
 * move. Whether ice is attached depends on the session's tile map, not on the views.
 */
#include "game/board/TileViewController.h"

#include "engine/base/Random.h"
#include "game/model/player/GameSettings.h"
#include "game/model/shell/Callback.h"
#include "game/model/sound/AudioSet.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/session/GameController.h"

// Sounds and events of the player's board during a move.

namespace {

constexpr std::array<const char*, 4> _moveSFX{"move0", "move1", "move2", "move3"};
constexpr std::array<const char*, 4> _mergeSFX{"merge0", "merge1", "merge2", "merge3"};

const char* RandomSound(const std::array<const char*, 4>& sounds) {
    return sounds[static_cast<size_t>(Random::Effects().Int(0, 4))];
}

bool PaysGems(int level) {
    const GameSettings& settings = GameSettings::Instance();
    // Levels above i_levels share one entry: with i_levels 12, level 15 reads l_coins[12]. A
    // negative level would turn into a huge index here, so the tests for level > 0 and for the
    // size must come before the list is read.
    const auto index = static_cast<size_t>(std::min(settings.i_levels, level));
    return level > 0 && index < settings.l_coins.size() && settings.l_coins[index] > 0;
}

}  // namespace

void TileViewController::OnMoveBegins() {
    TickBombs();
    AudioSet::playSFX(RandomSound(_moveSFX));
}

void TileViewController::TickBombs() {
    for (int x = 0; x < size_x; ++x) {
        for (int y = 0; y < size_y; ++y) {
            const TileView* view = tileViews.Get(x, y);
            if (view && view->i_lvl == Tile::LEVEL_BOMB) OnBombReduce(&view->Object());
        }
    }
}

void TileViewController::OnMergeBegins(TileView& standing, int toLevel, TileView* merged) {
    const GameController* session = Session();
    if (!merged || !session) return;
    const bool isSurvival = session->m_mode == GameMode::Survival;
    if (isSurvival && toLevel >= DebugSettings::Instance().i_surv_building2stone_lvl)
        AudioSet::playSFX("mp_overlevel6");
    obstacles.BreakIce(standing, true);
    // The model is read at the position of the merged view, so x and y of that view must already
    // be those of its cell.
    const Tile& tile = session->gc_tileMap.self_tileMap.GetTile(merged->x, merged->y);
    if (tile.Freeze()) obstacles.AttachIce(*merged, tile.tileProperty->count, false);
}

void TileViewController::OnMergeUndone(TileView& standing) {
    const Tile& tile = Session()->gc_tileMap.self_tileMap.GetTile(standing.x, standing.y);
    if (tile.Freeze()) obstacles.AttachIce(standing, tile.tileProperty->count, true);
}

void TileViewController::OnRemovedBySkill(TileView& view) {
    Tarvik::Utils::Callback(OnTileRemovedForSkill, &view.Object());
}

void TileViewController::OnMoveSettled(MoveSlot& slot, bool stoneReduced) {
    if (slot.newViews_merged.empty()) return;
    bool paysGems = false, hasDiamond = false;
    // By index, because a listener may clear the list: a merge can end the game.
    for (size_t i = 0; i < slot.newViews_merged.size(); ++i) {
        TileView& view = *slot.newViews_merged[i];
        // Both flags are taken from the view before OnMerge, so they are kept even if a listener
        // then clears the list. One paying merge or one diamond is enough for the whole move.
        paysGems = paysGems || PaysGems(view.i_lvl);
        hasDiamond = hasDiamond || view.i_lvl == Tile::LEVEL_DIAMOND;
        OnMerge(&view.Object(), view.i_lvl, stoneReduced);
    }
    OnAnyMerge(paysGems);
    if (slot.b_new) AudioSet::playSFX("new");
    // One sound for the move, however many pairs have merged; a diamond among them replaces the
    // random one.
    AudioSet::playSFX(hasDiamond ? "mp_diamond" : RandomSound(_mergeSFX));
}
