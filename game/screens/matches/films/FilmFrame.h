#pragma once

#include "engine/scene/Component.h"
#include "game/screens/ads/clips/films/Film.h"

#include <memory>

class Atlas;

// Plays a skill film in a loop, clipped to 640 x 480 units around its object. It starts once its pictures are loaded;
// until then nothing is visible.
class FilmFrame : public Component {
public:
    void Open(FilmFunction film);

    void OnFrame() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    bool IsReady() const;

    Film m_film;
    FilmFunction m_filmFunction = nullptr;
    std::vector<Atlas*> l_atlases;
    double d_second = 0;
};
