#include "game/screens/matches/LoggingInComponent.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"

REGISTER_COMPONENT(LoggingInComponent);

void LoggingInComponent::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(go_text);
}

void LoggingInComponent::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    f_time = 0;
    go_text->SetActive(false);
}

void LoggingInComponent::OnFrame() {
    constexpr float TEXT_DELAY = 3;
    GenericMenuViewComponent::OnFrame();
    if (!isShowing()) return;
    // Until the player has answered the question whether to connect again, nobody is being looked for.
    if (menuViewController && !menuViewController->IsOnTop(menuViewComponentType)) {
        f_time = 0;
        return go_text->SetActive(false);
    }
    if (f_time > TEXT_DELAY) return;
    f_time += Clock::UnscaledFrameTime();
    if (f_time > TEXT_DELAY) go_text->SetActive(true);
}
