#pragma once

#include "game/board/TileViewController.h"
#include "game/board/ViewController.h"
#include "game/model/player/GameSettings.h"
#include "game/model/shell/MainThreadCall.h"
#include "game/model/shell/ResourceController.h"
#include "game/rules/BoardText.h"
#include "game/session/GameController.h"
#include "tests/game/model/player/RecordFixture.h"

// A theme's scene with a running game.
class BoardFixture : public RecordFixture {
protected:
    void SetUp() override {
        RecordFixture::SetUp();
        ASSERT_TRUE(m_settings.ReadStoredValues());
        GameSettings::SetInstance(&m_settings);
        Open();
    }
    void TearDown() override {
        RecordFixture::TearDown();
        GameSettings::SetInstance(nullptr);
    }
    static void Open() {
        Scenes::Clear();
        SceneObject& player = SceneObject::Make("Player");
        player.Add<MainThreadCall>();
        player.Add<ResourceController>();
        Start().data.b_showedTutorial = true;
        Scenes::Load("game_US", LoadMode::Added);
        Frames(3);
        ASSERT_TRUE(GameController::Instance && ViewController::Instance);
        Game().Play(false);
        Frames(100);
    }

    static GameController& Game() { return *GameController::Instance; }
    static GC::GC_TileMap& Rules() { return Game().gc_tileMap; }
    static TileViewController& Board() { return *ViewController::Instance->tileView_self; }
    static void Seconds(double seconds) { Frames(static_cast<int>(std::ceil(seconds * 60 - 1e-6))); }

    static void Set(const std::string& rows) {
        std::string error;
        ASSERT_TRUE(BoardText::Read(rows, Rules().self_tileMap, Rules().d_self_tileInstances, error)) << error;
        Game().gc_stack.Init();
        Game().gc_save.UpdateProgress();
        GameController::OnGameStart_LoadFromProgress(Game().gc_save.progress);
        Board().RestartView();
        Seconds(2);
    }
    // Swipes immediately, even while tiles are moving.
    static void Swipe(MoveDirection direction) {
        Rules().f_timer = 0;
        Game().Move(direction);
    }

    // Checks that views and rules agree, which must hold at any time: each tile has exactly one view, with the same id
    // and level, and there are no other views.
    static void ExpectViewsMatchRules(const std::string& after) {
        size_t count = 0;
        for (const std::vector<Tile>& column : Rules().self_tileMap.ll_tiles) {
            for (const Tile& tile : column) {
                const TileView* view = Board().tileViews.Get(tile.x, tile.y);
                const std::string where = fmt::format("{} at {},{}\n{}", after, tile.x, tile.y, Board().LogIDs());
                ASSERT_EQ(view != nullptr, !tile.b_empty()) << where;
                if (!view) continue;
                ++count;
                ASSERT_TRUE(view->ID == tile.ID && view->i_lvl == tile.level && view->b_inUse) << where;
                ASSERT_EQ((Cell{view->x, view->y}), tile.Position()) << where;
                ASSERT_EQ(Board().d_tileViews.Find(tile.ID), view) << after;
            }
        }
        ASSERT_EQ(Board().d_tileViews.Count(), count) << after;
    }
    // Checks that all views are at rest on their own cells, visible and at full size.
    static void ExpectAllAtRest(const std::string& after) {
        ExpectViewsMatchRules(after);
        for (const TileViewsById::Entry& entry : Board().d_tileViews) {
            const TileView& view = *entry.m_view;
            const Vec3 way = view.Object().Position() - Board().trans_tile(view.x, view.y)->Position();
            ASSERT_LT(way.Length(), 1e-4f) << after << ": tile " << view.ID << "\n" << Board().LogIDs();
            ASSERT_TRUE(view.Object().IsActiveInHierarchy()) << after << ": tile " << view.ID;
            ASSERT_NEAR(view.Object().Find("parent")->LocalScale().x, 1, 1e-4f) << after << ": tile " << view.ID;
        }
        ASSERT_TRUE(Board().l_activeAnimations.empty()) << after;
        for (const Ref<TileView>& view : Board().pool_buildings.items) {
            ASSERT_EQ(view->Object().IsActiveSelf(), view->b_inUse) << after;
        }
    }

    GameSettings m_settings;
};
