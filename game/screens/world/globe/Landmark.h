#pragma once

#include "engine/scene/Component.h"

#include <string>

class Camera;
class GeoPoint;
class SpriteRenderer;

// Below a GeoPoint: the finest building that the player has opened in that country. It stands upright in
// the picture, leans outwards a little and is gone near a country, where the map shows all six.
class Landmark : public Component {
public:
    Ref<SpriteRenderer> building;
    float f_mostLean = 24;  // degrees, at the planet's rim
    float f_popSeconds = 0.4f;

    void OnEnable() override;
    void OnLateFrame() override;
    void OnDisable() override;
    void Bind(Binder& binder) override;

private:
    void OnProsperityUpdated(GeoPoint* point, float prosperity);
    void ShowFinest(const std::string& country);
    void Stand(const Camera& camera);

    float f_size = 1;    // of one that pops up
    float f_popped = 1;  // 0 to 1
    bool b_isKnown = false;
};
