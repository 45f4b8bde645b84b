#include "game/screens/stages/map/KeshStageMapCongratulation.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Resources.h"
#include "game/model/shell/ResourceController.h"
#include "game/screens/world/globe/Earth.h"
#include "game/screens/world/globe/GeoPointSystem.h"

REGISTER_COMPONENT(KeshStageMapCongratulation);

void KeshStageMapCongratulation::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(btn_close);
    FIELD(btn_go);
    FIELD(lbl_name);
    FIELD(usp_build);
    FIELD(usp_ground);
    FIELD(country, {.readOnly = true});
}

void KeshStageMapCongratulation::OnCreate() {
    if (Ensure(btn_close, "btn_close is null")) btn_close->SetCallback([this] { DoClose(); });
    if (Ensure(btn_go, "btn_go is null")) btn_go->SetCallback([this] { Go(); });
}

void KeshStageMapCongratulation::Init(const std::string& buildname, const std::string& iconpath,
                                      const std::string& tgt_country) {
    constexpr int MAX_WIDTH = 144;
    lbl_name->SetText(buildname);
    const auto building = Resources::Load<Sprite>(iconpath);
    usp_build->SetSprite(building.get());
    usp_build->UseNaturalSize();
    if (ResourceController::Instance)
        usp_ground->SetSprite(ResourceController::Instance->GetTileSprite(tgt_country, 1));
    usp_ground->UseNaturalSize();
    const int width = usp_build->Width();
    const float scale = width > MAX_WIDTH ? static_cast<float>(MAX_WIDTH) / static_cast<float>(width) : 1;
    for (const Ref<Sprite2DWidget>& part : {usp_build, usp_ground}) part->Object().SetLocalScale(scale);
    country = tgt_country;
}

void KeshStageMapCongratulation::DoClose() {
    if (const auto close = std::exchange(OnClose, nullptr)) close();
}

// Prevents ships and planes from crossing the globe meanwhile.
void KeshStageMapCongratulation::OnInitGlobalUI(const std::string& /*countryName*/, int /*buildIndex*/,
                                                BuildingInfo* /*buildingInfo*/) {
    if (GeoPointSystem::Instance) GeoPointSystem::Instance->DisAllowAllEffects();
    if (Earth::Instance) Earth::Instance->DisAllowEffects();
}

// The dialog stays open and is closed when the player returns.
void KeshStageMapCongratulation::Go() {
    if (!Ensure(!country.empty(), "stage map: the building has no country")) country = "US";
    if (OnGo) OnGo(country);
}
