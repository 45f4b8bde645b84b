#pragma once

#include "game/model/ads/adapters/AdSdk.h"

#include <atomic>
#include <memory>
#include <string>

class ClipThread;
class FilmPictures;
struct FilmInfo;

// A film of the network, either rewarded or an interstitial. Its pictures are read while the ad loads.
class ClipAd : public AdSdk::RewardedVideo {
public:
    enum class Kind { Rewarded, Interstitial };
    ClipAd(ClipThread& thread, Kind kind);
    ~ClipAd() override;

    void Load(const AdSdk::AdRequest& request, const std::string& unitId) override;
    bool IsLoaded() const override;
    void Show() override;
    std::string MediationAdapterClassName() const override { return s_partner; }

    static void ResetRotation();  // restarts the rotation with a random film
    static void UpdateAll();      // checks once per frame whether the pictures have been read
    void Unload();
    void SetPartner(const std::string& partner);  // changes the partner of a loaded ad

private:
    void Update();
    void CompleteLoad(bool isFailing);
    template <class Event, class... Args>
    void RaiseLater(Event event, Args... args);

    ClipThread& m_thread;
    const Kind m_kind;
    const FilmInfo* m_info = nullptr;
    std::shared_ptr<FilmPictures> m_pictures;
    std::string s_partner;  // written before the load, then read by the network's thread
    std::atomic<bool> b_arePicturesRead = false, b_arePicturesBroken = false, b_isLoaded = false;
    double d_due = 0;  // time at which the load should complete
};
