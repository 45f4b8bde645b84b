/*
 * Answers banner requests after one to two seconds and shows a strip built from a template. The
 * strip is made on the first Show, only deactivated by Hide, and destroyed with the banner.
 */
#include "game/screens/ads/clips/ClipBanner.h"

#include "engine/base/Random.h"
#include "engine/draw/Screen.h"
#include "engine/platform/Device.h"
#include "engine/scene/Template.h"
#include "game/model/ads/adapters/BannerSize.h"
#include "game/screens/ads/clips/ClipTestSettings.h"
#include "game/screens/ads/clips/ClipThread.h"

ClipBanner::~ClipBanner() {
    // A scheduled answer holds a pointer to this banner.
    m_thread.Cancel(this);
    if (m_strip) m_strip->Destroy();
}

void ClipBanner::Load(const AdSdk::AdRequest& /*request*/) {
    const ClipAnswer answer = std::exchange(ClipTestSettings::m_nextLoad, ClipAnswer::Normal);
    if (answer == ClipAnswer::Never) return;
    m_thread.After(Random::Effects().Float(1, 2), this, [this, isFailing = answer == ClipAnswer::Fails] {
        const AdSdk::Event& answered = isFailing ? OnFailedToLoad : OnLoaded;
        if (answered) answered();
    });
}

void ClipBanner::Show() {
    if (!m_strip) m_strip = Template::MakeFrom("templates/ads/ClipBanner");
    if (m_strip) m_strip->SetActive(true);
}

void ClipBanner::Hide() {
    if (m_strip) m_strip->SetActive(false);
}

float ClipBanner::HeightInPixels() const {
    // The same calculation as in BannerViewController::BannerHeight_Native, so the layout and the
    // network agree on the height.
    return static_cast<float>(BannerSize::Height(Device::DotsPerInch(), Screen::Height()));
}
