#include "game/screens/TitleTown.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/draw/Atlas.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Pictures.h"
#include "game/model/shell/LoadController.h"
#include "game/model/shell/ResourceController.h"
#include "game/model/themes/ThemeController.h"

REGISTER_COMPONENT(TitleTown);

void TitleTown::Place::Bind(Binder& binder) {
    binder.Field("level", i_level);
    binder.Field("position", v2_position);
}

void TitleTown::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("places", l_places);
}

void TitleTown::OnCreate() {
    LoadController::OnStartCleanup.Add(this, &TitleTown::Clear);
    ThemeController::OnFinishChangingTheme.Add(this, &TitleTown::Build);
}

void TitleTown::Clear() {
    for (SceneObject* part : Object().Children()) part->Destroy();
    s_theme.clear();
}

void TitleTown::OnFrame() {
    if (s_given.empty() || s_given == s_theme) return;
    // Driven games wait, so that their pictures don't depend on the speed of the machine.
    const Atlas* atlas = Atlas::Find("theme_" + s_given);
    if (atlas && (atlas->GetTexture()->IsRead() || Clock::IsManual())) Build();
}

void TitleTown::Build() {
    constexpr float CELL_OFFSET = 72;  // in every picture
    constexpr int FIRST_ORDER = -100;
    const ResourceController* pictures = ResourceController::Instance;
    const std::string theme = s_given.empty() ? ThemeController::GetTheme() : s_given;
    if (!pictures || !IsActiveAndEnabled() || s_theme == theme) return;
    Clear();
    s_theme = theme;

    int order = FIRST_ORDER;
    for (const Place& place : l_places) {
        for (const Sprite* sprite :
             {pictures->GetTileSprite(s_theme, place.i_level), pictures->GetBuildingSprite(s_theme, place.i_level)}) {
            SceneObject& part = SceneObject::Make("Part", &Object());
            part.SetLocalPosition(place.v2_position + Vec2{0, CELL_OFFSET});
            auto& picture = part.Add<Sprite2DWidget>();
            picture.SetSprite(sprite);
            picture.UseNaturalSize();
            picture.SetOrder(order++);
        }
    }
}
