#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/screens/stages/KeshStagePanelUI.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"
#include "game/ui/UIView.h"

#include <optional>

// Leads through a stage, from its card to its gifts:
//
//   EnterStage     the card: what it asks for             "Play" ->
//   StartStage     the board, if need be in another country; title and aims fly up to their places
//   Succeed        the last aim is reached; a moment later the result with two gifts
//   Fail           time is up or no move is left: again, or back
//
// Title and aims stay above the board while the view itself is closed.
// Sources: KeshStageGameComponent.cpp (card and start), ...End.cpp (how it ends).
class KeshStageGameComponent : public GenericMenuViewComponent {
public:
    static inline Ref<KeshStageGameComponent> Instance;

    Ref<KeshStagePanelUI> stagePanelUI;
    float delaySucceedValue = 1.25f;  // seconds from the last aim to the result
    int globalLevelId = 1;            // the stage of the last card
    bool isSucceed = false;           // the result is up
    bool isEnterStage = false;        // title and aims are in their places above the board
    bool ShowInfoPanel = false;       // the card is up
    bool enterStageFromLastStage = false;

    // --- the card (of a stage that is loaded)
    void EnterStage(int levelid);
    void UpdateBannerViewIfNeeded() {}         // its title hangs on what a banner moves
    void EnterLevelModeDirectly(int levelid);  // and starts it
    void StartStage();
    void ReplayGotoStateAni();  // to the places above the board
    void CloseStage();          // back to where the player came from

    // --- while it is played
    void HideTargetUI();   // the aims go for good, and with their card if it is up
    void TitleDeActive();  // while another screen covers the board
    void TitleActive();
    void Restart();
    void Succeed();

    // --- the finger of a resting player
    void OperateOnceAny();
    void CloseStageFinger();
    const char* GetEnterStageSourceType() const { return enterStageFromLastStage ? "2" : "1"; }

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
    void ActiveStagePanel(bool isInStage);  // no aims over other games
    void MakeRoom(bool isCovered);          // for what lies over the game
    bool HasWon() { return isSucceed; }
    std::optional<Vec3> AimsBottom();
    void LoadAgain();
    void UpdateFinger();
    void ShowCard(bool isResult);
    void ShowTitle();
    void PlaceAims(SceneObject* place);
    bool AreAimsOnCard() const { return m_place != playPlace; }
    Vec3 AimsPosition() const;

    void DelaySucceed();
    void Fail();
    void OfferRestart();
    void ChangeSpecialGiftColor();
    void TakeNormalGift();
    void TakeSpecialGift();
    void PopGift(bool isReward, bool isNormalGift, bool leadsBack = false);
    void LeaveSucceddPanel();  // fades below the box

    bool b_isGiftDue = false;
    Ref<SceneObject> card, result, veil;                          // the two faces of the view, and what is behind
    Ref<SceneObject> container;                                   // title and aims
    Ref<SceneObject> cardPlace, playPlace, resultPlace, m_place;  // where they are
    Ref<Label> lbl_title, lbl_card, lbl_ribbon;
    Ref<SpriteWidget> badge;              // of the country
    Ref<UITweenerAnimation> selfTweener;  // "openAnim", "gotoStage", "uiClose", "succeed"
    Ref<SceneObject> giftParent;          // the golden gift: grey without a video
    Ref<GenericMenuViewBtn> btn_startStage, btn_closeStage, btn_Back, btn_NormalReward, btn_SpecialReward;
};
