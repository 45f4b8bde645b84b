#pragma once

#include "engine/draw/Image.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"

// Widens the letters of a label's font by a pixel on each side.
class TestBuildFont : public Component {
public:
    Ref<Label> lbl;
    TexturePtr tex;               // the result
    Ref<TextureWidget> tex_view;  // where it is seen

    // Each pair of neighbours takes the denser one's pixel; what lies further right wins.
    static Image Widened(const Image& source);

    void d_debug();
    void Test();  // the size, to the log

    void Bind(Binder& binder) override;

private:
    Image FontPicture() const;
    void Show(const Image& picture);
};
