/*
 * Plays one film in a loop inside a clipped panel. Open must come first: it stores the film
 * function and starts loading the atlases, after which OnFrame waits for them, advances the looped
 * time and draws the film at that second.
 */
#include "game/screens/matches/films/FilmFrame.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/draw/Atlas.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Panel.h"
#include "game/screens/matches/films/SkillFilmScene.h"

REGISTER_COMPONENT(FilmFrame);

void FilmFrame::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("d_second", d_second);
}

void FilmFrame::Open(FilmFunction film) {
    auto& panel = Object().GetOrAdd<Panel>();
    if (const SceneObject* screen = Object().Parent()) {
        if (const Panel* below = Panel::Of(*screen)) panel.SetDepth(below->Depth() + 1);
    }
    panel.SetClips(true);
    panel.SetClipRegion({}, {SkillFilmScene::WIDTH, SkillFilmScene::HEIGHT});
    m_filmFunction = film;
    l_atlases = SkillFilmScene::Pictures();
    for (const Atlas* atlas : l_atlases) atlas->GetTexture()->ReadAhead();
    m_film.Open(Object(), l_atlases);
}

bool FilmFrame::IsReady() const {
    return std::ranges::all_of(l_atlases, [](const Atlas* atlas) { return atlas->GetTexture()->IsRead(); });
}

void FilmFrame::OnFrame() {
    // Loading is tested only while the time is 0; once the film has advanced, its frames skip the
    // check.
    if (!m_filmFunction || (d_second == 0 && !IsReady())) return;
    d_second = std::fmod(d_second + Clock::UnscaledFrameTime(), SkillFilmScene::SECONDS);
    m_film.Play(m_filmFunction, d_second, SkillFilmScene::WIDTH / 2.0f, SkillFilmScene::HEIGHT / 2.0f);
}

void FilmFrame::OnDestroy() {
    // Before Open the atlas list is empty and IsReady returns true, so the film function has to be
    // tested as well.
    if (m_filmFunction && IsReady())
        SkillFilmScene::ReleasePictures();  // releasing pictures that are still loading would block
}
