#pragma once

#include "game/board/TileView.h"

#include <vector>

// A pool of tile views of one type. Reuses the one that was returned first, so that views which are still sliding or
// fading aren't affected.
struct TileViewPool {
    std::vector<Ref<TileView>> items;
    Ref<SceneObject> parent;  // parent of unused views
    Ref<TileView> m_template;

    void Clear();          // destroys all views
    void Fill(int count);  // creates views up to that number
    void Init();           // resets all views
    TileView* Get();       // creates one if all are in use; null without a template
    void Return(TileView& view);
    void ReturnUnusedToPool();  // hides returned views that are still visible
    void ReturnAllToPool();
    void Bind(Binder& binder);

private:
    TileView& Add();
    bool b_hasLogged = false;  // has logged that the pool was too small
};
