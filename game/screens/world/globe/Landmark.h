#pragma once

#include "engine/scene/Component.h"

#include <string>

class Camera;
class GeoPoint;
class SpriteRenderer;

// A child of a GeoPoint that shows the highest building unlocked in that country. It stands upright, leans outwards
// slightly, and is hidden in the close view, where the map shows all six buildings.
class Landmark : public Component {
public:
    Ref<SpriteRenderer> building;
    float f_maxLean = 24;  // maximum angle in degrees, at the edge of the globe
    float f_popSeconds = 0.4f;

    void OnEnable() override;
    void OnLateFrame() override;
    void OnDisable() override;
    void Bind(Binder& binder) override;

private:
    void OnProsperityUpdated(GeoPoint* point, float prosperity);
    void ShowHighestBuilding(const std::string& country);
    void Stand(const Camera& camera);

    float f_size = 1;         // current scale of the pop-up animation
    float f_popProgress = 1;  // 0 to 1
    bool b_isKnown = false;
};
