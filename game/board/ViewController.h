#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"
#include "engine/scene/Shown.h"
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

// Sets the boards up for every game: builds the own one when the session begins a game, puts it in its place and
// lets it appear, once a game: at once where the last one is still in sight, else when the game's screen opens. In a
// match it gives each other player one of the small boards, from his seat, and shows what concerns two boards
// (ViewControllerMatch.cpp).
class ViewController : public Component {
public:
    static inline Shown<ViewController> Instance;

    Ref<TileViewController> tileView_self;
    std::vector<Ref<TileViewController_Ghost>> l_tileView_ghost;  // of the first seat after the own, and so on
    std::map<std::string, Ref<TileViewController_Ghost>> d_tileView_ghost;  // by player; only in a match
    // Where board and shadow are, and where they belong in single play and in a match.
    Ref<SceneObject> trans_tileView_current, trans_tileView_normal, trans_tileView_mp;
    Ref<SceneObject> trans_shadow_current, trans_shadow_normal, trans_shadow_mp;
    Colour color_shadow_sp;
    bool b_pendingStartAnimation = false;  // a game has begun, and nobody has seen its board yet

    void RestartView();  // in place and shown
    void ResetAll();     // out of sight
    void Leave();        // fades, with all that lies around it

    // --- matches
    void ClearGhostEntries();  // nobody has a small board
    void AddGhostEntry(const std::string& _ID);
    TileBoard* BoardOf(const std::string& uID) const;  // own or small; none that is seen
    float ScaleOf(const TileBoard& board) const;       // the own one is 1
    // Two towns have changed places: they fly. Without the other player it is the next one.
    void Swap(const std::string& _uID, const std::string& other = {});
    void LastSwap() { Swap(_last_swap_uID, _last_swap_other); }
    void d_swap();

    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    // Of a game that goes on nobody shall see a beginning.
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
    void ShowOwnPieces();
    static void Place(SceneObject* object, const SceneObject* where);

    std::string _last_swap_uID, _last_swap_other;
    Tracked m_swap;  // the id of one that waits
};
