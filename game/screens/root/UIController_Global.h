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
struct Progress;

// The root of the interface, in the scene "start"; it outlives every theme. It holds the screens
// that all themes share, and begins the game once the first theme is there:
//
//   frame F     the theme is in
//   frame F+3   second stage of start-up: the clock asks for the time
//   frame F+4   GameController::Begin: the board that was left, or the title
//   frame F+5   music
//
// Its screens are shown by the UIController of the theme in force, which takes them over.
class UIController_Global : public Component {
public:
    static inline Ref<UIController_Global> Instance;
    // The first theme stands: the second stage of start-up begins.
    static inline Event<> OnFirstTheme{"UIController_Global.OnFirstTheme"};
    static inline Event<> OnOpenMultiplayer{"UIController_Global.OnOpenMultiplayer"};  // its scene is shown

    Ref<Camera> cam;                                // sees the root while no theme's camera does
    Ref<SceneObject> bannerAnchors;                 // what a banner moves finds its places below it
    Ref<GenericMenuViewController> viewController;  // registers the shared screens
    Ref<SceneObject> go_startBG;                    // covers all until the first screen shows
    bool b_pendingStart = false;
    bool OpenSurivalMode = false;  // multiplayer was entered from the title

    // Each runs the command of UIController that has its name, one frame later: the theme's scenes
    // may have to change first.
    void Title_Start();
    void Tutorial_Start();
    void Title_StartMP();
    void SwitchMP();  // the scene of matches is there

    // The lesson comes before the player's first board. Returns false if the player knows how to play; otherwise the
    // lesson begins, and `next` leaves its board for the player's own one. After "Home" there is no `next`.
    bool TeachFirst(std::function<void()> next);
    void EndLesson();
    std::function<void()> a_afterLesson;

    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    Routine Game_Start();
    void RunNextFrame(std::function<void()> command);
    void _OnMatchSceneLoaded(bool isThere);
    void _OnUpdatedView(UIView view);
    void _OnFinishedTweening();
    Routine ChangeThemeBGM();
    void _OnSceneLoaded(std::string name, LoadMode mode);
    void _OnThemeChange();
    void _OnCompletedAchievement(std::string id);
    void _OnInitFromProgress(const Progress& progress);
    void _OnFinishShow(UIView view);
    void Uncover();
};
