#pragma once

#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"
#include "game/ui/UIView.h"

#include <string>

class Label;
class SpriteWidget;
class TweenHeight;
class TweenTransform;
class TweenWidth;
class Widget;

// The title screen: the game modes, or, after "Play" with a saved game, the choice to continue it.
//
// Both panels always exist; the timeline "SP" switches between them, and a new switch cancels the previous one.
//
// Sources: StartComponent.cpp (panels and badges), ...Buttons (their actions), ...Earth (the way to the world map and
// back).
class StartComponent : public GenericMenuViewComponent {
public:
    static inline Ref<StartComponent> Instance;
    static inline Event<> OnPlayStages{"StartComponent.OnPlayStages"};  // asks for the map of stages
    static inline Event<> OnShowCont{"StartComponent.OnShowCont"};      // the choice to continue appears

    Ref<SceneObject> go_title, go_sp;  // the two panels
    Ref<GenericMenuViewBtn> btn_sp, btn_stage, btn_Earth, btn_mp;
    Ref<GenericMenuViewBtn> btn_sp_back, btn_sp_new, btn_sp_cont;
    Ref<GenericMenuViewBtn> btn_tutorial, btn_leaderboard, btn_share;  // below both panels
    Ref<SpriteWidget> blackBg;                                         // background of the world map's caption
    Ref<Label> title_worldMap;                                         // the caption; grey while the map is locked
    Ref<SceneObject> go_stage_new, go_Earth_new, go_Earth_lock;        // badges
    Ref<SceneObject> go_collectNotify, go_upgradeNotify;
    Ref<UITweener> tweener_upgradeNotify;
    Ref<Label> lbl_ver;
    Ref<TweenWidth> twn_width;  // these three animate the globe from its place on the title to that on the maps
    Ref<TweenHeight> twn_height;
    Ref<TweenTransform> twn_Trans;
    Ref<Widget> width_ref;       // maximum size of the globe
    Ref<Widget> buttons_ref;     // upper edge of the buttons in front of the globe or below it
    bool b_showingCont = false;  // go_sp is shown, or about to be

    // Whether something may open over the title by itself: no screen is there or about to be, and the player isn't
    // asked whether to continue.
    bool IsFree() const;
    void ShowCont(bool _b);
    void TitleStart();  // starts a game, or offers to continue
    void ContinueGame();
    void NewGame();
    void SetNewStage();  // removes the badge of new stages

    // --- the way to the world map and back
    void EnterEarthModule();
    // Hides title, buttons and footer. The action starts at once, the camera waits for the animation. If the animation
    // isn't wanted, only the action runs.
    void TweenEarth(const std::function<void()>& callBack, bool needTweenFirst);
    void TweenEarthReverse();
    void ResetTween();  // restores everything without animation
    static void SetPlanetActive(bool on);
    struct WidthStruct {
        int from = 0, to = 0;                   // size of the globe
        Ref<SceneObject> trans_from, trans_to;  // its positions
    };
    WidthStruct fromStart, fromWorldMap;
    void ConfigTweenFromStart() { ConfigTweeners(fromStart); }
    void ConfigTweenFromWorldMap() { ConfigTweeners(fromWorldMap); }

    void addListeners() override;
    void removeListeners() override;
    void OnBeginShow() override;
    void OnBeginHide() override;
    void OnFinishShow() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnBack() override;
    void HandleKeys(bool back, bool enter) override;
    void OnPause(bool paused) override;
    void OnQuit() override { ReportModeDuration(); }
    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    void OfferContinue() { ShowCont(true); }
    void LeaveForEarth(std::function<void()> fly, bool needTweenFirst) { TweenEarth(fly, needTweenFirst); }
    void BindButtons();
    void FillKeyboardMenu();
    void UpdateBadges();
    void Play();
    void PlayStages();
    bool IsAnimating() const;
    void sp_cont();
    void sp_new();
    void ReplaceGame(int score);  // score of the abandoned game
    void ReportVantorOnFinishShow();
    void ReportModeDuration();
    void ConfigTweeners(const WidthStruct& way);
    void UIController_OnFinishedHideView(UIView obj);

    std::array<Rect, 2> l_planetPlaces;  // small and large, at the last layout
    float duration = 0;                  // seconds on top, not reported yet
    bool hasPopupSignView = false;       // the daily sign-in was offered since the program started
};
