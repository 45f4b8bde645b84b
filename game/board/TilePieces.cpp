#include "game/board/TilePieces.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"

REGISTER_COMPONENT(TileHoleView);
REGISTER_COMPONENT(TileRocketView);

void TileHoleView::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(anim);
    FIELD(trans_center);
    FIELD(l_charge);
    FIELD(i_charge);
    FIELD(i_full);
    FIELD(f_full);
}

void TileHoleView::Play() {
    if (anim) anim->Play("Play");
}

void TileHoleView::SetCharge(int _i, int _full) {
    i_charge = _i;
    i_full = _full;
}

// If fewer charges are needed than there are lamps, some of them are lit from the start.
void TileHoleView::OnFrame() {
    if (f_full > 0) f_full -= Clock::FrameTime();
    const int lamps = static_cast<int>(l_charge.size());
    const int missing = i_full - i_charge;
    for (int i = 0; i < lamps; ++i) {
        SceneObject* lamp = l_charge[static_cast<size_t>(i)];
        const bool isLit = f_full > 0 || i < lamps - missing;
        if (lamp && lamp->IsActiveSelf() != isLit) lamp->SetActive(isLit);
    }
}

void TileRocketView::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(spr_rocket);
    FIELD(spr_tile);
}

void TileRocketView::SetColor(Colour tint) {
    if (spr_rocket) spr_rocket->SetColour(tint);
    if (spr_tile) spr_tile->SetColour(tint);
}
