#include "game/model/services/VantorController.h"
#include "game/screens/StartComponent.h"
#include "game/screens/root/UIController.h"
#include "game/screens/world/globe/GeoCamController.h"
#include "game/screens/world/globe/GlobePicture.h"
#include "game/screens/world/globe/IGlobePanel.h"
#include "game/ui/SimpleTweeners.h"
#include "game/ui/TweenTransform.h"

void StartComponent::EnterEarthModule() {
    UIController::Instance->ShowEarth(true, true, false);
    VantorController::ReportWorldEnterClick("1");
    if (go_Earth_new) go_Earth_new->SetActive(false);
    VantorController::SetCurtGameScene("4");
}

void StartComponent::TweenEarth(const std::function<void()>& callBack, bool needTweenFirst) {
    if (needTweenFirst || !callBack) {
        ConfigTweenFromStart();
        GeoCamController::startWaiting = true;
        anim->Play("gridAnim", true, [] { GeoCamController::startWaiting = false; });
    }
    if (callBack) callBack();
}

// The positions depend on the window's shape, which may change while the globe is animated.
void StartComponent::OnLateFrame() {
    if (!twn_width || !twn_height || !twn_Trans || !width_ref) return;
    if (!fromStart.trans_from) {
        fromStart.trans_from = twn_Trans->from;
        fromStart.trans_to = twn_Trans->to;
    }
    auto* title_ref = fromStart.trans_from ? fromStart.trans_from->Get<Widget>() : nullptr;
    SceneObject* area = width_ref->Object().Parent();
    if (!title_ref || !area || !buttons_ref) return;
    GlobePicture::PlaceOnTitle(*title_ref, *area);
    GlobePicture::PlaceOverAll(*width_ref, *area);
    const std::array places{title_ref->AreaInParent(), width_ref->AreaInParent()};
    if (places == l_planetPlaces) return;
    l_planetPlaces = places;

    constexpr float LOWER_EDGE = 0.25f;  // of the globe in its square picture
    const float behind = static_cast<float>(GlobePicture::TitleOffsets(*area).i_behind) / places[0].height;
    buttons_ref->SetAnchors({}, {}, {&twn_Trans->Object(), LOWER_EDGE + behind}, {});

    fromStart.from = title_ref->Width();
    fromStart.to = width_ref->Width();
    fromWorldMap = {fromStart.to, fromStart.from, fromStart.trans_to, fromStart.trans_from};
    ConfigTweenFromStart();
    for (UITweener* tweener : std::initializer_list<UITweener*>{twn_width, twn_height, twn_Trans})
        tweener->Sample(tweener->tweenFactor(), false);
}

void StartComponent::ConfigTweeners(const WidthStruct& way) {
    if (!twn_width || !twn_height || !twn_Trans) return;
    twn_width->from = twn_height->from = static_cast<float>(way.from);
    twn_width->to = twn_height->to = static_cast<float>(way.to);
    twn_Trans->from = way.trans_from;
    twn_Trans->to = way.trans_to;
}

void StartComponent::SetPlanetActive(bool on) {
    if (IGlobePanel::Instance) IGlobePanel::Instance->ActiveSimulator(on);
}

// Called after the return from the world map.
void StartComponent::TweenEarthReverse() {
    ResetTween();
    anim->Play("TitleStartOpen");
}

void StartComponent::ResetTween() {
    GeoCamController::startWaiting = false;
    anim->Stop("gridAnim");
    anim->Finish("gridAnim", false);
    SetPlanetActive(true);
    UpdateBadges();  // the map may have been opened for the first time
}
