#include "game/screens/world/globe/GeoCamController.h"

#include "engine/base/Callbacks.h"
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/draw/Camera.h"
#include "engine/scene/SceneObject.h"
#include "game/screens/world/globe/Earth.h"
#include "game/screens/world/globe/GeoPoint.h"
#include "game/screens/world/globe/GeoPointSystem.h"
#include "game/screens/world/globe/IGlobePanel.h"
#include "game/screens/world/globe/MapController.h"
#include "game/screens/world/globe/MapFrame.h"
#include "game/themes/DistortionEffect.h"

REGISTER_COMPONENT(GeoCamController);

namespace {

constexpr float MIN_REPORTED = 16;  // a return from a smaller field of view (degrees) raises no events

void ActiveSimulator(bool active) {
    if (IGlobePanel::Instance) IGlobePanel::Instance->ActiveSimulator(active);
}

}  // namespace

void GeoCamController::OnCreate() {
    if (Instance) {
        Log::Info("More than one GeoCamController. Destroy");
        return Object().Destroy();
    }
    Instance = this;
    _cam = Object().Get<Camera>();
}

void GeoCamController::OnDestroy() {
    if (Instance == this) Instance = nullptr;
}

void GeoCamController::init() {
    if (GeoPointSystem::Instance) _geoPoints = GeoPointSystem::Instance->geoPoints;
    b_isDistantView = true;
}

void GeoCamController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(zoomEffect);
    FIELD(earth);
    FIELD(camFieldView_close);
    FIELD(camFieldView_distant);
    FIELD(moveTimePerDegree);
    FIELD(zoomTime);
    FIELD(fieldViewPerSize);
    FIELD(zoomMoveOverlap);
    FIELD(maxMoveTime);
    FIELD(ease);
    binder.Field("isDistantView", b_isDistantView, {.readOnly = true});
    binder.Method("FocusTargetGeoPoint", this, &GeoCamController::FocusByName);
    binder.Method("FocusNext", this, &GeoCamController::FocusNext);
    binder.Method("FocusPrevious", this, &GeoCamController::FocusPrevious);
    binder.Method("SeeAll", this, &GeoCamController::SeeAll);
    binder.Method("ZoomToHonKong", this, &GeoCamController::ZoomToHonKong);
    binder.Method("ZoomToCN", this, &GeoCamController::ZoomToCN);
}

// --- flights

void GeoCamController::FocusTargetGeoPoint(const std::string& pointName, Call callBack, bool direct) {
    if (pointName.empty()) return;
    for (const Ref<GeoPoint>& point : _geoPoints) {
        if (!point || point->ID != pointName) continue;
        return moveAndFocus(*point, {}, std::move(callBack), direct);
    }
}

void GeoCamController::focusNextGeoPoint(Call beforeCall, Call callBack, bool reversedOrder, bool direct) {
    if (_geoPoints.empty()) return;
    const int count = static_cast<int>(_geoPoints.size());
    _pointIndex = (_pointIndex + (reversedOrder ? count - 1 : 1)) % count;
    GeoPoint* point = _geoPoints[static_cast<size_t>(_pointIndex)].Get();
    if (point) moveAndFocus(*point, std::move(beforeCall), std::move(callBack), direct);
}

void GeoCamController::moveAndFocus(GeoPoint& geoPoint, Call beforeCall, Call callBack, bool direct) {
    ActiveSimulator(true);
    CallFade();

    const auto isSame = [&](const Ref<GeoPoint>& point) { return point && point->ID == geoPoint.ID; };
    const auto found = std::find_if(_geoPoints.begin(), _geoPoints.end(), isSame);
    if (!Ensure(found != _geoPoints.end(), "globe: unknown point '{}'", geoPoint.ID)) return;
    const size_t index = static_cast<size_t>(found - _geoPoints.begin()), count = _geoPoints.size();
    _pointIndex = static_cast<int>(index);
    const auto idAt = [&](size_t at) { return _geoPoints[at] ? _geoPoints[at]->ID : std::string(); };
    if (IGlobePanel::Instance) {
        IGlobePanel::Instance->ChangeCountryID(idAt(index), idAt((index + 1) % count),
                                               idAt((index + count - 1) % count));
    }
    PickBuildings(geoPoint.ID);
    enableDistantView(false);

    Flight flight{&geoPoint, std::move(beforeCall), std::move(callBack), {}, {}};
    if (direct)
        StartRoutine(moveAndFocus_withoutWaiting(std::move(flight)), "moveAndFocus_withoutWaiting");
    else
        StartRoutine(moveAndFocusRoutine(std::move(flight)), "moveAndFocusRoutine");
}

void GeoCamController::PickBuildings(const std::string& ID) {
    if (!IGlobePanel::Instance)
        Log::Error("globe: no world map whose buildings could be picked");
    else if (!IGlobePanel::Instance->PickBuildings(ID))
        Log::Error("globe: '{}' has no buildings on the world map", ID);
}

Routine GeoCamController::moveAndFocusRoutine(Flight flight) {
    if (!TakeOff(flight)) co_return;
    co_await Seconds{flight.d_zoomOut - zoomMoveOverlap};
    const double moveTime = Move(flight, false);
    co_await Seconds{moveTime - zoomMoveOverlap};
    co_await Until{[] { return !startWaiting; }};
    ZoomIn(flight);
}

Routine GeoCamController::moveAndFocus_withoutWaiting(Flight flight) {
    if (!TakeOff(flight)) co_return;
    Move(flight, true);
    co_await Until{[] { return !startWaiting; }};
    ZoomIn(flight);
}

// Returns false if another flight is running; that one continues.
bool GeoCamController::TakeOff(Flight& flight) {
    GeoPoint* point = flight.m_point.Get();
    if (!_canTween || !point || !_cam) return false;
    Log::Info("zoom to: {}", point->ID);
    _canTween = false;

    const Vec3 middle = earth ? earth->Object().Position() : Vec3{};
    flight.v3_start = Object().Position();
    const Vec3 seen = flight.v3_start - middle, wanted = point->Object().Position() - middle;
    flight.v3_target = flight.v3_start + (wanted.Normalised() - seen.Normalised()) * seen.Length();

    GeoPoint* previous = _previousGeoPoint.Get();
    if (!previous || previous == point) return true;
    if (MapController* map = MapController::GetInstance()) map->mapTransitionOut();
    flight.d_zoomOut = zoomTime;
    const int zoom = BeginZoom();
    const float from = CloseFieldOfView(*previous);
    Tween::Float(0, 1, zoomTime,
                 [this, zoom, from](float t) { SetFieldOfView(zoom, Maths::Lerp(from, camFieldView_close, t)); })
        .SetEase(Ease::Linear)
        .SetTarget(this)
        .OnStart([this, call = flight.m_beforeCall] { BeginFlightZoom(call); });
    return true;
}

// Returns its duration in seconds.
double GeoCamController::Move(const Flight& flight, bool direct) {
    const float whole = Maths::Angle(flight.v3_start, flight.v3_target);
    const float angle = std::min(whole, 180 - whole);
    const double seconds = direct ? 0 : std::min(maxMoveTime, angle * moveTimePerDegree);
    Tween::Float(0, 1, seconds,
                 [this, from = flight.v3_start, to = flight.v3_target](float t) {
                     const Vec3 place = Maths::Slerp(from, to, t);
                     const Vec3 middle = earth ? earth->Object().Position() : Vec3{};
                     Object().SetPosition(place);
                     Object().SetRotation(Quat::LookAlong(middle - place));
                 })
        .SetTarget(this)
        .OnStart([this] { SetZoomEffect(false); });
    return seconds;
}

void GeoCamController::ZoomIn(const Flight& flight) {
    GeoPoint* point = flight.m_point.Get();
    if (!point) return;
    _mapPoint = point;
    if (IGlobePanel::Instance) IGlobePanel::Instance->OpenWorldMap();
    if (MapController* map = MapController::GetInstance()) map->mapTransition(point->ID);

    const int zoom = BeginZoom();
    Tween::Float([this] { return _cam->f_fieldOfView; }, [this, zoom](float degrees) { SetFieldOfView(zoom, degrees); },
                 CloseFieldOfView(*point), zoomTime)
        .SetEase(Ease::Linear)
        .SetTarget(this)
        .OnStart([this, call = flight.m_beforeCall] { BeginFlightZoom(call); })
        .OnComplete([this, call = flight.m_callBack] { Land(call); });
    _previousGeoPoint = point;
}

void GeoCamController::Land(const Call& callBack) {
    _canTween = true;
    SetZoomEffect(false);
    CallIfSet(callBack);
    jumpOutFade();
    ActiveSimulator(false);
    afterFoucusOver();
}

void GeoCamController::BeginFlightZoom(const Call& beforeCall) {
    CallIfSet(beforeCall);
    beforeFoucus();
    SetZoomEffect(true);
}

void GeoCamController::SetFieldOfView(int zoom, float degrees) {
    if (zoom == i_lastZoom && _cam) ApplyFieldOfView(degrees);
}

// Scales the country's map with the field of view.
void GeoCamController::ApplyFieldOfView(float degrees) {
    _cam->f_fieldOfView = degrees;
    const auto tangent = [](float angle) { return std::tan(angle / 2 * Maths::RADIANS_PER_DEGREE); };
    MapController* map = MapController::GetInstance();
    if (map && _mapPoint) map->SetScale(tangent(fieldViewPerSize * _mapPoint->size) / tangent(degrees));
}

float GeoCamController::CloseFieldOfView(const GeoPoint& point) const {
    return MapFrame::FieldOfView(fieldViewPerSize * point.size, MapFrame::Growth(point.mostGrowth));
}

float GeoCamController::MapGrowth() const { return _mapPoint ? MapFrame::Growth(_mapPoint->mostGrowth) : 1; }

// The window's shape may change while a country is shown.
void GeoCamController::OnFrame() {
    const GeoPoint* point = _previousGeoPoint.Get();
    if (!point || !_canTween || b_isDistantView || !_cam) return;
    const float wanted = CloseFieldOfView(*point);
    if (_cam->f_fieldOfView == wanted) return;
    constexpr double UPDATE_SECONDS = 0.1;  // seconds until the globe's picture is up to date
    ApplyFieldOfView(wanted);
    ActiveSimulator(true);
    CallLater("Rest", UPDATE_SECONDS, [this] {
        if (_canTween && !b_isDistantView) ActiveSimulator(false);
    });
}

void GeoCamController::SetZoomEffect(bool on) {
    if (zoomEffect) zoomEffect->SetEnabled(on);
}

// --- returns

void GeoCamController::ResetView(Call beforeCall, Call callBack, bool isSingleOrStage, RatioCall updateCall) {
    CallFade();
    if (b_isDistantView) return FinishWithoutFlight();
    EnableDistantView(true, std::move(beforeCall), std::move(callBack), isSingleOrStage, std::move(updateCall));
}

void GeoCamController::ResetViewWithOutDuration(Call beforeCall, Call callBack, RatioCall updateCall) {
    CallFade();
    if (b_isDistantView) return FinishWithoutFlight();
    EnableDistantViewWithOutDuration(true, std::move(beforeCall), std::move(callBack), std::move(updateCall));
}

// Already there: listeners that were told of the start of a return must also be told of its end. A running return does
// so itself.
void GeoCamController::FinishWithoutFlight() {
    if (_canTween) jumpOutFade();
}

void GeoCamController::EnableDistantView(bool b, Call beforeCall, Call callBack, bool isSingleOrStage,
                                         RatioCall updateCall) {
    if (!SwitchTo(b)) return;
    if (b) {
        Return(std::move(beforeCall), std::move(callBack), isSingleOrStage ? 1 : 2, std::move(updateCall));
        if (MapController* map = MapController::GetInstance()) map->mapTransitionOut();
    }
    OnGeoCamSwitchDistantView(b_isDistantView);
}

void GeoCamController::EnableDistantViewWithOutDuration(bool b, Call beforeCall, Call callBack, RatioCall updateCall) {
    if (!SwitchTo(b)) return;
    if (b) {
        Return(std::move(beforeCall), std::move(callBack), 0, std::move(updateCall));
        if (MapController* map = MapController::GetInstance()) map->mapTransitionOutWithOutDur();
    }
    OnGeoCamSwitchDistantView(b_isDistantView);
}

// Returns false if the view doesn't change.
bool GeoCamController::SwitchTo(bool distant) {
    if (distant == b_isDistantView) return false;
    ActiveSimulator(true);
    if (earth) earth->enableRotation(distant);
    b_isDistantView = distant;
    return true;
}

void GeoCamController::Return(Call beforeCall, Call callBack, double seconds, RatioCall updateCall) {
    if (!_cam) return;
    _canTween = false;
    _previousGeoPoint = nullptr;
    const int zoom = BeginZoom();
    const float span = camFieldView_distant - _cam->f_fieldOfView;
    const auto update = [this, zoom, span, call = std::move(updateCall)](float degrees) {
        SetFieldOfView(zoom, degrees);
        if (!call || degrees < MIN_REPORTED) return;
        call(span != 0 ? 1 - (camFieldView_distant - degrees) / span : 1);
    };
    Tween::Float([this] { return _cam->f_fieldOfView; }, update, camFieldView_distant, seconds)
        .SetEase(ease)
        .SetTarget(this)
        .OnStart([call = std::move(beforeCall)] { CallIfSet(call); })
        .OnComplete([this, call = std::move(callBack)] { EndReturn(call); });
}

void GeoCamController::EndReturn(const Call& callBack) {
    ActiveSimulator(false);
    CallIfSet(callBack);
    jumpOutFade();
    _canTween = true;
}

void GeoCamController::enableDistantView(bool b) {
    Log::Info("enableDistantView: {}", b ? "True" : "False");
    if (b == b_isDistantView) return;
    if (earth) earth->enableRotation(b);
    b_isDistantView = b;
    if (b && _cam) {
        _canTween = false;
        _previousGeoPoint = nullptr;
        const int zoom = BeginZoom();
        Tween::Float([this] { return _cam->f_fieldOfView; },
                     [this, zoom](float degrees) { SetFieldOfView(zoom, degrees); }, camFieldView_distant, 2)
            .SetTarget(this)
            .OnComplete([this] {
                Log::Error("enableView True");
                _canTween = true;
            });
        if (MapController* map = MapController::GetInstance()) map->mapTransitionOut();
    }
    OnGeoCamSwitchDistantView(b_isDistantView);
}
