#pragma once

#include "engine/motion/Timeline.h"
#include "engine/scene/Component.h"
#include "game/screens/world/globe/GlobeEvents.h"

#include <functional>
#include <string>
#include <vector>

class Camera;
class DistortionEffect;
class Earth;
class GeoPoint;

// The camera of the globe. It shows either the whole globe or one country, and moves between them only on request:
//
//   flight   zoom out of the current country, along a great circle, zoom in    focusNextGeoPoint
//   return   zoom out to the whole globe                                       ResetView
//
// The stages of a flight overlap by `zoomMoveOverlap`.
class GeoCamController : public Component, public GlobeEvents {
public:
    using Call = std::function<void()>;
    using RatioCall = std::function<void(float ratio)>;  // 0 to 1

    static inline GeoCamController* Instance = nullptr;

    static inline bool startWaiting = false;  // flights wait before they zoom in

    Ref<DistortionEffect> zoomEffect;
    Ref<Earth> earth;
    // Degrees and seconds. The field of view is the close view's value times the country's size.
    float camFieldView_close = 35, camFieldView_distant = 50, fieldViewPerSize = 3;
    float moveTimePerDegree = 1, maxMoveTime = 2, zoomTime = 0.7f, zoomMoveOverlap = 2;
    Curve ease;  // easing of a return

    bool isDistantView() const { return b_isDistantView; }
    bool IsIdle() const { return _canTween; }  // no flight or return is running
    // How much larger than in an upright window the current or next country is shown.
    float MapGrowth() const;

    // --- flights
    void FocusTargetGeoPoint(const std::string& pointName, Call callBack = {}, bool direct = false);
    void focusNextGeoPoint(Call beforeCall, Call callBack, bool reversedOrder, bool direct);
    // `beforeCall` runs at the start of each zoom, `callBack` at the end of the flight. direct: without animation.
    void moveAndFocus(GeoPoint& geoPoint, Call beforeCall, Call callBack, bool direct);
    void ZoomToHonKong() { FocusTargetGeoPoint("HK"); }
    void ZoomToCN() { FocusTargetGeoPoint("CN"); }
    void PickBuildings(const std::string& ID);

    // --- returns
    void ResetView(Call beforeCall, Call callBack, bool isSingleOrStage, RatioCall updateCall);
    void ResetViewWithOutDuration(Call beforeCall, Call callBack, RatioCall updateCall);
    void EnableDistantView(bool b, Call beforeCall, Call callBack, bool isSingleOrStage, RatioCall updateCall);
    void EnableDistantViewWithOutDuration(bool b, Call beforeCall, Call callBack, RatioCall updateCall);
    void enableDistantView(bool b);

    void CallFade() { beforeEnterFade(); }
    void JumpOutFade() { jumpOutFade(); }

    void OnCreate() override;
    void OnFirstFrame() override { init(); }
    void OnFrame() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    struct Flight {
        Ref<GeoPoint> m_point;
        Call m_beforeCall, m_callBack;
        Vec3 v3_start, v3_target;
        double d_zoomOut = 0;  // seconds
    };

    void init();
    // Called by buttons and by the test driver.
    void FocusByName(std::string pointName) { FocusTargetGeoPoint(pointName); }
    void FocusNext() { focusNextGeoPoint({}, {}, false, false); }
    void FocusPrevious() { focusNextGeoPoint({}, {}, true, false); }
    void SeeAll() { ResetView({}, {}, true, {}); }

    void FinishWithoutFlight();
    bool SwitchTo(bool distant);
    void Return(Call beforeCall, Call callBack, double seconds, RatioCall updateCall);
    void EndReturn(const Call& callBack);

    Routine moveAndFocusRoutine(Flight flight);
    Routine moveAndFocus_withoutWaiting(Flight flight);
    bool TakeOff(Flight& flight);
    double Move(const Flight& flight, bool direct);
    void ZoomIn(const Flight& flight);
    void Land(const Call& callBack);

    // If two zooms run at once, the one that started last sets the field of view.
    int BeginZoom() { return ++i_lastZoom; }
    void SetFieldOfView(int zoom, float degrees);
    void ApplyFieldOfView(float degrees);
    float CloseFieldOfView(const GeoPoint& point) const;
    void BeginFlightZoom(const Call& beforeCall);
    void SetZoomEffect(bool on);

    std::vector<Ref<GeoPoint>> _geoPoints;
    Ref<GeoPoint> _previousGeoPoint;
    Ref<GeoPoint> _mapPoint;  // the country whose map is shown, or was shown last
    Ref<Camera> _cam;
    bool b_isDistantView = true;
    bool _canTween = true;
    int _pointIndex = 0;
    int i_lastZoom = 0;
};
