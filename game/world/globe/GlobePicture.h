#pragma once

#include "engine/scene/Component.h"

class TextureWidget;

// Beside a TextureWidget, a square one: it shows what the globe's camera sees, and fades in when there is
// something to see.
class GlobePicture : public Component {
public:
    float f_fadeSeconds = 0.4f;

    void OnEnable() override;
    void OnLateFrame() override;
    void OnDisable() override;
    void Bind(Binder& binder) override;

private:
    void Show();

    Ref<TextureWidget> m_widget;
    float f_faded = 0;  // 0 to 1
};
