#include "game/world/globe/GeoCamController.h"

#include "engine/motion/Timeline.h"
#include "game/world/globe/IGlobePanel.h"
#include "game/world/model/ByCountry.h"

REGISTER_COMPONENT(GeoCamController);

namespace {

constexpr int POINTS = static_cast<int>(COUNTRIES.size());

std::string PointAt(int index) { return std::string(COUNTRIES[static_cast<size_t>((index + POINTS) % POINTS)]); }

void Run(const GeoCamController::Call& call) {
    if (call) call();
}

}  // namespace

void GeoCamController::OnDestroy() {
    if (Instance == this) Instance = nullptr;
}

void GeoCamController::FocusTargetGeoPoint(const std::string& pointName, Call callBack, bool /*direct*/) {
    const auto found = std::ranges::find(COUNTRIES, pointName);
    if (found != COUNTRIES.end()) Fly(static_cast<int>(found - COUNTRIES.begin()), {}, std::move(callBack));
}

void GeoCamController::focusNextGeoPoint(Call beforeCall, Call callBack, bool reversedOrder, bool /*direct*/) {
    Fly((_pointIndex + (reversedOrder ? POINTS - 1 : 1)) % POINTS, std::move(beforeCall), std::move(callBack));
}

void GeoCamController::Fly(int index, Call beforeCall, Call callBack) {
    beforeEnterFade();
    _pointIndex = index;
    if (IGlobePanel* panel = IGlobePanel::Instance) {
        panel->ActiveSimulator(true);
        panel->ChangeCountryID(PointAt(index), PointAt(index + 1), PointAt(index - 1));
        panel->PickBuildings(PointAt(index));
    }
    if (std::exchange(b_isDistantView, false)) OnGeoCamSwitchDistantView(false);
    if (std::exchange(_canTween, false)) StartRoutine(ZoomIn(std::move(beforeCall), std::move(callBack)), "ZoomIn");
}

Routine GeoCamController::ZoomIn(Call beforeCall, Call callBack) {
    constexpr double SECONDS = 0.6;
    while (startWaiting) co_await NextFrame{};
    if (IGlobePanel::Instance) IGlobePanel::Instance->OpenWorldMap();
    Run(beforeCall);
    beforeFoucus();
    co_await Seconds{SECONDS};
    _canTween = true;
    Run(callBack);
    jumpOutFade();
    if (IGlobePanel::Instance) IGlobePanel::Instance->ActiveSimulator(false);
    afterFoucusOver();
}

void GeoCamController::ResetView(Call beforeCall, Call callBack, bool isSingleOrStage, RatioCall updateCall) {
    Return(isSingleOrStage ? 1 : 2, std::move(beforeCall), std::move(callBack), std::move(updateCall));
}

void GeoCamController::ResetViewWithOutDuration(Call beforeCall, Call callBack, RatioCall updateCall) {
    Return(0, std::move(beforeCall), std::move(callBack), std::move(updateCall));
}

void GeoCamController::Return(double seconds, Call beforeCall, Call callBack, RatioCall updateCall) {
    beforeEnterFade();
    if (b_isDistantView) return jumpOutFade();
    b_isDistantView = true;
    _canTween = false;
    const auto follow = [updateCall = std::move(updateCall)](float ratio) {
        if (updateCall) updateCall(ratio);
    };
    Tween::Float(0, 1, seconds, follow)
        .SetTarget(this)
        .OnStart([beforeCall = std::move(beforeCall)] { Run(beforeCall); })
        .OnComplete([this, callBack = std::move(callBack)] {
            Run(callBack);
            jumpOutFade();
            _canTween = true;
        });
    OnGeoCamSwitchDistantView(true);
}
