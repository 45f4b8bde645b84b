#include "game/ui/HighQualityOnly.h"

#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"
#include "game/model/player/PlayerData.h"

REGISTER_COMPONENT(HighQualityOnly);

void HighQualityOnly::OnEnable() {
    for (const Ref<SceneObject>& part : l_parts) part->SetActive(PlayerData::Instance().b_quality());
}

void HighQualityOnly::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(l_parts);
}
