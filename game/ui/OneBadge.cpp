#include "game/ui/OneBadge.h"

#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Widget.h"

REGISTER_COMPONENT(OneBadge);

void OneBadge::OnLateFrame() {
    bool isFree = true;
    for (const Ref<SceneObject>& badge : l_badges) {
        if (!badge || !badge->IsActiveSelf()) continue;
        if (auto* picture = badge->Get<Widget>()) picture->SetEnabled(isFree);
        isFree = false;
    }
}

void OneBadge::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(l_badges);
}
