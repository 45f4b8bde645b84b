#pragma once

#include "engine/scene/Component.h"
#include "game/screens/ads/clips/worlds/Film.h"
#include "game/screens/ads/clips/worlds/Worlds.h"

#include <memory>

class Label;
class WorldPictures;

// Shows a world below its object, on the object's layer, in units of 720 x 1280 (middle 0, y upwards).
// The film always fills the window's height: narrow windows cut a little off both sides, wide ones see
// further. It has no clock: whoever shows it says which second. Touches are heard through the SoundSource
// on its object, if there is one.
class WorldStage : public Component {
public:
    void Open(const WorldInfo& world);  // waits for pictures that weren't read before
    // In place of a world the strip of a banner: so high in the object's units, as wide as the window, its
    // middle at the object. It runs for ever.
    void OpenStrip(float height);
    void Show(double second);  // the same second, with the same touches, gives the same picture
    void Touch(Vec2 at);       // in the object's units, at the second shown last
    void Close();              // gives back everything
    bool IsOpen() const { return m_film != nullptr; }

    void OnDestroy() override { Close(); }
    void Bind(Binder& binder) override;

private:
    void OpenNamed(const std::string& id);
    void TouchAt(float x, float y) { Touch({x, y}); }
    void Load(std::string_view id);
    void ShowEnding(double second);
    Label& MakeLabel(const char* name, float size, int height);

    const WorldInfo* m_world = nullptr;  // none: the strip
    float f_stripHeight = 0;
    std::unique_ptr<Film> m_film;
    FilmFunction m_play = nullptr;
    std::shared_ptr<WorldPictures> m_pictures;
    Ref<SceneObject> m_screen;  // holds the film, as high as the window
    Ref<Label> lb_name, lb_sentence;
};
