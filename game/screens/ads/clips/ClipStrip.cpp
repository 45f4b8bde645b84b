/*
 * Plays the banner film on its own clock, which adds up the frame times, and redraws it when the
 * number of the current picture changes. Presses travel from ClipScene through the callback set in
 * OnCreate() to the player. Fit() runs whenever the screen size differs from the remembered one,
 * which starts at zero, so the strip is laid out before it is first drawn.
 */
#include "game/screens/ads/clips/ClipStrip.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/draw/Screen.h"
#include "engine/platform/Device.h"
#include "engine/sound/SoundSource.h"
#include "engine/widgets/Collider.h"
#include "game/model/ads/adapters/BannerSize.h"
#include "game/model/sound/AudioController.h"
#include "game/screens/ads/clips/ClipScene.h"
#include "game/screens/ads/clips/films/FilmPlayer.h"

REGISTER_COMPONENT(ClipStrip);

void ClipStrip::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("stage", m_filmPlayer);
}

void ClipStrip::OnCreate() {
    AudioController::RegisterAudioSource(*m_filmPlayer->Object().Get<SoundSource>(), AudioType::SFX);
    m_filmPlayer->Object().Get<ClipScene>()->m_onPress = [this](Vec2 at) { m_filmPlayer->Touch(at); };
}

void ClipStrip::OnDestroy() {
    if (m_filmPlayer) AudioController::RemoveAudioSource(*m_filmPlayer->Object().Get<SoundSource>(), AudioType::SFX);
}

void ClipStrip::OnFrame() {
    constexpr double FRAMES_PER_SECOND = 30;
    if (Screen::Width() != i_screenWidth || Screen::Height() != i_screenHeight) Fit();
    d_second += Clock::FrameTime();
    // At second 1.05 this gives picture 31 (31.5 cut off), which stays until second 1.067; frames
    // in between draw nothing new.
    const int picture = static_cast<int>(d_second * FRAMES_PER_SECOND);
    if (std::exchange(i_shownFrame, picture) != picture) m_filmPlayer->Show(d_second);
}

// Uses the banner height of the current screen, converted to local units. The screen is two world units high.
void ClipStrip::Fit() {
    i_screenWidth = Screen::Width();
    i_screenHeight = Screen::Height();
    i_shownFrame = -1;  // draw the film again at its new size
    const float pixels = static_cast<float>(BannerSize::Height(Device::DotsPerInch(), i_screenHeight));
    // With a scale of 0.01 the screen is 200 units high. A banner of 100 out of 1000 pixels is
    // then 20 units high and centred at y = 90, so its upper edge meets the screen's at 100.
    const float screen = 2 / Object().Scale().y, height = screen * pixels / static_cast<float>(i_screenHeight);
    m_filmPlayer->Object().SetLocalPosition({0, (screen - height) / 2});
    m_filmPlayer->OpenStrip(height);
    m_filmPlayer->Object().Get<Collider>()->v2_size = {screen * Screen::Aspect(), height};
}
