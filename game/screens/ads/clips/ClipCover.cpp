/*
 * Shows a film in front of the game, from the closing curtain to the return of the game. Show
 * hands a cover to Frame, and OnCoverFrame then advances the film and the curtain. The phases run
 * from Covering through Opening, Playing, Closing and Shut to Uncovering, with Finished after
 * Playing if a reward was earned. Without a film, only the events are reported and the cover goes
 * straight to Shut. The callbacks in m_film tell the owner what happens, and flags keep the reward
 * and the closing from being reported twice.
 */
#include "game/screens/ads/clips/ClipCover.h"

#include "engine/base/Callbacks.h"
#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Resources.h"
#include "engine/data/Texts.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Template.h"
#include "engine/sound/SoundSource.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/UiCamera.h"
#include "game/model/shell/MainThreadCall.h"
#include "game/model/sound/AudioController.h"
#include "game/screens/ads/clips/ClipScene.h"
#include "game/screens/ads/clips/Curtain.h"
#include "game/screens/ads/clips/films/FilmPictures.h"
#include "game/screens/ads/clips/films/FilmPlayer.h"
#include "game/ui/ScaleWithResolution.h"

REGISTER_COMPONENT(ClipCover);

namespace {

constexpr float SECONDS_TO_OPEN = 0.4f, SECONDS_TO_CLOSE = 0.3f;
constexpr float CHECK_MARK_SECONDS = 3;  // how long the check mark is shown
constexpr Colour CONFIRMED_COLOUR{0.27f, 0.72f, 0.38f, 1};

}  // namespace

void ShowFilm(const FilmInfo& info, std::function<void()> closed) {
    ClipFilm film;
    film.m_info = &info;
    // This is a copy, so `closed` can still be called below if no cover could be opened; the
    // caller gets its answer either way.
    film.m_onOver = closed;
    if (!ClipCover::Show(std::move(film))) CallIfSet(closed);
}

void ClipCover::Bind(Binder& binder) {
    Component::Bind(binder);
    for (const auto& [name, object] : {std::pair{"view", &go_view},
                                       {"film", &go_film},
                                       {"around", &go_controls},
                                       {"pill", &go_pill},
                                       {"question", &go_question}}) {
        binder.Field(name, *object);
    }
    binder.Field("camera", m_camera);
    binder.Field("hands", m_uiCamera);
    binder.Field("fit", m_fit);
    binder.Field("curtain", m_curtain);
    binder.Field("stage", m_filmPlayer);
    binder.Field("scene", m_scene);
    binder.Field("tune", m_tune);
    binder.Field("touches", m_touchSounds);
    binder.Field("lbl_pill", lbl_pill);
    binder.Field("spr_ring", spr_ring);
    binder.Field("spr_close", spr_close);
    binder.Field("spr_sign", spr_sign);
    binder.Field("btn_close", btn_close);
    binder.Field("btn_stay", btn_stay);
    binder.Field("btn_stop", btn_stop);
    binder.Field("second", d_second);  // lets tools seek in the film
}

// Redraws an open film after a tool has changed the second.
void ClipCover::OnFieldsChanged() {
    if (m_filmPlayer && m_filmPlayer->IsOpen()) m_filmPlayer->Show(d_second);
}

bool ClipCover::Show(ClipFilm film) {
    // There can be only one cover at a time.
    if (Frame::IsCovered()) return false;
    SceneObject* object = Template::MakeFrom("templates/ads/ClipCover");
    auto* cover = object ? object->Get<ClipCover>() : nullptr;
    if (!cover) return false;
    cover->m_film = std::move(film);
    Frame::SetCover(cover);
    return true;
}

void ClipCover::OnCoverFrame() {
    // Starting with the first frame instead of in Show keeps the callbacks from running while the
    // caller is still inside Show.
    if (!b_hasBegun) Begin();
    CallIfSet(m_film.m_onFrame);
    // Unscaled time keeps the film going even if the game's time is slowed or stopped.
    const float step = Clock::UnscaledFrameTime();
    f_phaseSeconds += step;
    if (m_film.m_info) {
        if (m_fit) m_fit->OnFrame();
        HandleInput();
        StepFilm(step);
        UpdateControls();
    }
    // This has to come last, because it can reach End, which destroys this object.
    StepCurtain();
}

void ClipCover::Begin() {
    b_hasBegun = true;
    Input::ReleaseAll();  // touches that began in the game don't affect the film
    if (!m_film.m_info) return SkipFilm();
    btn_close->onClick.Set([this] { PressClose(); });
    btn_stay->onClick.Set([this] { ShowQuestion(false); });
    btn_stop->onClick.Set([this] { Leave(); });
    m_scene->m_onPress = [this](Vec2 at) { TouchFilm(at); };
    go_view->SetActive(true);
    m_pictures = FilmPictures::Load(m_film.m_info->id);  // loads while the curtain closes
    Enter(Phase::Covering);
}

// Reports opening, reward and closing in one go, without the reward if the film counts as broken
// off. The extra m_onFrame lets events that are due at once go out in the same frame.
void ClipCover::SkipFilm() {
    CallIfSet(m_film.m_onOpened);
    if (!m_film.b_isBrokenOff) Earn();
    NotifyClosed();
    CallIfSet(m_film.m_onFrame);
    Enter(Phase::Shut);
}

// --- curtain

void ClipCover::Enter(Phase phase) {
    m_phase = phase;
    f_phaseSeconds = 0;
    // While the game is visible around the curtain, only the depth is cleared, so that the picture
    // of the game stays behind it.
    const bool isGameSeen = phase == Phase::Covering || phase == Phase::Uncovering;
    if (m_camera) m_camera->m_clear = isGameSeen ? Camera::Clear::DepthOnly : Camera::Clear::Colour;
}

void ClipCover::StepCurtain() {
    // The movement starts and ends gently: 0.1 seconds into opening, 0.1 / 0.4 = 0.25 gives 3 *
    // 0.25² - 2 * 0.25³, so about 0.16 is open.
    const float opened = Maths::SmoothStep(Maths::Clamp01(f_phaseSeconds / SECONDS_TO_OPEN));
    const float closed = Maths::SmoothStep(Maths::Clamp01(f_phaseSeconds / SECONDS_TO_CLOSE));
    switch (m_phase) {
        // Both phases close the curtain. Behind it, Covering goes on to open the film, and Closing
        // removes it and reports the end.
        case Phase::Covering:
        case Phase::Closing:
            m_curtain->SetOpen(1 - closed);
            if (closed < 1) return;
            if (m_phase == Phase::Covering) return OpenFilm();
            CloseFilm();
            NotifyClosed();
            return Enter(Phase::Shut);
        case Phase::Opening:
            m_curtain->SetOpen(opened);
            if (opened >= 1) Enter(Phase::Playing);
            return;
        case Phase::Shut:
            // The game only returns after the owner's pending events have run. Films without this
            // callback, such as those of ShowFilm, don't wait.
            if (m_film.m_isSettled && !m_film.m_isSettled()) return;
            // Without a film the curtain was never closed, so there is nothing to uncover.
            if (!m_film.m_info) return End();
            return Enter(Phase::Uncovering);
        case Phase::Uncovering:
            m_curtain->SetOpen(opened);
            if (opened >= 1) End();
            return;
        default: return;
    }
}

void ClipCover::End() {
    MainThreadCall::RunCalls();
    CallIfSet(m_film.m_onOver);
    // Touches that began on the film don't reach the game.
    Input::ReleaseAll();
    Frame::SetCover(nullptr);
    Object().Destroy();
}

void ClipCover::OnCoverQuit() {
    if (b_hasBegun) NotifyClosed();
    // Runs after NotifyClosed, so that the closing event scheduled there is still delivered.
    CallIfSet(m_film.m_onSettleNow);
    End();
}

// --- film

void ClipCover::OpenFilm() {
    m_filmPlayer->Open(*m_film.m_info);
    const std::string tune(m_film.m_info->tune);
    // If there is no such tune, the source keeps the clip it has.
    if (Resources::Has<SoundClip>(tune)) m_tune->SetClip(Resources::Load<SoundClip>(tune));
    for (SoundSource* source : {m_tune.Get(), m_touchSounds.Get()}) {
        AudioController::RegisterAudioSource(*source, AudioType::SFX);
    }
    m_tune->Play();
    go_controls->SetActive(true);
    CallIfSet(m_film.m_onOpened);
    Enter(Phase::Opening);
}

void ClipCover::CloseFilm() {
    for (SoundSource* source : {m_tune.Get(), m_touchSounds.Get()}) {
        AudioController::RemoveAudioSource(*source, AudioType::SFX);
        source->Stop();
    }
    go_controls->SetActive(false);
    m_filmPlayer->Close();
    m_pictures.reset();
}

void ClipCover::StepFilm(double step) {
    // While the question is open the film stands still, and so does the countdown to the reward.
    if (b_isAsking || (m_phase != Phase::Opening && m_phase != Phase::Playing && m_phase != Phase::Finished)) return;
    const double length = m_film.m_info->seconds;
    // The last step is cut off at the end: with a length of 15, a step of 0.1 from 14.95 gives 15.
    // In Finished the last picture therefore stays.
    d_second = std::min(d_second + step, length);
    m_filmPlayer->Show(d_second);
    if (m_phase == Phase::Finished) {
        if (f_phaseSeconds >= CHECK_MARK_SECONDS) Enter(Phase::Closing);
        return;
    }
    if (d_second < length) return;
    // Films without a reward close immediately, while the others first show the check mark.
    if (!m_film.b_isForReward) return Enter(Phase::Closing);
    Earn();
    m_touchSounds->PlayOneShot(Resources::Load<SoundClip>("sounds/achievement_done"));
    Enter(Phase::Finished);
}

void ClipCover::Earn() {
    // The flag is set even for films without a reward, so b_isEarned alone doesn't mean that a
    // reward was given.
    if (std::exchange(b_isEarned, true) || !m_film.b_isForReward) return;
    CallIfSet(m_film.m_onEarned);
}

void ClipCover::NotifyClosed() {
    // Closing the film and quitting can both get here, but only the first call is reported.
    if (!std::exchange(b_isCloseReported, true)) CallIfSet(m_film.m_onClosed);
}

// --- input

void ClipCover::HandleInput() {
    if (m_phase != Phase::Playing && m_phase != Phase::Finished) return;
    // The camera's input is driven from here, so the buttons react only in these two phases and
    // not while the curtain moves.
    m_uiCamera->OnFrame();
    if (Input::WentDown(Key::Escape)) return PressClose();
    if (Input::TypedText() != "\n") return;
    // Enter chooses to stay, so it can't give up the reward by accident.
    if (b_isAsking) return ShowQuestion(false);
    if (m_phase == Phase::Finished) Leave();
}

void ClipCover::TouchFilm(Vec2 at) {
    // Once the reward has been earned, a touch anywhere on the film closes it.
    if (m_phase == Phase::Finished) return Leave();
    if (m_phase != Phase::Playing || b_isAsking) return;
    m_filmPlayer->Touch(at);
    // Only the first touch is reported, while the film itself receives each one.
    if (!std::exchange(b_isTouched, true)) CallIfSet(m_film.m_onTouched);
}

// Before the reward has been earned, this asks for confirmation. Pressing it again dismisses the question, and the film
// continues.
void ClipCover::PressClose() {
    if (m_phase == Phase::Playing && m_film.b_isForReward) return ShowQuestion(!b_isAsking);
    Leave();
}

void ClipCover::ShowQuestion(bool isAsking) {
    b_isAsking = isAsking;
    go_question->SetActive(isAsking);
    m_tune->SetPaused(isAsking);
    m_touchSounds->SetPaused(isAsking);
}

// Has no effect while the curtain moves, so a closing can't be started twice. Leaving during
// Playing skips Earn, and the owner hears only of the closing.
void ClipCover::Leave() {
    if (m_phase == Phase::Playing || m_phase == Phase::Finished) Enter(Phase::Closing);
}

// --- interface around the film

void ClipCover::UpdateControls() {
    constexpr float BLINKS = 3, SECONDS_TO_BLINK = 0.9f, SECONDS_TO_SPRING = 0.35f;
    const bool isFinished = m_film.b_isForReward && b_isEarned;
    const double left = m_film.m_info->seconds - d_second;
    spr_ring->SetFillAmount(static_cast<float>(d_second / m_film.m_info->seconds));
    go_pill->SetActive(m_film.b_isForReward);
    // Rounded up, so 4.2 seconds left are shown as 5 and the number doesn't reach 0 before the
    // end.
    lbl_pill->SetText(isFinished ? Texts::Get("clip_yours")
                                 : Format::Text(Texts::Get("clip_reward_in"), static_cast<int>(std::ceil(left))));
    if (!isFinished || m_phase != Phase::Finished) return;
    spr_sign->SetSpriteName("sign_check_white");
    spr_close->SetColour(CONFIRMED_COLOUR);
    // Three full waves in 0.9 seconds: the ring is invisible at 0.15 seconds, visible again at
    // 0.3, and stays fully visible after the last wave.
    const float blink = Maths::Clamp01(f_phaseSeconds / SECONDS_TO_BLINK) * BLINKS;
    spr_ring->SetAlpha(0.5f + 0.5f * std::cos(blink * 2 * Maths::PI));
    // Runs from -1 to 0, which makes the button grow from 0 (1 - 2.7 + 1.7) past its size to about
    // 1.1 after 0.2 seconds and settle at 1.
    const float way = Maths::Clamp01(f_phaseSeconds / SECONDS_TO_SPRING) - 1;
    spr_close->Object().SetLocalScale(1 + 2.7f * way * way * way + 1.7f * way * way);
}
