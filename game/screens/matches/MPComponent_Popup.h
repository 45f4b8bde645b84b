#pragma once

#include "game/screens/DialogComponent.h"

class Label;
class TextureWidget;

// Asks whether to watch a video for a skin that costs several videos, and shows how many are left. The callbacks of the
// answers have to close the dialog.
class MPComponent_Popup : public DialogComponent {
public:
    static inline Ref<MPComponent_Popup> Instance;

    Ref<Label> lbl_title, lbl_sad;
    Ref<SceneObject> go_sad;
    Ref<GenericMenuViewBtn> btn_ad, btn_no;
    Ref<TextureWidget> tex_char;  // shows the requested skin; set by the skin screen

    void InitSAD(int left, Action ok, Action no);

    void OnCreate() override;
    void Bind(Binder& binder) override;
};
