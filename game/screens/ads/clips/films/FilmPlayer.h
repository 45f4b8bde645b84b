#pragma once

#include "engine/scene/Component.h"
#include "game/screens/ads/clips/films/Film.h"
#include "game/screens/ads/clips/films/Films.h"

#include <memory>

class Label;
class FilmPictures;

// Shows a film as a child of its object, on the same layer, in units of a 720 x 1280 screen (origin in the centre, y
// points up). The film always fills the height of the window; narrow windows crop both sides, wide ones show more. It
// has no clock: the caller passes the second to show. Touch sounds need a SoundSource on the same object.
class FilmPlayer : public Component {
public:
    void Open(const FilmInfo& info);  // blocks until all pictures have been read
    // Opens the endless banner film instead, as wide as the window and centred on the object. The height is in local
    // units. If the banner is already open, only changes its height. Visible after the next Show().
    void OpenStrip(float height);
    void Show(double second);  // the same second with the same touches always gives the same picture
    void Touch(Vec2 at);       // in local units, at the last second shown
    void Close();              // releases everything
    bool IsOpen() const { return m_film != nullptr; }

    void OnDestroy() override { Close(); }
    void Bind(Binder& binder) override;

private:
    void OpenNamed(const std::string& id);
    void TouchAt(float x, float y) { Touch({x, y}); }
    void Load(std::string_view id);
    void ShowEnding(double second);
    Label& MakeLabel(const char* name, float size, int height);

    const FilmInfo* m_info = nullptr;  // null: the banner
    float f_stripHeight = 0;
    std::unique_ptr<Film> m_film;
    FilmFunction m_filmFunction = nullptr;
    std::shared_ptr<FilmPictures> m_pictures;
    Ref<SceneObject> m_filmRoot;  // parent of the film, scaled to the height of the window
    Ref<Label> lb_name, lb_sentence;
};
