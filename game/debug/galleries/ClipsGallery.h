#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/TouchListener.h"

#include <memory>
#include <string>

class Label;
class SoundSource;
class FilmPictures;
class FilmPlayer;

// The scene "Clips": plays each short film in a loop. The arrow keys select another one; touches work as in the game.
// The driver can show a single moment:
//   call Root/Fit/Clips.ClipsGallery.ShowMoment lantern_post 12.3
class ClipsGallery : public Component, public TouchListener {
public:
    void ShowMoment(const std::string& film, double second);
    void ShowBannerMoment(double second);
    void Play(const std::string& film);

    void OnPress(bool down) override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void SwitchFilm(int step);
    void Open(const std::string& film);

    Ref<FilmPlayer> stage;
    Ref<SoundSource> music;
    Ref<Label> lb_time;
    std::shared_ptr<FilmPictures> m_pictures;
    std::string s_film;
    double d_second = 0;
    bool b_isPlaying = false;
};
