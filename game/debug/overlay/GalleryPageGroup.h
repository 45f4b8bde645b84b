/*
 * Holds two nested views of the buildings, a preview with one button per building and a detail of
 * a single one. Each keeps its own root and open flag beside those of the group. PagesHost wires
 * the preview buttons, and a click opens the detail for the level of that button.
 */
#pragma once

#include "engine/widgets/Grid.h"
#include "engine/widgets/Label.h"
#include "game/board/TileViewController.h"
#include "game/ui/UIButtonColors.h"

#include <vector>

// Shows the buildings one by one, together with the drawer of other games.
struct GalleryPageGroup {
    struct Preview {
        Ref<SceneObject> go_parent;
        bool b_open = false;
        std::vector<Ref<UIButtonColors>> l_btns;
        std::vector<Ref<TileView>> l_tiles;
        Ref<UIButtonColors> btn_close;
        GalleryPageGroup* UI = nullptr;

        void Open(GalleryPageGroup* /*group*/) {}
        void Close();  // also closes its group
        void Bind(Binder& binder);
    };
    struct Detail {
        Ref<SceneObject> go_parent;
        bool b_open = false;
        Ref<TileViewController> view;
        Ref<Table> table;
        Ref<Label> lbl_name, lbl_desc;
        Ref<UIButtonColors> btn_close;
        GalleryPageGroup* UI = nullptr;

        // Levels count from 1, so the preview button at index 0 asks for level 1.
        void Open(GalleryPageGroup* group, int level);
        void Close();
        void Bind(Binder& binder);
    };

    Ref<SceneObject> go_parent;
    bool b_open = false;
    Colour col_locked;
    Preview preview;
    Detail detail;

    void Open();
    void Close();
    void Bind(Binder& binder);
};
