#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"
#include "engine/scene/Shown.h"
#include "game/core/rules/SessionTypes.h"
#include "game/ui/framework/UIView.h"

#include <map>
#include <string>

class TileViewController;
class TileViewController_Ghost;
struct Progress;

// Sets the board up for every game: builds it when the session begins one, puts it in its place and lets
// it appear, once a game, when the game's screen opens.
class ViewController : public Component {
public:
    static inline Shown<ViewController> Instance;

    Ref<TileViewController> tileView_self;
    std::map<std::string, Ref<TileViewController_Ghost>> d_tileView_ghost;  // by player; only in a match
    // Where board and shadow are, and where they belong in single play.
    Ref<SceneObject> trans_tileView_current, trans_tileView_normal;
    Ref<SceneObject> trans_shadow_current, trans_shadow_normal;
    Colour color_shadow_sp;
    bool b_pendingStartAnimation = false;

    void RestartView();  // in place and shown
    void ResetAll();     // out of sight

    void OnCreate() override;
    void OnEnable() override;
    void Bind(Binder& binder) override;

private:
    template <class Build>
    void BeginGame(Build build);
    void _GameStart_New();
    void _GameStart_Progress(const Progress& progress);
    void UpdateState(GameState from, GameState to);
    void _onBeginShowView(UIView view);
};
