#pragma once

#include "engine/draw/Camera.h"

#include <vector>

class GlobePicture;

// The switch for all that the globe costs. While its object is off nothing turns, sails or is drawn, and
// the last picture stays: that of the frame in which it went off.
class GlobeSimulator : public Component {
public:
    static inline GlobeSimulator* Instance = nullptr;

    Ref<Camera> cam;
    Ref<SceneObject> world;

    const std::shared_ptr<RenderTexture>& Picture() const { return m_picture; }
    bool HasPicture() const { return b_isReady && m_picture; }

    // Whoever shows the picture; the largest one decides how sharp it is.
    void Add(GlobePicture& shown) { l_shown.push_back(&shown); }
    void Remove(GlobePicture& shown) { std::erase(l_shown, &shown); }

    void OnCreate() override;
    void OnEnable() override;
    void OnLateFrame() override;
    void OnDisable() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    void SwitchWorld(bool on);
    float WantedSide() const;

    std::shared_ptr<RenderTexture> m_picture;
    std::vector<GlobePicture*> l_shown;
    bool b_isReady = false;
};
