/*
 * Imitates an ad network's full-screen ads with local films. Load chooses a film and, after a
 * delay, CompleteLoad reports the result on the network's thread; Show hands the film to
 * ClipCover, whose callbacks become the ad's events. UpdateAll has to be called regularly, because
 * it alone copies the state of the pictures into the atomic flags for which CompleteLoad waits.
 * Orders in ClipTestSettings are reset as they are read, so each applies once.
 */
#include "game/screens/ads/clips/ClipAd.h"

#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "game/model/ads/AdMediationController.h"
#include "game/model/ads/AdsController.h"
#include "game/screens/ads/clips/ClipCover.h"
#include "game/screens/ads/clips/ClipTestSettings.h"
#include "game/screens/ads/clips/ClipThread.h"
#include "game/screens/ads/clips/films/FilmPictures.h"
#include "game/screens/ads/clips/films/Films.h"

#include <algorithm>
#include <chrono>
#include <thread>
#include <vector>

namespace {

// Function-local, because ads are created during static initialisation.
std::vector<ClipAd*>& Ads() {
    // The list is never deleted, so ads destroyed at the end of the program can still remove
    // themselves.
    static auto* ads = new std::vector<ClipAd*>;
    return *ads;
}

// One entry per kind; -1 means that the random start hasn't been drawn yet.
std::array<int, 2> l_nextFilmIndices{-1, -1};

// Returns the films of a kind in rotation, starting with a random one.
const FilmInfo& NextFilm(ClipAd::Kind kind) {
    const FilmUse use = kind == ClipAd::Kind::Rewarded ? FilmUse::Rewarded : FilmUse::Interstitial;
    std::vector<const FilmInfo*> films;
    for (const FilmInfo& film : AllFilms()) {
        if (film.use == use) films.push_back(&film);
    }
    int& turn = l_nextFilmIndices[static_cast<size_t>(kind)];
    if (turn < 0) turn = Random::Effects().Int(0, static_cast<int>(films.size()));
    // The turn keeps counting and the remainder picks the film: with three films and a start at 2,
    // the order is 2, 0, 1, 2. There must be at least one film of each requested kind, because the
    // remainder divides by their number.
    return *films[static_cast<size_t>(turn++) % films.size()];
}

float LoadSeconds(ClipAd::Kind kind) {
    if (const float ordered = std::exchange(ClipTestSettings::f_loadSeconds, 0.0f); ordered > 0) return ordered;
    return kind == ClipAd::Kind::Rewarded ? Random::Effects().Float(2, 4) : Random::Effects().Float(1, 2);
}

const AdMediationController* Mediation() { return AdMediationController::Instance; }

}  // namespace

ClipAd::ClipAd(ClipThread& thread, Kind kind) : m_thread(thread), m_kind(kind) { Ads().push_back(this); }

ClipAd::~ClipAd() {
    // Scheduled calls hold a pointer to this ad, so they have to be cancelled before it is gone.
    m_thread.Cancel(this);
    std::erase(Ads(), this);
}

void ClipAd::ResetRotation() { l_nextFilmIndices = {-1, -1}; }

void ClipAd::Unload() {
    m_thread.Cancel(this);
    b_isLoaded = false;
    m_pictures.reset();
}

// Takes the event as a pointer to a member, so the handler is looked up when the call runs, not
// when it is scheduled.
template <class Event, class... Args>
void ClipAd::RaiseLater(Event event, Args... args) {
    constexpr bool IS_OWED = true;
    m_thread.After(
        0, this,
        [this, event, args...] {
            if (this->*event) (this->*event)(args...);
        },
        IS_OWED);
}

// --- loading

void ClipAd::Load(const AdSdk::AdRequest& /*request*/, const std::string& /*unitId*/) {
    // Also cancels a load in progress, whose completion would otherwise be taken for that of the
    // new one.
    Unload();
    const ClipAnswer answer = std::exchange(ClipTestSettings::m_nextLoad, ClipAnswer::Normal);
    // Read before the return below, so that an ordered time doesn't remain for a later load.
    const double seconds = LoadSeconds(m_kind);
    if (answer == ClipAnswer::Never) return;
    m_info = &NextFilm(m_kind);
    // An interstitial leaves an ordered partner in place for the next rewarded load.
    s_partner = m_kind == Kind::Rewarded ? std::exchange(ClipTestSettings::s_partner, {}) : std::string();
    b_arePicturesRead = b_arePicturesBroken = false;
    // A load that is meant to fail needs no pictures, because CompleteLoad reports the failure
    // before it looks at them.
    if (answer == ClipAnswer::Normal) m_pictures = FilmPictures::Load(m_info->id);
    d_due = Clock::RealTime() + seconds;
    m_thread.After(seconds, this, [this, isFailing = answer == ClipAnswer::Fails] { CompleteLoad(isFailing); });
}

// Runs on the network's thread.
void ClipAd::CompleteLoad(bool isFailing) {
    constexpr double POLL_INTERVAL = 0.05;
    if (isFailing || b_arePicturesBroken) {
        if (OnFailedToLoad) OnFailedToLoad(isFailing ? "no film available" : "the film's pictures could not be loaded");
    } else if (!b_arePicturesRead) {
        // Slow pictures only delay the answer: if the load is due after 2 seconds and the flag is
        // set at 2.12, the checks at 2, 2.05 and 2.1 fail and the one at 2.15 succeeds.
        m_thread.After(POLL_INTERVAL, this, [this] { CompleteLoad(false); });
    } else {
        b_isLoaded = true;
        if (OnLoaded) OnLoaded();
    }
}

// Changes the reported mediation partner of a loaded ad, and reports the ad as loaded again.
void ClipAd::SetPartner(const std::string& partner) {
    if (!b_isLoaded) return;
    s_partner = partner;
    RaiseLater(&FullScreenAd::OnLoaded);
}

void ClipAd::UpdateAll() {
    for (ClipAd* ad : Ads()) ad->Update();
}

// With the manual clock this waits for the pictures shortly before CompleteLoad needs them, so that the result doesn't
// depend on the speed of the machine.
void ClipAd::Update() {
    constexpr double LEAD_SECONDS = 0.1;
    if (!m_pictures || b_arePicturesRead || b_arePicturesBroken) return;
    const auto isDone = [this] { return m_pictures->Ready() || m_pictures->Failed(); };
    // A load due at 5 seconds blocks here from 4.9 on until its pictures are done. With the
    // ordinary clock the loop is never entered.
    while (Clock::IsManual() && Clock::RealTime() >= d_due - LEAD_SECONDS && !isDone()) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    b_arePicturesBroken = m_pictures->Failed();
    b_arePicturesRead = m_pictures->Ready();
}

bool ClipAd::IsLoaded() const {
    // If the mediation controller sets this value, it overrides the real state of rewarded ads.
    if (m_kind == Kind::Rewarded && Mediation() && Mediation()->b_hasVideo) return *Mediation()->b_hasVideo;
    return b_isLoaded;
}

// --- showing

void ClipAd::Show() {
    const bool isPretended = m_kind == Kind::Rewarded && Mediation() && Mediation()->b_hasVideo;
    const ClipAnswer answer = std::exchange(ClipTestSettings::m_nextShow, ClipAnswer::Normal);
    if (answer == ClipAnswer::Never) return;
    // From here on the ad is used up, even if showing it fails; an answer of Never leaves it
    // loaded.
    b_isLoaded = false;
    if (answer == ClipAnswer::Fails) return RaiseLater(&FullScreenAd::OnFailedToShow);
    // The ad may hold pictures of a different film then, which is harmless, because ClipCover
    // loads pictures by the id of the film it gets.
    if (const FilmInfo* ordered = FindFilmInfo(std::exchange(ClipTestSettings::s_film, {}))) m_info = ordered;

    ClipFilm film;
    // Without a film, ClipCover reports the events straight away and shows nothing.
    film.m_info = isPretended ? nullptr : m_info;
    film.b_isForReward = m_kind == Kind::Rewarded;
    film.b_isBrokenOff = isPretended && Mediation()->b_isBrokenOff;
    film.m_onOpened = [this] {
        RaiseLater(&FullScreenAd::OnOpening);
        if (m_kind == Kind::Rewarded) RaiseLater(&RewardedVideo::OnStarted);
    };
    film.m_onTouched = [this] { RaiseLater(&FullScreenAd::OnLeavingApplication); };
    film.m_onEarned = [this] {
        // The reward is saved at once, whereas OnRewarded is only scheduled and arrives later.
        AdsController::SaveEarnedReward();
        RaiseLater(&RewardedVideo::OnRewarded, std::string("clip"), 1.0);
    };
    film.m_onClosed = [this] {
        m_pictures.reset();
        RaiseLater(&FullScreenAd::OnClosed);
    };
    // While the cover is up it drives the network's thread: it runs due calls each frame, stays
    // shut until none are pending, and runs the remaining ones when the game quits.
    film.m_onFrame = [&thread = m_thread] { thread.RunDue(); };
    film.m_isSettled = [&thread = m_thread] { return !thread.HasPending(); };
    film.m_onSettleNow = [&thread = m_thread] { thread.RunPending(); };
    if (!ClipCover::Show(std::move(film))) RaiseLater(&FullScreenAd::OnFailedToShow);
}
