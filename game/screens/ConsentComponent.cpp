#include "game/screens/ConsentComponent.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/widgets/Pictures.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/QorvinGDPRUtils.h"
#include "game/screens/StartComponent.h"
#include "game/screens/root/UIController.h"

REGISTER_COMPONENT(ConsentComponent);

namespace {

constexpr double FLIGHT_SECONDS = 0.6;
constexpr double IDLE_SECONDS = 1;             // the title screen must be idle for this long before the letter appears
constexpr double IGNORED_INPUT_SECONDS = 0.7;  // accidental presses are ignored for this long after the letter appears

}  // namespace

void ConsentComponent::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(btn_yes);
    FIELD(btn_no);
    FIELD(spr_gull);
}

void ConsentComponent::OnCreate() {
    GenericMenuViewComponent::OnCreate();
    btn_yes->SetCallback([this] { Answer(true); });
    btn_no->SetCallback([this] { Answer(false); });
}

void ConsentComponent::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    d_shownAt = Clock::RealTime();
    m_keys.Refill({btn_yes, btn_no}, KeyboardMatrix::Vertical());
}

void ConsentComponent::Answer(bool isAgreed) {
    if (Clock::RealTime() - d_shownAt < IGNORED_INPUT_SECONDS) return;
    QorvinGDPRUtils::setGDPRAgreedAdStayInformed(isAgreed);
    UIController::Instance->RemoveAllViews(UIView::Consent);
}

void ConsentComponent::OnFrame() {
    GenericMenuViewComponent::OnFrame();
    if (isShowing())
        MoveWings();
    else
        OpenWhenDue();
}

void ConsentComponent::OpenWhenDue() {
    const QorvinGDPRUtils* consent = QorvinGDPRUtils::Instance;
    const StartComponent* title = StartComponent::Instance;
    const bool mayAsk = consent && PlayerData::Instance().b_showedTutorial && title && title->IsFree();
    if (!mayAsk || !consent->IsQuestionDue()) {
        d_idleSince = 0;
        return;
    }
    if (d_idleSince == 0) d_idleSince = Clock::RealTime();
    if (Clock::RealTime() - d_idleSince < IDLE_SECONDS) return;
    d_idleSince = 0;
    UIController::Instance->AddViewOnTop(UIView::Consent);
}

void ConsentComponent::MoveWings() {
    constexpr double WING_BEAT_SECONDS = 0.1;
    const double since = Clock::RealTime() - d_shownAt;
    const bool isUp = static_cast<int>(since / WING_BEAT_SECONDS) % 2 == 0;
    spr_gull->SetSpriteName(since >= FLIGHT_SECONDS ? "gull_standing" : isUp ? "gull_up" : "gull_down");
}
