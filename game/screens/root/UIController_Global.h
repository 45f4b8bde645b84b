#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"
#include "engine/scene/SceneObject.h"
#include "game/ui/UIView.h"

#include <functional>
#include <string>

class Camera;
class GenericMenuViewController;
enum class LoadMode;

// The root of the user interface in the scene "start"; it survives theme changes. It holds the screens shared by all
// themes and starts the game when the first theme has been loaded:
//
//   frame F     the theme is loaded
//   frame F+3   second stage of start-up: the clock requests the network time
//   frame F+4   GameController::Begin: the saved game, or the title
//   frame F+5   music
//
// Its screens are managed by the UIController of the current theme.
class UIController_Global : public Component {
public:
    static inline Ref<UIController_Global> Instance;
    // The first theme is ready: the second stage of start-up begins.
    static inline Event<> OnFirstTheme{"UIController_Global.OnFirstTheme"};
    // Screens were opened behind the loading screen, without their animation.
    static inline Event<> OnOpenedWhileCovered{"UIController_Global.OnOpenedWhileCovered"};
    // The scene of matches was opened.
    static inline Event<> OnOpenMultiplayer{"UIController_Global.OnOpenMultiplayer"};

    Ref<Camera> cam;                                // renders the root while no theme's camera does
    Ref<SceneObject> bannerAnchors;                 // parent of the objects that a banner moves
    Ref<GenericMenuViewController> viewController;  // registers the shared screens
    Ref<SceneObject> go_startBG;                    // covers everything until the first screen is shown
    bool b_pendingStart = false;
    bool OpenSurivalMode = false;  // the multiplayer mode was opened from the title
    // The last press of Escape followed another one at once, perhaps on a screen of a scene that is gone.
    bool b_isEscapeRepeated = false;

    // Each runs the UIController command of the same name one frame later, because the theme's scenes may have to
    // change first.
    void Title_Start();
    void Tutorial_Start();
    void Title_StartMP();
    void SwitchMP();  // called when the scene of matches is loaded

    // Runs `next` if matches are possible; otherwise tells the player that they aren't. If the last test has failed, it
    // is repeated first, because the server may have started since.
    void WithConnection(std::function<void()> next);

    // The lesson comes before the player's first board. Returns false if the player knows how to play; otherwise the
    // lesson begins, and `next` leaves its board for the player's own one. After "Home" there is no `next`.
    bool StartTutorialIfNeeded(std::function<void()> next);
    void EndTutorial();
    std::function<void()> a_afterLesson;

    bool IsLoadingScreenShown() const { return go_startBG && go_startBG->IsActiveSelf(); }  // by the loading screen

    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void WatchEscape();
    Routine Game_Start();
    void RunNextFrame(std::function<void()> command);
    Routine Connect(std::function<void()> next);
    void OpenMatches();
    void _OnMatchSceneLoaded(bool isThere);
    void _OnUpdatedView(UIView view);
    void _OnFinishedTweening();
    void LeaveMatches();  // returns to the scene and the music of single games
    Routine ChangeThemeBGM();
    void _OnSceneLoaded(std::string name, LoadMode mode);
    void _OnThemeChange();
    void _OnCompletedAchievement(std::string id);
    void _OnBeginShow(UIView view);
    void _OnFinishShow(UIView view);
    void HideLoadingScreen();

    double d_lastEscape = 0;  // in unscaled game time
};
