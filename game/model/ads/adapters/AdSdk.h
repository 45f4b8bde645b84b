#pragma once

#include <functional>
#include <memory>
#include <string>

// What an advertising network brings along, and all that an adapter asks of it. Its events may come from any
// thread, also after whoever listened has let go: a listener tells by itself whether it is still meant.
namespace AdSdk {

using Event = std::function<void()>;

struct AdRequest {};  // a plain one: no keywords, no test devices

// A film over the whole window, from its loading to its end.
class FullScreenAd {
public:
    virtual ~FullScreenAd() = default;
    virtual void Load(const AdRequest& request, const std::string& unitId) = 0;
    virtual bool IsLoaded() const = 0;
    virtual void Show() = 0;
    // Who among the network's partners serves it; empty: the network itself.
    virtual std::string MediationAdapterClassName() const = 0;

    Event OnLoaded, OnOpening, OnFailedToShow, OnClosed, OnLeavingApplication;
    std::function<void(const std::string& message)> OnFailedToLoad;
};

// One for the whole run; each load replaces the film before.
class RewardedVideo : public FullScreenAd {
public:
    Event OnStarted;
    std::function<void(const std::string& type, double amount)> OnRewarded;
};

// A strip along the upper edge, as wide as the window.
class BannerView {
public:
    virtual ~BannerView() = default;  // takes it off the screen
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
    // On the thread of its events. Until then a film that has ended isn't over for the game.
    virtual void CallLater(double seconds, Event call) = 0;
};

// The one that this program was built with; none: every load fails.
inline Network* network = nullptr;

}  // namespace AdSdk
