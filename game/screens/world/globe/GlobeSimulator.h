#pragma once

#include "engine/draw/Camera.h"

// Enables and disables everything on the globe. While its object is inactive, nothing moves or is rendered, and the
// last image stays visible.
class GlobeSimulator : public Component {
public:
    static inline GlobeSimulator* Instance = nullptr;

    Ref<Camera> cam;
    Ref<SceneObject> world;

    const std::shared_ptr<RenderTexture>& Picture() const { return m_picture; }
    bool HasPicture() const { return b_isReady && m_picture; }

    // Called each frame by objects that show the image, with its side length in pixels. The largest value sets the
    // resolution; without any call, nothing is rendered.
    void RequestSize(float pixels) { f_wantedSide = std::max(f_wantedSide, pixels); }
    // Called just before drawing by objects that show the image transparently, which requires a texture.
    void RequestTexture() {
        if (cam) cam->b_drawsDirectly = false;
    }

    void OnCreate() override;
    void OnEnable() override;
    void OnLateFrame() override;
    void OnDisable() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    void SetWorldActive(bool on);
    void RenderToTexture();
    void Prepare(bool isShown);
    void FitPicture(float wanted);
    void ChooseRate(float side);
    static bool IsFlying();

    std::shared_ptr<RenderTexture> m_picture;
    float f_wantedSide = 0, f_lastWantedSide = 0;
    double d_lastRendered = 0;  // time of the last rendered image
    bool b_isReady = false;
};
