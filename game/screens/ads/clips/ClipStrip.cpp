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
    binder.Field("stage", m_stage);
}

void ClipStrip::OnCreate() {
    AudioController::RegisterAudioSource(*m_stage->Object().Get<SoundSource>(), AudioType::SFX);
    m_stage->Object().Get<ClipScene>()->m_onPress = [this](Vec2 at) { m_stage->Touch(at); };
}

void ClipStrip::OnDestroy() {
    if (m_stage) AudioController::RemoveAudioSource(*m_stage->Object().Get<SoundSource>(), AudioType::SFX);
}

void ClipStrip::OnFrame() {
    constexpr double PICTURES_PER_SECOND = 30;
    if (Screen::Width() != i_screenWidth || Screen::Height() != i_screenHeight) Fit();
    d_second += Clock::FrameTime();
    const int picture = static_cast<int>(d_second * PICTURES_PER_SECOND);
    if (std::exchange(i_picture, picture) != picture) m_stage->Show(d_second);
}

// Uses the banner height of the current screen, converted to local units. The screen is two world units high.
void ClipStrip::Fit() {
    i_screenWidth = Screen::Width();
    i_screenHeight = Screen::Height();
    i_picture = -1;  // draw the film again at its new size
    const float pixels = static_cast<float>(BannerSize::Height(Device::DotsPerInch(), i_screenHeight));
    const float screen = 2 / Object().Scale().y, height = screen * pixels / static_cast<float>(i_screenHeight);
    m_stage->Object().SetLocalPosition({0, (screen - height) / 2});
    m_stage->OpenStrip(height);
    m_stage->Object().Get<Collider>()->v2_size = {screen * Screen::Aspect(), height};
}
