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
    FIELD(b_followsLight);
}

void TitleTown::OnCreate() {
    LoadController::OnStartCleanup.Add(this, &TitleTown::Clear);
    ThemeController::OnFinishChangingTheme.Add(this, &TitleTown::Build);
}

void TitleTown::Clear() {
    for (SceneObject* part : Object().Children()) part->Destroy();
    m_light.Clear();
    s_theme.clear();
}

void TitleTown::OnFrame() {
    m_light.Update();
    if (s_given.empty() || s_given == s_theme) return;
    // Driven games wait, so that their pictures don't depend on the speed of the machine.
    const Atlas* atlas = Atlas::Find("theme_" + s_given);
    if (atlas && (atlas->GetTexture()->IsRead() || Clock::IsManual())) Build();
}

void TitleTown::Build() {
    constexpr int FIRST_ORDER = -100;
    const ResourceController* pictures = ResourceController::Instance;
    const std::string theme = s_given.empty() ? ThemeController::GetTheme() : s_given;
    if (!pictures || !IsActiveAndEnabled() || s_theme == theme) return;
    Clear();
    s_theme = theme;

    int order = FIRST_ORDER;
    for (const Place& place : l_places) {
        Add(pictures->GetTileSprite(s_theme, place.i_level), place, order++, TownLight::Part::Ground);
        Add(pictures->GetBuildingSprite(s_theme, place.i_level), place, order++, TownLight::Part::Building);
        if (!b_followsLight) continue;
        Add(pictures->GetBuildingLightSprite(s_theme, place.i_level), place, order++, TownLight::Part::Windows);
    }
    m_light.Update();
}

void TitleTown::Add(const Sprite* sprite, const Place& place, int order, TownLight::Part part) {
    constexpr float CELL_OFFSET = 72;  // in every picture
    if (!sprite) return;
    SceneObject& object = SceneObject::Make("Part", &Object());
    object.SetLocalPosition(place.v2_position + Vec2{0, CELL_OFFSET});
    auto& picture = object.Add<Sprite2DWidget>();
    picture.SetSprite(sprite);
    picture.UseNaturalSize();
    picture.SetOrder(order);
    if (b_followsLight) m_light.Add(picture, part);
}
