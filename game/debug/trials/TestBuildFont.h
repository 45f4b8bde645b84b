#pragma once

#include "engine/draw/Image.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"

// Draws letters and digits in a label's font, each glyph one pixel wider on both sides.
class TestBuildFont : public Component {
public:
    Ref<Label> lbl;
    TexturePtr tex;               // the result
    Ref<TextureWidget> tex_view;  // displays the result

    // Copies the denser pixel of each pair of neighbours to both. Later pairs, further right, overwrite earlier ones.
    static Image Embolden(const Image& source);

    void d_debug();  // shows the emboldened picture
    void Test();     // shows the plain one, and logs its size

    void Bind(Binder& binder) override;

private:
    Image FontPicture() const;
    void Show(const Image& picture);
};
