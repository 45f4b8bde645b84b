#include "game/ui/RichParts.h"

#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"
#include "game/model/player/PlayerData.h"

REGISTER_COMPONENT(RichParts);

void RichParts::OnEnable() {
    for (const Ref<SceneObject>& part : l_parts) part->SetActive(PlayerData::Instance().b_quality());
}

void RichParts::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(l_parts);
}
