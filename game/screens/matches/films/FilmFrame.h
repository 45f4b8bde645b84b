#pragma once

#include "engine/scene/Component.h"
#include "game/screens/ads/clips/worlds/Film.h"

#include <memory>

class Atlas;

// Plays a film of a skill again and again, cut to 640 x 480 units around its object. It begins once its pictures are
// read; until then nothing shows.
class FilmFrame : public Component {
public:
    void Open(FilmFunction film);

    void OnFrame() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    bool IsReady() const;

    Film m_film;
    FilmFunction m_play = nullptr;
    std::vector<Atlas*> l_pictures;
    double d_second = 0;
};
