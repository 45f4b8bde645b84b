#pragma once

#include <functional>
#include <memory>
#include <string>

// Interface that an advertising network's library has to implement. Events may come from any thread, and even after
// their listener is gone: listeners must check whether they are still valid.
namespace AdSdk {

using Event = std::function<void()>;

struct AdRequest {};  // without keywords or test devices

// A full-screen advertisement.
class FullScreenAd {
public:
    virtual ~FullScreenAd() = default;
    virtual void Load(const AdRequest& request, const std::string& unitId) = 0;
    virtual bool IsLoaded() const = 0;
    virtual void Show() = 0;
    // Class name of the partner that serves it; empty: the network itself.
    virtual std::string MediationAdapterClassName() const = 0;

    Event OnLoaded, OnOpening, OnFailedToShow, OnClosed, OnLeavingApplication;
    std::function<void(const std::string& message)> OnFailedToLoad;
};

// A single instance for the whole run; each load replaces the previous video.
class RewardedVideo : public FullScreenAd {
public:
    Event OnStarted;
    std::function<void(const std::string& type, double amount)> OnRewarded;
};

// A banner along the upper edge, as wide as the window.
class BannerView {
public:
    virtual ~BannerView() = default;  // removes it from the screen
    virtual void Load(const AdRequest& request) = 0;
    virtual void Show() = 0;
    virtual void Hide() = 0;
    virtual float HeightInPixels() const = 0;

    Event OnLoaded, OnFailedToLoad, OnOpening, OnClosed, OnLeavingApplication;
};

class Network {
public:
    virtual ~Network() = default;
    virtual void Initialize(const std::string& appId) = 0;
    virtual RewardedVideo& Rewarded() = 0;
    virtual std::unique_ptr<FullScreenAd> MakeInterstitial() = 0;
    virtual std::unique_ptr<BannerView> MakeBanner(const std::string& unitId) = 0;
    // Calls the function later, on the event thread. Until then, a video that has ended isn't over for the game.
    virtual void CallLater(double seconds, Event call) = 0;
};

// The network that this program was built with; null: every load fails.
inline Network* network = nullptr;

}  // namespace AdSdk
