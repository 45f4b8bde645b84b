#pragma once

#include "engine/base/Event.h"
#include "engine/base/Log.h"
#include "engine/scene/Component.h"

#include <string>

// A second network. Its native library isn't connected: loads get no answer, and nothing is ever available.

// Ids assigned by the network. All empty.
struct TTAdIdsMgr {
    static std::string getInitId() { return {}; }
    static std::string getInterId() { return {}; }
    static std::string getRewardId() { return {}; }
};

struct ToutiaoAdsUtils {
    static void InitToutiaoSDK(const std::string& /*appkey*/) { Log::Info("InitToutiaoSDK"); }
};

// Called by the network by name, from any thread. The messages are ignored.
class ToutiaoCallbackListener : public Component {
public:
    static inline Event<> onRewardLoaded, onRewardLoadFailed, onRewardOpening, onRewardClose, onRewardOk;
    static inline Event<> onIntersLoaded, onIntersLoadFailed, onIntersOpening, onIntersClose;

    void BURewardedLoaded(std::string message);
    void BURewardedFailLoaded(std::string message);
    void BURewardedOpening(std::string message);
    void BURewardedGetEarn(std::string message);
    void BURewardedClose(std::string message);
    void BUInterstitialLoaded(std::string message);
    void BUInterstitialFailLoaded(std::string message);
    void BUInterstitialOpening(std::string message);
    void BUInterstitialClose(std::string message);

    void OnCreate() override { Log::Info("ToutiaoCallbackListener active"); }
    void Bind(Binder& binder) override;
};
