#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/screens/Celebration.h"
#include "game/screens/stages/KeshStagePanelUI.h"
#include "game/screens/stages/StageOpening.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"
#include "game/ui/UIView.h"

#include <optional>

// Controls a stage from its card to its gifts:
//
//   EnterStage     shows the card with the goals          "Play" ->
//   StartStage     shows the board, after a theme change if needed; title and goals move to the top
//   Succeed        the last goal was reached; shortly after, the result with two gifts
//   Fail           no time or no possible move left: try again or leave
//
// Title and goals stay visible above the board while the view itself is closed. Sources: KeshStageGameComponent.cpp
// (card and start), ...End.cpp (result).
class KeshStageGameComponent : public GenericMenuViewComponent {
public:
    static inline Ref<KeshStageGameComponent> Instance;

    Ref<KeshStagePanelUI> stagePanelUI;
    float delaySucceedValue = 1.25f;  // seconds from the last goal to the result
    int globalLevelId = 1;            // the stage of the last card
    bool isSucceed = false;           // the result is shown
    bool isEnterStage = false;        // title and goals are in place above the board
    bool ShowInfoPanel = false;       // the card is shown

    // --- the card (of the loaded stage)
    void EnterStage(int levelid, bool followsVictory = false);  // followsVictory: only reported
    void UpdateBannerViewIfNeeded() {}         // banners move the title's parent, so nothing is left to do
    void EnterLevelModeDirectly(int levelid);  // loads the stage and starts it without a card
    void StartStage();
    void ReplayGotoStateAni();  // moves title and goals above the board
    void KeepAimsAboveBoard();  // for a stage that begins again: they are already there
    void CloseStage();          // returns to the previous screen

    // --- during the game
    void HideTargetUI();   // removes the goals, and the card if it is shown
    void TitleDeActive();  // hides the title while another screen covers the board
    void TitleActive();
    void Restart();
    void Succeed();

    // --- animated finger for a player who hesitates
    void OperateOnceAny();
    const char* GetEnterStageSourceType() const { return b_followsVictory ? "2" : "1"; }

    void addListeners() override;
    void OnBeginShow() override;
    void OnBeginHide() override;
    void OnBeginHideStartTweens() override;
    void OnFinishHide() override;
    void OnBack() override;
    void OnEnter() override { m_keys.PressMain(); }
    bool WaitsForChoice() const override { return false; }
    void OnCreate() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

private:
    void OnAddedView(UIView view);
    void ActiveStagePanel(bool isInStage);  // hides the goals in other games
    void SetCovered(bool isCovered);        // hides the goals while another screen covers the game
    bool HasWon() { return isSucceed; }
    std::optional<StageAims::Areas> AimsAreas();
    void LoadAgain();
    void GrowIntoBoard();
    static bool HasBanner();
    void LowerBoard() const;
    void UpdateFinger();
    bool IsPointing() const;
    void ShowCard(bool isResult);
    void ShowTitle();
    void PlaceAims(SceneObject* place);
    void FitPlayPlace();
    void FitAims();  // to the shape of the window
    bool AreAimsOnCard() const { return m_currentPlace != playPlace; }
    Vec3 AimsPosition() const;

    void DelaySucceed();
    void RememberBuilding(SceneObject* tile, int level, bool isNew);
    void OfferGifts();
    void FillResultKeys();
    void SkipSucceed();  // a tap ends its animation
    void Fail();
    void OfferRestart();
    void ChangeSpecialGiftColor();
    void TakeNormalGift();
    void TakeSpecialGift();
    void PopGift(bool isReward, bool isNormalGift, bool leadsBack = false);
    void LeaveSucceddPanel();  // fades out behind the gift box

    bool b_followsVictory = false;  // the card was opened by "next stage"
    bool b_isGiftDue = false;
    bool b_isOfferDue = false;  // the presents are still falling
    int i_builtLevel = 0;       // the highest building of the last swipe
    float f_builtAt = 0;
    Ref<SceneObject> card, result, veil;  // the two contents of the view, and its dark background
    Ref<SceneObject> container;           // parent of title and goals
    Ref<SceneObject> cardPlace, playPlace, resultPlace,
        m_currentPlace;  // its possible positions; m_currentPlace: the current one
    Ref<Label> lbl_title, lbl_card, lbl_ribbon;
    Ref<Celebration> celebration, finale;    // parts of the result; finale: only after the last stage of all
    Ref<StagePreview> preview;               // part of the card
    Ref<StageOpening> opening;               // from there to the board
    std::vector<Ref<SpriteWidget>> l_stars;  // beside its title; golden if the stage has been won before
    Ref<SpriteWidget> badge;                 // flag of the country
    Ref<UITweenerAnimation> selfTweener;     // "openAnim", "gotoStage", "succeed"
    Ref<SceneObject> giftParent;             // the golden gift; grey if no video is available
    Ref<GenericMenuViewBtn> btn_startStage, btn_closeStage, btn_Back, btn_NormalReward, btn_SpecialReward;
};
