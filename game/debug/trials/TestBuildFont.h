#pragma once

#include "engine/draw/Image.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"

// Makes the glyphs of a label's font one pixel wider on each side.
class TestBuildFont : public Component {
public:
    Ref<Label> lbl;
    TexturePtr tex;               // the result
    Ref<TextureWidget> tex_view;  // displays the result

    // Each pixel takes the maximum of itself and its neighbours; glyphs further right overwrite earlier ones.
    static Image Embolden(const Image& source);

    void d_debug();
    void Test();  // logs the size

    void Bind(Binder& binder) override;

private:
    Image FontPicture() const;
    void Show(const Image& picture);
};
