#include "game/screens/matches/MPComponent_WinBonus.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "game/model/economy/DailyRewardController.h"
#include "game/model/shell/TimeController.h"
#include "game/screens/matches/MPComponent_Main.h"
#include "game/screens/matches/UIController_MP.h"

REGISTER_COMPONENT(MPComponent_WinBonus);

void MPComponent_WinBonus::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(spr_ribbon);
    FIELD(go_on);
    FIELD(go_off);
    FIELD(lbl_timeleft);
}

std::string MPComponent_WinBonus::TimeText(double seconds) {
    const int minutes = static_cast<int>(std::max(0.0, seconds)) / 60;
    const int hours = minutes / 60 % 24;
    return hours != 0 ? fmt::format("{:02}h {:02}m", hours, minutes % 60) : fmt::format("{:02}m", minutes % 60);
}

float MPComponent_WinBonus::WantedAlpha() {
    const UIController_MP* menus = UIController_MP::Instance;
    return menus && menus->comp_main && menus->comp_main->IsQuickMatch() ? 1.0f : 0.0f;
}

void MPComponent_WinBonus::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    spr_ribbon->SetAlpha(WantedAlpha());
}

void MPComponent_WinBonus::OnFrame() {
    constexpr float FADE_SECONDS = 0.15f;
    GenericMenuViewComponent::OnFrame();
    const DailyRewardController* daily = DailyRewardController::Instance;
    if (!isShowing() || !daily) return;
    const float step = Clock::UnscaledFrameTime() / FADE_SECONDS, alpha = spr_ribbon->Alpha();
    spr_ribbon->SetAlpha(std::clamp(WantedAlpha(), alpha - step, alpha + step));
    const auto show = [](const Ref<SceneObject>& object, bool on) {
        if (object && object->IsActiveSelf() != on) object->SetActive(on);
    };
    show(go_on, daily->b_cachedFirstWin);
    show(go_off, !daily->b_cachedFirstWin);
    if (daily->b_cachedFirstWin || !lbl_timeleft) return;
    const double left = daily->FirstWinTime() - TimeController::d_currentTime();
    const int minutes = static_cast<int>(left / 60);
    if (minutes == i_shownMinutes) return;
    i_shownMinutes = minutes;
    lbl_timeleft->SetText(TimeText(left));
}
