#pragma once

#include "engine/draw/Camera.h"

// The switch for all that the globe costs. While its object is off nothing turns, sails or is drawn, and
// the last picture stays: that of the frame in which it went off.
class GlobeSimulator : public Component {
public:
    static inline GlobeSimulator* Instance = nullptr;

    Ref<Camera> cam;
    Ref<SceneObject> world;

    const std::shared_ptr<RenderTexture>& Picture() const { return m_picture; }
    bool HasPicture() const { return b_isReady && m_picture; }

    // Said in each frame by whoever shows the picture: the pixels of its side. The largest one decides how
    // sharp it is; where nobody shows it, nothing is drawn.
    void Want(float pixels) { f_wanted = std::max(f_wanted, pixels); }

    void OnCreate() override;
    void OnEnable() override;
    void OnLateFrame() override;
    void OnDisable() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    void SwitchWorld(bool on);
    float TakeWantedSide();
    void ChooseRate();
    static bool IsFlying();

    std::shared_ptr<RenderTexture> m_picture;
    float f_wanted = 0;
    double d_shown = 0;  // when the picture was made
    bool b_isReady = false;
};
