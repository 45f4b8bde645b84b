#include "game/world/BuildingDetailDialog.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(BuildingDetailDialog);

void BuildingDetailDialog::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(b_isShowing);
}
