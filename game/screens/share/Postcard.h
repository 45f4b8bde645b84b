#pragma once

#include "engine/draw/Texture.h"
#include "engine/scene/Component.h"

#include <string>
#include <vector>

class Drawable;
class Label;
class SpriteWidget;
class Sprite2DWidget;
class TextureWidget;

// A postcard with a picture of the town, its country and the score, 1080 x 1350 units. The same template is rendered to
// the file and shown in the dialog.
class Postcard : public Component {
public:
    static constexpr int WIDTH = 1080, HEIGHT = 1350, TOWN_WIDTH = 960, TOWN_HEIGHT = 850;

    struct Facts {
        TexturePtr m_town = nullptr;
        std::string s_theme = "US";
        int i_score = 0, i_level = 0;  // i_level: the highest building
        double d_date = 0;             // Unix time in seconds
        bool b_isRecord = false, b_isNight = false;
    };
    void Fill(const Facts& facts);
    void ReleasePicture();  // releases the picture of the town

    Ref<TextureWidget> tex_town;
    Ref<Label> lbl_country, lbl_score, lbl_date, lbl_level;
    Ref<Sprite2DWidget> spr_landmark;
    Ref<SpriteWidget> spr_sky;
    Ref<SceneObject> go_record, go_name;  // one of them is shown beside the score
    Ref<SceneObject> go_stamp, go_mark;   // stamp and postmark, added last by the animation
    std::vector<Ref<Drawable>> l_ink;     // drawables of the postmark

    void Bind(Binder& binder) override;
};
