#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"

#include <functional>
#include <string>

// The camera before the globe. There is no globe yet: flights take their time and tell what they do, nothing
// moves.
class GeoCamController : public Component {
public:
    using Call = std::function<void()>;
    using RatioCall = std::function<void(float ratio)>;  // 0 to 1

    static inline GeoCamController* Instance = nullptr;

    // After the view has changed; true: from afar.
    static inline Event<bool> OnGeoCamSwitchDistantView{"GeoCamController.OnGeoCamSwitchDistantView"};
    static inline Event<> beforeEnterFade{"GeoCamController.beforeEnterFade"};  // a flight or return begins
    static inline Event<> jumpOutFade{"GeoCamController.jumpOutFade"};          // and has ended
    static inline Event<> beforeFoucus{"GeoCamController.beforeFoucus"};        // a flight's zoom begins
    static inline Event<> afterFoucusOver{"GeoCamController.afterFoucusOver"};  // and its last one has ended
    static inline bool startWaiting = false;                                    // flights hold before they zoom in

    void FocusTargetGeoPoint(const std::string& pointName, Call callBack = {}, bool direct = false);
    void focusNextGeoPoint(Call beforeCall, Call callBack, bool reversedOrder, bool direct);
    void ResetView(Call beforeCall, Call callBack, bool isSingleOrStage, RatioCall updateCall);
    void ResetViewWithOutDuration(Call beforeCall, Call callBack, RatioCall updateCall);

    void OnCreate() override { Instance = this; }
    void OnDestroy() override;

private:
    void Fly(int index, Call beforeCall, Call callBack);
    void Return(double seconds, Call beforeCall, Call callBack, RatioCall updateCall);
    Routine ZoomIn(Call beforeCall, Call callBack);

    int _pointIndex = 0;
    bool _canTween = true;
    bool b_isDistantView = true;
};
