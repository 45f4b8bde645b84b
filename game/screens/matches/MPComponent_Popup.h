#pragma once

#include "game/screens/DialogComponent.h"

class Label;
class TextureWidget;

// Clothes that videos pay for: so many are still to be watched. One now, or on without them? It doesn't close
// itself: the answers do.
class MPComponent_Popup : public DialogComponent {
public:
    static inline Ref<MPComponent_Popup> Instance;

    Ref<Label> lbl_title, lbl_sad;
    Ref<SceneObject> go_sad;
    Ref<GenericMenuViewBtn> btn_ad, btn_no;
    Ref<TextureWidget> tex_char;  // in the clothes that are wanted: the screen of clothes keeps it so

    void InitSAD(int left, Action ok, Action no);

    void OnCreate() override;
    void Bind(Binder& binder) override;
};
