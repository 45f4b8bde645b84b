#pragma once

#include "game/debug/overlay/DebugTestUIController.h"
#include "game/debug/overlay/GalleryPage.h"
#include "game/debug/overlay/Popups.h"
#include "game/debug/overlay/StartPage.h"

// Opens and updates the pages of the overlay, including those without a place in it. All are listed in the panel
// "Pages".
class PagesHost : public Component {
public:
    static inline Ref<PagesHost> Instance;

    Ref<SceneObject> go_root;  // everything visible
    StartPage p_title;
    GalleryPage p_gallery;
    GemPopup popup_gem;
    Popup popup;
    UFOGemPopup popup_ufo;
    Ref<SceneObject> go_fps, go_wheel, go_startup;
    Ref<SceneObject> building;  // template for the strip, copied for each level

    void OpenGallery();
    void OpenWheel(bool open);
    void OpenMatchPage();

    void OnCreate() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void FillPreview();
    void ScrollGallery(int step);
};
