#include "game/board/TileSelectorView.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(TileSelectorView);

void TileSelectorView::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("anim", anim);
    binder.Field("btn", btn);
    binder.Field("tile", tile);
}
