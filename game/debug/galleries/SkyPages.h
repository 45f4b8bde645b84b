#pragma once

#include "engine/widgets/Pictures.h"

#include <string>
#include <vector>

class ColorCorrectionLookup;
class SkyGradientTester;
class ThemeComponent;
class UIGradientAnimation;
class UIGradientTexture;

// The scene "Sky": what its pages need in addition to the scene file.
class SkyPages : public Component {
public:
    Ref<UIGradientAnimation> sky;  // source of the day for the testers
    std::vector<Ref<SkyGradientTester>> testers;
    std::vector<Ref<TextureWidget>> skies;    // their shaders count from the bottom, as in the game
    std::vector<Ref<TextureWidget>> between;  // a picture, the calculated one, another picture
    std::vector<std::string> pictures;        // files of the first and last picture
    Ref<ColorCorrectionLookup> warm, night;
    Ref<UIGradientTexture> wandering;  // its centre moves in a circle
    Ref<ThemeComponent> older;         // opened with its page

    void ToggleFirstChoice();

    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void PaintBetween();
};
