#pragma once

#include "game/model/ads/adapters/AdSdk.h"

#include <atomic>
#include <memory>
#include <string>

class ClipThread;
class WorldPictures;
struct WorldInfo;

// One film of the network, for a reward or between games. Its pictures are read while it loads.
class ClipAd : public AdSdk::RewardedVideo {
public:
    enum class Kind { Rewarded, Interstitial };
    ClipAd(ClipThread& thread, Kind kind);
    ~ClipAd() override;

    void Load(const AdSdk::AdRequest& request, const std::string& unitId) override;
    bool IsLoaded() const override;
    void Show() override;
    std::string MediationAdapterClassName() const override { return s_partner; }

    static void BeginAnew();  // with the first film that chance chooses
    static void FollowAll();  // once a frame: are the pictures there?
    void Unload();
    void ServeBy(const std::string& partner);  // one that is loaded already

private:
    void Follow();
    void AnswerLoad(bool isFailing);
    template <class Event, class... Args>
    void Tell(Event event, Args... args);

    ClipThread& m_thread;
    const Kind m_kind;
    const WorldInfo* m_world = nullptr;
    std::shared_ptr<WorldPictures> m_pictures;
    std::string s_partner;  // written before the load, read by the thread after it
    std::atomic<bool> b_isRead = false, b_isBroken = false, b_isLoaded = false;
    double d_due = 0;  // when the load wants to answer
};
