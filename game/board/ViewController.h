#pragma once

#include "engine/base/Event.h"
#include "engine/base/Maths.h"
#include "engine/scene/Component.h"
#include "engine/scene/VisibleInstance.h"
#include "game/rules/SessionTypes.h"
#include "game/ui/UIView.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

class TileBoard;
class TileViewController;
class TileViewController_Ghost;
struct Progress;

// Sets up the boards for every game: builds the player's board when the session starts a game, positions it and shows
// it once, either immediately if the previous board is still visible, or when the game's screen opens. In a match it
// assigns a small board to each other player by seat, and shows effects between two boards (ViewControllerMatch.cpp).
class ViewController : public Component {
public:
    static inline VisibleInstance<ViewController> Instance;
    // The game on the boards has ended or another one begins: what flies above them must end, too.
    static inline Event<> OnLeave{"ViewController.OnLeave"};

    Ref<TileViewController> tileView_self;
    std::vector<Ref<TileViewController_Ghost>> l_tileView_ghost;            // by seat, starting after the local player
    std::map<std::string, Ref<TileViewController_Ghost>> d_tileView_ghost;  // by player; only in matches
    // Board and shadow, and their positions in single-player games and matches.
    Ref<SceneObject> trans_tileView_current, trans_tileView_normal, trans_tileView_mp;
    Ref<SceneObject> trans_shadow_current, trans_shadow_normal, trans_shadow_mp;
    Colour color_shadow_sp;
    bool b_pendingStartAnimation = false;  // a game has started, but its board hasn't been shown yet

    void RestartView();  // at its normal position, visible
    void ResetAll();     // hides everything
    void Leave();        // fades out with its surroundings

    // --- matches
    void ClearGhostEntries();  // releases all small boards
    void AddGhostEntry(const std::string& _ID);
    TileBoard* BoardOf(const std::string& uID) const;  // large or small; null if not visible
    float ScaleOf(const TileBoard& board) const;       // 1 for the player's own board
    // Two players have exchanged boards: animates both. By default the other one is the next player.
    void Swap(const std::string& _uID, const std::string& other = {});
    void LastSwap() { Swap(_last_swap_uID, _last_swap_other); }
    void d_swap();

    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    // A resumed game has no opening animation.
    void BeginGame(const std::function<void(TileViewController&)>& build, bool goesOn = false);
    void _GameStart_New();
    void _GameStart_Progress(const Progress& progress);
    void UpdateState(GameState from, GameState to);
    void _onBeginShowView(UIView view);

    void _GameStart_Rejoin();
    void _GameStart_RestartSurv();
    void _onFinishedShowView(UIView view);
    void _onFinish(std::string uID);
    void _onUseSkill(std::string uID, std::string skill, int level, std::vector<int> players);
    void _onReceiveSkill(std::string uID, std::string skill, int level, std::vector<int> players);
    static const std::string* ThemeOfMatch();
    void ShowMatch();
    void ShowOwnSkillObjects();
    static void Place(SceneObject* object, const SceneObject* where);

    std::string _last_swap_uID, _last_swap_other;
    Tracked m_swap;  // id of a pending exchange
};
