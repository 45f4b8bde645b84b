/*
 * Plays short films one after another in a debug scene and can hold a single moment still for the
 * driver. Open() brings a film onto the stage, and Play(), ShowMoment() and SwitchFilm() build on
 * it. s_film names what is on the stage, while b_isPlaying decides whether OnFrame() moves
 * d_second forward. The banner is shown as a strip and goes round Open().
 */
#include "game/debug/galleries/ClipsGallery.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Resources.h"
#include "engine/data/Texts.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/SoundSource.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UiCamera.h"
#include "game/screens/ads/clips/films/FilmPictures.h"
#include "game/screens/ads/clips/films/FilmPlayer.h"

#include <algorithm>

REGISTER_COMPONENT(ClipsGallery);

void ClipsGallery::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(stage);
    FIELD(music);
    FIELD(lb_time);
    binder.Method("ShowMoment", this, &ClipsGallery::ShowMoment);
    binder.Method("ShowBannerMoment", this, &ClipsGallery::ShowBannerMoment);
    binder.Method("Play", this, &ClipsGallery::Play);
}

// This scene runs without the components that load the language.
void ClipsGallery::OnFirstFrame() {
    // Loads the texts only if the key "settings" is unknown so far. If the resource is missing,
    // the films start without it.
    const auto texts = Texts::Has("settings") ? nullptr : Resources::Load<std::string>("texts/texts");
    if (texts) Texts::Load([&texts] { return *texts; });
    // A driver call may have opened a film already; then it isn't replaced by the first one.
    if (s_film.empty()) Play(std::string(AllFilms().front().id));
}

void ClipsGallery::Open(const std::string& film) {
    const FilmInfo* info = FindFilmInfo(film);
    // An unknown film leaves the current one on the stage, and a film that is already open isn't
    // loaded again.
    if (!Ensure(info, "clips: film '{}' not found", film) || s_film == film) return;
    s_film = film;
    // Held as a member, so the pictures stay in memory for as long as the film is open.
    m_pictures = FilmPictures::Load(film);
    stage->Open(*info);
}

void ClipsGallery::ShowMoment(const std::string& film, double second) {
    Open(film);
    // Without this the next OnFrame() would move on from the requested moment.
    b_isPlaying = false;
    music->Stop();
    d_second = second;
    stage->Show(second);
}

void ClipsGallery::ShowBannerMoment(double second) {
    constexpr float HEIGHT = 54;
    if (s_film != "banner") stage->OpenStrip(HEIGHT);
    // Remembers that the strip is open, so further moments don't open it again, and a later Open()
    // of another film sees a different name and replaces it.
    s_film = "banner";
    b_isPlaying = false;
    music->Stop();
    stage->Show(second);
}

void ClipsGallery::Play(const std::string& film) {
    Open(film);
    b_isPlaying = true;
    d_second = 0;
    const std::string tune(FindFilmInfo(s_film)->tune);
    // A film without a tune gets no clip, so the previous film's music doesn't go on under it.
    music->SetClip(Resources::Has<SoundClip>(tune) ? Resources::Load<SoundClip>(tune) : nullptr);
    music->Play();
}

void ClipsGallery::SwitchFilm(int step) {
    const auto films = AllFilms();
    const auto now = std::ranges::find(films, s_film, &FilmInfo::id) - films.begin();
    const auto count = std::ssize(films);
    // Adding count keeps the sum from going below zero. With five films, one step back from the
    // first gives (0 - 1 + 5) % 5 = 4, and one step on from the last gives (4 + 1 + 5) % 5 = 0.
    Play(std::string(films[static_cast<size_t>((now + step + count) % count)].id));
}

void ClipsGallery::OnPress(bool down) {
    const UiTouch* touch = UiCamera::CurrentTouch();
    if (!down || !touch) return;
    // The stage expects its own coordinates, so the touch goes from the screen to the world and
    // from there into the stage.
    stage->Touch(stage->Object().PointToLocal(UiCamera::Current()->GetCamera()->ScreenToWorld(touch->v2_position)));
}

void ClipsGallery::OnFrame() {
    if (Input::WentDown(Key::Left)) SwitchFilm(-1);
    if (Input::WentDown(Key::Right)) SwitchFilm(1);
    if (b_isPlaying) {
        d_second += Clock::FrameTime();
        // Past its end a film gives way to the next one, and after the last the first follows. The
        // return skips the rest of the frame, since Play() has already set the time back to 0.
        if (d_second > FindFilmInfo(s_film)->seconds) return SwitchFilm(1);
        stage->Show(d_second);
    }
    lb_time->SetText(b_isPlaying ? fmt::format("{:.1f}", d_second) : "");
}
