// Closing the world map. The camera returns to the whole globe, and the previous view is shown again.

#include "game/model/services/VantorController.h"
#include "game/screens/StartComponent.h"
#include "game/screens/TopComponent.h"
#include "game/screens/root/UIController.h"
#include "game/screens/world/globe/GeoCamController.h"
#include "game/screens/world/globe/GlobePicture.h"
#include "game/screens/world/map/TotalYieldPanel.h"
#include "game/screens/world/map/WorldMapPanel.h"

namespace {

// During the flight back, another screen may have opened on top, such as the reward for a video.
void CloseMap() {
    UIController& screens = *UIController::Instance;
    if (screens.viewController->ContainsView("Kesh_WorldMapPanel")) screens.RemoveAllViews(UIView::Kesh_WorldMapPanel);
}

bool IsTitleSeen() {
    const auto seen = UIController::Instance->viewController->getExistingShowViews();
    return std::ranges::find(seen, "Start") != seen.end();
}

}  // namespace

// If the dialog within the map is open, only that is closed.
void WorldMapPanel::OnBack() {
    if (yieldOpening) return totalYield->Close();
    if (!geoTweening) Back();
}

void WorldMapPanel::Back() {
    GeoCamController* camera = GeoCamController::Instance;
    UIController& screens = *UIController::Instance;
    if (!camera) return screens.RemoveViewOnTop();
    VantorController::ReportOnlineTime(true);
    backAction();

    const std::string below = screens.lastView();
    const bool isTitleBelow = below == "Start";
    if (isTitleBelow) {
        anim->SetDurationBaches("positionEarth", 1);
        anim->Play("positionEarth", true, [this] { LeaveToTitle(); });
    }
    const auto begin = [this, isTitleBelow] {
        if (!isTitleBelow) FadeEarth(1);
        ActivateElements(false);
    };
    const auto end = [this] {
        CloseMap();
        if (!IsTitleSeen() || !StartComponent::Instance) return;
        if (TopComponent::Instance) TopComponent::Instance->PlayFadeInOnEarth([this] { ResetAnchor(); });
        StartComponent::Instance->TweenEarthReverse();
    };
    GeoCamController::RatioCall follow;
    if (isTitleBelow) follow = [this](float ratio) { UpdateAnchorParams(ratio); };
    const bool isQuick = isTitleBelow || below == "Kesh_StageMap" || below == "Game";
    camera->ResetView(begin, end, isQuick, follow);
}

void WorldMapPanel::LeaveToTitle() {
    CloseMap();
    StartComponent* title = StartComponent::Instance;
    if (!IsTitleSeen() || !title) return;
    title->ResetTween();
    title->anim->Play("TitleStartOpen", true, [this] {
        anim->SetDurationBaches("positionEarth", 0);
        anim->Play("positionEarth", false, true);
    });
}

void WorldMapPanel::BackWithOutAnim(std::function<void()> afterReset) {
    VantorController::ReportOnlineTime(true);
    backAction();
    anim->SetDurationBaches("positionEarth", 0);
    anim->Play("positionEarth", true, [this] {
        UIController::Instance->RemoveViewOnTop();
        if (StartComponent* title = StartComponent::Instance) {
            title->ResetTween();
            title->anim->Play("TitleStartOpen");
        }
        anim->SetDurationBaches("positionEarth", 0);
        anim->Play("positionEarth", false, true);
    });
    const auto end = [this, afterReset = std::move(afterReset)] {
        UIController::Instance->RemoveViewOnTop();
        if (StartComponent::Instance) {
            ResetAnchor();
            StartComponent::Instance->TweenEarthReverse();
        }
        if (afterReset) afterReset();
    };
    const auto begin = [this] {
        FadeEarth(0);
        ActivateElements(false);
    };
    if (!GeoCamController::Instance) return end();
    GeoCamController::Instance->ResetViewWithOutDuration(begin, end,
                                                         [this](float ratio) { UpdateAnchorParams(ratio); });
}

// White covers everything until the previous view is visible, because the globe would show through it.
void WorldMapPanel::FadeEarth(float seconds) {
    anim->SetDurationBaches("fadeEarth", seconds);
    anim->Play("fadeEarth", true, [this] { ShowEarth(false); });
}

void WorldMapPanel::OnFinishHide() {
    GenericMenuViewComponent::OnFinishHide();
    anim->Finish("fadeEarth", false);
    ShowEarth(true);
}

void WorldMapPanel::ShowEarth(bool on) const {
    if (bg_RendererTexture) bg_RendererTexture->Object().SetActive(on);
}

// --- picture of the globe

void WorldMapPanel::ChooseAnchors() {
    if (!panel_worldMap) return;
    panel_worldMap->UpdateAnchors();
    if (bg_RendererTexture) bg_RendererTexture->UpdateAnchors();
    const GlobePicture::Offsets title = GlobePicture::TitleOffsets(panel_worldMap->Object());
    nowBottom = title.i_bottom;
    nowTop = title.i_top;
    nowSide = title.i_side;
    FillScreen();
}

// From here on the title shows its own globe in the same place, so this one is reset.
void WorldMapPanel::ResetAnchor() {
    if (!bg_RendererTexture || !panel_worldMap) return;
    ShowEarth(false);
    FillScreen();
}

void WorldMapPanel::FillScreen() {
    if (bg_RendererTexture) GlobePicture::PlaceOverAll(*bg_RendererTexture, panel_worldMap->Object());
}

void WorldMapPanel::UpdateAnchorParams(float ratio) {
    if (!bg_RendererTexture || !panel_worldMap) return;
    const auto part = [ratio](int offset) { return std::floor(static_cast<float>(offset) * ratio); };
    const float beyond = GlobePicture::Overhang(panel_worldMap->Object()) * (1 - ratio);
    bg_RendererTexture->AnchorTo(panel_worldMap->Object(), part(nowSide) - 300, part(nowSide) + 300,
                                 part(nowBottom) - beyond, part(nowTop) + beyond);
}
