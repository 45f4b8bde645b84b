#pragma once

#include "engine/scene/Routine.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/screens/stages/milestones/KeshUIAchiRewardItem.h"
#include "game/session/milestones/PrizeDraw.h"
#include "game/ui/Delivery.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

#include <functional>
#include <vector>

// The prizes of the milestones: a house with eight windows, a prize in each. A draw costs five lamps or a video.
//
//   Btn_DrawFree   draws a prize, pays and grants it in one write
//   PlayDraw       lights run from window to window (display only)
//   ShowPrize      the prize flies to its counter, and its shutters close
//
// Windows of won prizes stay closed until all eight are won, or until the player watches a video; then eight new prizes
// appear. The animations continue if the screen is closed. Buttons are disabled until the previous animation has ended.
//
// Sources: KeshNewAchiComponent.cpp (screen and buttons), ...Draw (prizes), ...Reports (analytics).
class KeshNewAchiComponent : public GenericMenuViewComponent {
public:
    static inline Ref<KeshNewAchiComponent> Instance;

    bool AllowPlay() const;
    void Refresh();
    void RefreshBtns();

    void addListeners() override;
    void OnBeginShow() override;
    void OnFinishShow() override;
    void OnBeginHide() override;
    void OnBack() override;
    void OnEnter() override { m_keys.PressMain(); }
    bool WaitsForChoice() const override { return false; }
    void OnCreate() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    // --- buttons
    void Btn_DrawFree();
    void Btn_DrawAD();
    void Btn_ADRefresh();
    void OpenRefreshDialog();
    void CloseRefreshDialog();
    void Btn_CloseRefreshDialog();
    void Btn_Close();
    void Leave();
    void AskForVideo(std::function<void()> reward);
    void UpdateDrawButtons(bool atOnce);
    void OpenForLastChance();
    void DeclineLastChance();
    void OnCount(int /*count*/) { Refresh(); }

    // --- prizes (KeshNewAchiComponentDraw.cpp)
    void Draw(const std::function<void()>& pay);
    Routine PlayDraw(PrizeDraw plan, Delivery goods);
    void ShowPrize(int window, const Delivery& goods);
    void NewAchiOnFinish(Vec3 uipos, const KeshGameAchi1Reward& _reward, std::function<void()> callback,
                         const Delivery& goods);
    static void RenewPrizes();
    void ShowNewPrizes();
    Routine RefreshAllItemAfterLastOne();
    Routine ForceRefreshAllItem();
    Routine RefreshAchiRewardItem();
    Routine RefreshAchiRewardItemWidthDuration();
    void ShutAll();

    // --- analytics (KeshNewAchiComponentReports.cpp)
    static const char* Source();
    static void ReportShow();
    static void ReportOpened();
    void ReportClosed() const;

    Ref<UITweenerAnimation> uiAnim;
    Ref<GenericMenuViewBtn> btn_drawFree, btn_drawAD, btn_openRefresh, btn_adRefresh, btn_closeRefresh, btn_close;
    Ref<SpriteWidget> sp_drawFreeBg, sp_adBg, sp_adRefresh;
    Ref<Label> lbl_adCount;
    Ref<Widget> wi_refreshDialog;
    std::vector<Ref<KeshUIAchiRewardItem>> uiItems;
    std::vector<Ref<SpriteWidget>> sps_stage;
    Ref<SpriteWidget> sp_card;
    Ref<UITweenerAnimation> ps_openboxVFX;

    std::vector<bool> l_closedWindows;  // closed windows as displayed; differs from the record while a prize is flying
    int thisTimeUsedADCount = 0, thisTimeUsedFreeCount = 0;
    int lastRandomIndex = -1;
    bool PlayingDraw = false, Refreshing = false, readyRefresh = false;
    bool b_isAskingForVideo = false;
    bool b_canDrawFree = false, b_canDrawForVideo = false;  // as displayed by the buttons
};
