#pragma once

#include "engine/widgets/Pictures.h"

#include <string>
#include <vector>

class ColorCorrectionLookup;
class SkyGradientTester;
class ThemeComponent;
class UIGradientAnimation;
class UIGradientTexture;

// The scene "Sky": what its pages need besides what a scene file can say.
class SkyPages : public Component {
public:
    Ref<UIGradientAnimation> sky;  // whose day the testers play
    std::vector<Ref<SkyGradientTester>> testers;
    std::vector<Ref<TextureWidget>> skies;    // their shaders count upwards, as on the plates of places
    std::vector<Ref<TextureWidget>> between;  // a picture, the one between, another picture
    std::vector<std::string> pictures;        // files of the first and the last
    Ref<ColorCorrectionLookup> warm, night;
    Ref<UIGradientTexture> wandering;  // its centre goes round
    Ref<ThemeComponent> older;         // opens with its page

    void ToggleFirstChoice();

    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void PaintBetween();
};
