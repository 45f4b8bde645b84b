/*
 * Plays either a full clip with a title at its end or the banner film in a strip, and m_info is
 * null for the strip. Both ways go through Load, which closes the previous film and builds a new
 * root, Film and atlas list. After that, Show draws whichever second the caller passes in.
 */
#include "game/screens/ads/clips/films/FilmPlayer.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Resources.h"
#include "engine/data/Texts.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/SoundSource.h"
#include "engine/widgets/Label.h"
#include "game/screens/ads/clips/films/FilmPictures.h"

REGISTER_COMPONENT(FilmPlayer);

void FilmPlayer::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Method("Open", this, &FilmPlayer::OpenNamed);
    binder.Method("Show", this, &FilmPlayer::Show);
    binder.Method("Touch", this, &FilmPlayer::TouchAt);
    binder.Method("Close", this, &FilmPlayer::Close);
}

void FilmPlayer::OpenNamed(const std::string& id) {
    const FilmInfo* info = FindFilmInfo(id);
    if (Ensure(info, "clips: film '{}' not found", id)) Open(*info);
}

void FilmPlayer::Load(std::string_view id) {
    Close();
    m_filmFunction = Films::FindFunction(id);
    m_pictures = FilmPictures::Load(id);
    m_filmRoot = &SceneObject::Make("Film", &Object());
    m_filmRoot->SetLayer(Object().Layer());
    m_film = std::make_unique<Film>();
    // This is a copy, so the shared FilmPictures stays unchanged. The effects go last because
    // Film::Find takes the first match, and the film's own pictures should win.
    std::vector<Atlas*> atlases = m_pictures->Atlases();
    if (Atlas* shared = Atlas::Find("effects")) atlases.push_back(shared);
    m_film->Open(*m_filmRoot, std::move(atlases));
}

void FilmPlayer::OpenStrip(float height) {
    if (f_stripHeight == 0) Load("banner");
    // Set after Load, since Load calls Close, which resets it to 0. Later calls with a strip open
    // only change its height.
    f_stripHeight = height;
}

void FilmPlayer::Open(const FilmInfo& info) {
    Load(info.id);
    m_info = &info;
    lb_name = &MakeLabel("Name", 58, 80);
    lb_name->SetText(std::string(info.name));
    lb_sentence = &MakeLabel("Sentence", 28, 90);
    lb_sentence->SetText(Texts::Get(std::string(info.sentence)));
    Show(0);
}

Label& FilmPlayer::MakeLabel(const char* name, float size, int height) {
    SceneObject& object = SceneObject::Make(name, m_filmRoot);
    object.SetLayer(Object().Layer());
    auto& label = object.Add<Label>();
    label.SetOrder(1);  // in front of all pictures
    label.SetSize(580, height);
    label.SetFontSize(size);
    label.SetMaxLines(2);
    label.SetAlpha(0);
    return label;
}

void FilmPlayer::Close() {
    // No frames run while a clip is showing, so a deferred destruction wouldn't happen.
    if (m_filmRoot) m_filmRoot->DestroyNow();
    // The film goes before the pictures, because it holds plain pointers to their atlases.
    m_film.reset();
    m_pictures.reset();
    m_info = nullptr;
    f_stripHeight = 0;
}

void FilmPlayer::Touch(Vec2 at) {
    if (!m_film) return;
    const int touches = m_film->AddTouch(m_filmRoot->PointToLocal(Object().PointToWorld(at)));
    constexpr int NOTES = 5;
    const std::string_view sound = m_info ? m_info->touch : "sounds/clip_puff";
    auto* source = Object().Get<SoundSource>();
    // The sound number cycles from 0 to 4, so the sixth touch plays number 0 again.
    if (source) source->PlayOneShot(Resources::Load<SoundClip>(fmt::format("{}{}", sound, (touches - 1) % NOTES)));
}

void FilmPlayer::Show(double second) {
    if (!m_film || !m_filmRoot) return;
    constexpr float STRIP_HEIGHT = 64;  // height in units of the banner film
    // The window is two world units high; this is its height in local units.
    const float window = 2 / Object().Scale().y, height = m_info ? window : f_stripHeight;
    // Local units per film unit. With a window 2 high, a clip gets 2 / 1280, and an aspect of
    // 0.5625 then gives a half width of 360.
    const float unit = height / (m_info ? 2 * Film::HALF_HEIGHT : STRIP_HEIGHT);
    m_filmRoot->SetLocalScale(unit);
    m_film->Play(m_filmFunction, second, window * Screen::Aspect() / 2 / unit);
    if (m_info) ShowEnding(second);
}

void FilmPlayer::ShowEnding(double second) {
    constexpr double ENDING_SECONDS = 2.5;
    const auto way = [&](double later) {
        // In a clip of 14 seconds the name fades in from 11.5 to 12, and the sentence follows 0.3
        // seconds later.
        return Maths::Clamp01(static_cast<float>((second - m_info->seconds + ENDING_SECONDS - later) / 0.5));
    };
    // The film function sets the ending while it draws, so this must run after Play.
    const Film::Ending& ending = m_film->GetEnding();
    const auto place = [&](Label& label, float below, float shown) {
        // Each label rises its last 30 units while it fades in.
        label.Object().SetLocalPosition(ending.at - Vec2{0, below + 30 * (1 - Motion::EaseOut(shown))});
        label.SetColour(ending.ink.WithAlpha(ending.ink.a * shown));
    };
    place(*lb_name, 0, way(0));
    place(*lb_sentence, 72, way(0.3));
}
