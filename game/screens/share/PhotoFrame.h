#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"

#include <array>

class SpriteWidget;

// Four paper corners that close around the photographed area, and a white flash. The corners stay until Open() is
// called.
class PhotoFrame : public Component {
public:
    static constexpr float CLOSING_SECONDS = 0.12f;  // duration in seconds

    std::array<Ref<SpriteWidget>, 4> l_corners;  // lower left, lower right, upper left, upper right
    Ref<SpriteWidget> spr_blink;

    void Close(const Rect& around);                // in screen pixels, from the lower left corner
    void Blink() { f_blinkedAt = f_sinceToggle; }  // call it when the picture has been taken
    void Open();
    bool IsClosed() const { return b_isClosed; }

    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void Place(float way, float alpha);

    Rect m_frameArea;  // in local units
    bool b_isClosed = false;
    static constexpr float NEVER = 1e6f;
    float f_sinceToggle = 0;  // seconds since the last Close() or Open()
    float f_blinkedAt = NEVER;
};
