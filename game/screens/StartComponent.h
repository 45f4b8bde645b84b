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

// The title: the game's modes, or, after Play while a game waits, the choice to go on with it.
//
// Both panels are there all the time; the sequence "SP" leads from one to the other, and a new
// switch kills the old one.
//
// Sources: StartComponent.cpp (panels and badges), ...Buttons (what they do), ...Earth (to the world map and back).
class StartComponent : public GenericMenuViewComponent {
public:
    static inline Ref<StartComponent> Instance;
    static inline Event<> OnPlayStages{"StartComponent.OnPlayStages"};  // their map shall open

    Ref<SceneObject> go_title, go_sp;  // the two panels
    Ref<GenericMenuViewBtn> btn_sp, btn_stage, btn_Earth, btn_mp;
    Ref<GenericMenuViewBtn> btn_sp_back, btn_sp_new, btn_sp_cont;
    Ref<GenericMenuViewBtn> btn_tutorial, btn_leaderboard, btn_share;  // below either panel
    Ref<SpriteWidget> blackBg;                                         // the map's caption,
    Ref<Label> title_worldMap;                                         // grey while it is shut
    Ref<SceneObject> go_stage_new, go_Earth_new;                       // badges
    Ref<SceneObject> go_collectNotify, go_upgradeNotify;
    Ref<UITweener> tweener_upgradeNotify;
    Ref<Label> lbl_ver;
    Ref<TweenWidth> twn_width;  // these three let the planet grow until it lies as the maps do
    Ref<TweenHeight> twn_height;
    Ref<TweenTransform> twn_Trans;
    Ref<Widget> width_ref;       // as large as it grows
    bool b_showingCont = false;  // go_sp is in front, or about to be

    void ShowCont(bool _b);
    void TitleStart();  // plays, or offers to continue
    void ContinueGame();
    void NewGame();
    void SetNewStage();  // the stages have been seen

    // --- to the world map and back
    void EnterEarthModule();
    // Name, buttons and foot make room; the action doesn't wait for them, the camera does. Not wanted: the
    // action alone.
    void TweenEarth(const std::function<void()>& callBack, bool needTweenFirst);
    void TweenEarthReverse();
    void ResetTween();  // all is back at once
    static void TurnPlanet(bool on);
    struct WidthStruct {
        int from = 0, to = 0;                   // the planet's side
        Ref<SceneObject> trans_from, trans_to;  // its places
    };
    WidthStruct fromStart, fromWorldMap;
    void ConfigTweenFromStart() { LoadTweeners(fromStart); }
    void ConfigTweenFromWorldMap() { LoadTweeners(fromWorldMap); }

    void addListeners() override;
    void removeListeners() override;
    void OnBeginShow() override;
    void OnBeginHide() override;
    void OnFinishShow() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnBack() override;
    void TakeKeys(bool back, bool enter) override;
    void OnPause(bool paused) override;
    void OnQuit() override { ReportModeDuration(); }
    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    void OfferContinue() { ShowCont(true); }
    void LeaveForEarth(std::function<void()> fly, bool needTweenFirst) { TweenEarth(fly, needTweenFirst); }
    void BindButtons();
    void FillMenu();
    void ShowBadges();
    void Play();
    void PlayStages();
    bool IsSwitching() const;
    void sp_cont();
    void sp_new();
    void ReplaceGame(int score);  // of the game that is given up
    void ReportVantorOnFinishShow();
    void ReportModeDuration();
    void LoadTweeners(const WidthStruct& way);
    void UIController_OnFinishedHideView(UIView obj);

    std::array<Rect, 2> l_planetPlaces;  // on the title and grown, as last seen
    float duration = 0;                  // seconds in front, not yet reported
    bool hasPopupSignView = false;       // the daily sign-in was offered in this run
};
