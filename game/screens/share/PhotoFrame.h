#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"

#include <array>

class SpriteWidget;

// Four paper corners that close over what is photographed, and a white blink. They stay until they are opened.
class PhotoFrame : public Component {
public:
    static constexpr float CLOSES = 0.12f;  // seconds

    std::array<Ref<SpriteWidget>, 4> l_corners;  // lower left, lower right, upper left, upper right
    Ref<SpriteWidget> spr_blink;

    void Close(const Rect& around);            // pixels of the screen, from its lower left
    void Blink() { f_blinkedAt = f_seconds; }  // once the picture is taken
    void Open();
    bool IsClosed() const { return b_isClosed; }

    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void Place(float way, float alpha);

    Rect m_around;  // own units
    bool b_isClosed = false;
    static constexpr float NEVER = 1e6f;
    float f_seconds = 0;  // since it was closed or opened
    float f_blinkedAt = NEVER;
};
