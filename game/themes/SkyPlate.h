#pragma once

#include "engine/draw/Drawable.h"

// The plate on which the sky is seen: as wide as the window, from its upper edge down to the horizon. Places on
// it are counted in screens, so that every plate shows its part of the same sky.
class SkyPlate : public Drawable {
public:
    Ref<SceneObject> horizon;  // none: down to the lower edge
    Ref<SkyPlate> other;       // whose sky it shows; none: that of its place

    void OnCreate() override { SetSharedMaterial(std::make_shared<Material>("sky")); }
    void OnFirstFrame() override;
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

protected:
    void OnFill(Geometry& geometry) override;

private:
    Rect Seen() const;
    Rect m_seen;  // as last filled
};
