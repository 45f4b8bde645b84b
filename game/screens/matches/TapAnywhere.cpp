#include "game/screens/matches/TapAnywhere.h"

#include "engine/data/Binder.h"
#include "game/screens/matches/MPScreen.h"

REGISTER_COMPONENT(TapAnywhere);

void TapAnywhere::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(screen);
}

void TapAnywhere::OnClick() { screen->FinishMotion(); }
