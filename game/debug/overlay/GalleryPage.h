#pragma once

#include "engine/widgets/Grid.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "game/board/TileViewController.h"
#include "game/debug/overlay/DragStrip.h"
#include "game/ui/UIButtonColors.h"

// All buildings in a strip, with a description of the one in the centre.
struct GalleryPage {
    Ref<SceneObject> go_parent;
    bool b_open = false;
    Ref<Grid> grid;
    Ref<TileViewController> view;
    Ref<Panel> panel;
    Ref<DragStrip> dragger;
    Ref<Label> lbl_desc;
    Ref<UIButtonColors> btn_left, btn_right;
    Colour col_locked;
    Ref<UIButtonColors> btn_close;

    void Open() {}
    void Close();
    void Update();
    void Bind(Binder& binder);
};
