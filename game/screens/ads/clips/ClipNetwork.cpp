/*
 * Plugs home-made clips into the ad interface and drives them from the frame loop. A single
 * Network object, created while the program's static data is initialised, hands out the rewarded,
 * interstitial and banner ads, which share its ClipThread. The component updates the ads and that
 * thread in each frame and stops the thread when it is destroyed. Development builds also bind the
 * test settings and two methods that start a film by hand.
 */
#include "game/screens/ads/clips/ClipNetwork.h"

#include "engine/base/Build.h"
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "game/model/ads/AdsController.h"
#include "game/model/ads/adapters/AdSdk.h"
#include "game/screens/ads/clips/ClipAd.h"
#include "game/screens/ads/clips/ClipBanner.h"
#include "game/screens/ads/clips/ClipCover.h"
#include "game/screens/ads/clips/ClipTestSettings.h"
#include "game/screens/ads/clips/ClipThread.h"
#include "game/screens/ads/clips/films/Films.h"

// Runs after all components that may request an ad in this frame.
REGISTER_COMPONENT_ORDERED(ClipNetwork, 1000);

namespace {

class Network : public AdSdk::Network {
public:
    void Initialize(const std::string& /*appId*/) override {}
    AdSdk::RewardedVideo& Rewarded() override { return m_rewarded; }
    std::unique_ptr<AdSdk::FullScreenAd> MakeInterstitial() override {
        return std::make_unique<ClipAd>(m_thread, ClipAd::Kind::Interstitial);
    }
    std::unique_ptr<AdSdk::BannerView> MakeBanner(const std::string& /*unitId*/) override {
        return std::make_unique<ClipBanner>(m_thread);
    }
    // Marked as owed, so HasPending() stays true until the call has run, and without an owner, so
    // cancelling for a particular ad leaves it in place.
    void CallLater(double seconds, AdSdk::Event call) override {
        m_thread.After(seconds, nullptr, std::move(call), true);
    }

    // Declared before m_rewarded, whose initialiser refers to it: members are constructed in the
    // order of declaration.
    ClipThread m_thread;
    ClipAd m_rewarded{m_thread, ClipAd::Kind::Rewarded};
};

// Never destroyed, because the adapter keeps its video until the program exits.
Network& Get() {
    static Network& network = *new Network;
    return network;
}

// The initialiser is there for its side effect: it sets the adapter's network pointer, and the
// comma operator then yields true.
[[maybe_unused]] const bool b_isConnected = (AdSdk::network = &Get(), true);

}  // namespace

void ClipNetwork::OnFrame() {
    ClipAd::UpdateAll();
    Get().m_thread.RunDue();
}

void ClipNetwork::OnDestroy() {
    // Stopping comes first, because it joins the thread: no action can still be running there
    // while the video is unloaded.
    Get().m_thread.Stop();
    Get().m_rewarded.Unload();
    ClipAd::ResetRotation();
}

void ClipNetwork::RestThread() { Get().m_thread.Rest(); }

void ClipNetwork::Bind(Binder& binder) {
    Component::Bind(binder);
    if (!Build::IsDevelopment()) return;
    binder.Field("nextLoad", ClipTestSettings::m_nextLoad);
    binder.Field("nextShow", ClipTestSettings::m_nextShow);
    binder.Field("loadSeconds", ClipTestSettings::f_loadSeconds);
    binder.Field("partner", ClipTestSettings::s_partner);
    binder.Field("film", ClipTestSettings::s_film);
    binder.Field("paid", i_paidRewards, {.readOnly = true});
    binder.Field("brokenOff", i_cancelledFilms, {.readOnly = true});
    binder.Method("PlayRewarded", this, &ClipNetwork::PlayRewarded);
    binder.Method("Play", this, &ClipNetwork::Play);
}

void ClipNetwork::OnFieldsChanged() {
    if (ClipTestSettings::s_partner.empty() || !Get().m_rewarded.IsLoaded()) return;
    // The exchange empties the setting, so a partner is applied to one video. Without a loaded
    // video the setting is left as it is.
    Get().m_rewarded.SetPartner(std::exchange(ClipTestSettings::s_partner, {}));
}

void ClipNetwork::PlayRewarded() {
    AdsController::ShowIncentivizedAd([this] { ++i_paidRewards; }, [this] { ++i_cancelledFilms; });
}

void ClipNetwork::Play(const std::string& film) {
    const FilmInfo* found = FindFilmInfo(film);
    if (Ensure(found, "clips: film '{}' not found", film)) ShowFilm(*found, nullptr);
}
