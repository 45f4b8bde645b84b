#pragma once

#include "engine/draw/Drawable.h"

// The rectangle that shows the sky: as wide as the window, from its top to the horizon. Positions are in screens, so
// that several plates show parts of the same sky.
class SkyPlate : public Drawable {
public:
    Ref<SceneObject> horizon;  // null: down to the bottom
    Ref<SkyPlate> other;       // source of the sky; null: its Place

    void OnCreate() override { SetSharedMaterial(std::make_shared<Material>("sky")); }
    void OnFirstFrame() override;
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

protected:
    void OnFill(Geometry& geometry) override;

private:
    Rect Seen() const;
    Rect m_drawnArea;  // last drawn area
};
