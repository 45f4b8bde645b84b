#pragma once

#include "game/board/TileView.h"

#include <vector>

// Tile views of one kind, made before play and used again and again: the one that was given up longest
// ago comes first, so what still slides or fades is left alone.
struct TileViewPool {
    std::vector<Ref<TileView>> items;
    Ref<SceneObject> parent;  // free views wait below it
    Ref<TileView> m_template;

    void Clear();          // its views are gone for good
    void Fill(int count);  // grows to so many
    void Init();           // all free and fresh
    TileView* Get();       // ready to be dressed; grows when all are taken; none without a template
    void Return(TileView& view);
    void ReturnUnusedToPool();  // puts away those that were given up but are still shown
    void ReturnAllToPool();
    void Bind(Binder& binder);

private:
    TileView& Add();
    bool b_hasTold = false;  // that it was too small
};
