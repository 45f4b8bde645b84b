#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "game/screens/world/globe/Earth.h"
#include "game/screens/world/globe/GeoCamController.h"
#include "game/screens/world/globe/GeoEffect.h"
#include "game/screens/world/globe/GeoPoint.h"
#include "game/screens/world/globe/GeoPointSystem.h"
#include "tests/game/model/player/RecordFixture.h"

namespace {

constexpr std::array KINDS{GeoEffectType::Diamond, GeoEffectType::Remove, GeoEffectType::Reconstruct,
                           GeoEffectType::Upgrade, GeoEffectType::Rewind, GeoEffectType::Ticket};

// A new player's globe with two countries, US and UK, which have all six effects each.
class CountryPoints : public RecordFixture {
protected:
    void SetUp() override {
        RecordFixture::SetUp();
        Start();
        SceneObject& root = SceneObject::Make("Points", nullptr, false);
        m_system = &root.Add<GeoPointSystem>();
        for (const char* id : {"US", "UK"}) {
            GeoPoint& point = SceneObject::Make(id, &root).Add<GeoPoint>();
            point.ID = id;
            m_system->geoPoints.push_back(&point);
            for (const GeoEffectType kind : KINDS) {
                SceneObject& object = SceneObject::Make("Effect", &point.Object());
                GeoEffect& effect = object.Add<GeoEffect>();
                effect.type = kind;
                effect.particle = &object.Add<ParticleSystem>();
                effect.particle->m_settings.b_playsWhenEnabled = false;
                effect.particle->m_settings.b_loops = true;
                point.effects.push_back(&effect);
            }
        }
        root.SetActive(true);
    }
    static BuildingInfo& Open(std::string_view country, int index, int stars) {
        BuildingInfo& building = *PlayerData::Instance().countryBuildingData->GetSingleBuildInfo(country, index);
        building.SetIsBuildLock(false);
        while (building.starLevel < stars) building.UPStar();
        return building;
    }
    // Returns the active effects of a country, three letters each.
    std::string Playing(int point) const {
        std::string names;
        for (const Ref<GeoEffect>& effect : m_system->geoPoints[size_t(point)]->effects) {
            if (effect->particle->IsPlaying()) names += NamesOf(effect->type)[size_t(effect->type)].substr(0, 3);
        }
        return names;
    }

    GeoPointSystem* m_system = nullptr;
};

TEST_F(CountryPoints, ShowWhatThePlayerHasBuilt) {
    m_system->AllowAllEffects();
    EXPECT_EQ(m_system->geoPoints[0]->prosperity, 0);
    EXPECT_EQ(Playing(0), "");

    Open("US", 0, 2), Open("US", 1, 1), Open("US", 2, 1);
    std::vector<std::string> kinds;
    for (int i = 0; i < 3; ++i) {
        kinds.push_back(PlayerData::Instance().countryBuildingData->GetSingleBuildInfo("US", i)->giftType);
    }
    m_system->AllowAllEffects();
    EXPECT_FLOAT_EQ(m_system->geoPoints[0]->prosperity, 7.0f / 36);
    EXPECT_EQ(m_system->geoPoints[1]->prosperity, 0);
    EXPECT_NE(Playing(0), "") << kinds[0];
    EXPECT_EQ(Playing(1), "");

    for (int i = 0; i < 6; ++i) Open("UK", i, 5);
    m_system->AllowAllEffects();
    EXPECT_FLOAT_EQ(m_system->geoPoints[1]->prosperity, 1);

    // All effects stop, including rare ones.
    m_system->DisAllowAllEffects();
    EXPECT_EQ(Playing(0) + Playing(1), "");
}

TEST_F(CountryPoints, RestWhileTheCameraIsNear) {
    GeoPoint& point = *m_system->geoPoints[0];
    m_system->allowEffects("US", {GeoEffectType::Diamond}, true);
    EXPECT_EQ(Playing(0), "Dia");
    GeoCamController::OnGeoCamSwitchDistantView(false);
    EXPECT_EQ(Playing(0), "");
    m_system->allowEffects("US", {GeoEffectType::Ticket}, true);
    point.setEffectPower(GeoEffectType::Rewind, 1);
    EXPECT_EQ(Playing(0), "");
    GeoCamController::OnGeoCamSwitchDistantView(true);
    EXPECT_EQ(Playing(0), "DiaTic");

    // Hidden while a game is played, then shown again.
    point.Object().SetActive(false);
    EXPECT_EQ(Playing(0), "");
    point.Object().SetActive(true);
    EXPECT_EQ(Playing(0), "DiaTic");
}

TEST_F(CountryPoints, PowerIsTheNumberOfParticles) {
    GeoEffect& effect = *m_system->geoPoints[0]->effects[0];
    for (const auto& [power, rate] : {std::pair{0.0f, 0.25f}, {1.0f, 2.0f}, {7.0f, 2.0f}, {-1.0f, 0.25f}}) {
        m_system->setEffectPower("US", GeoEffectType::Diamond, power);
        EXPECT_FLOAT_EQ(effect.particle->m_settings.f_rate, rate) << power;
    }
}

TEST_F(CountryPoints, RefuseAnImpossibleProsperity) {
    int raised = 0;
    GeoPoint::OnProsperityUpdated.Add(m_system, [&](GeoPoint*, float) { ++raised; });
    GeoPoint& point = *m_system->geoPoints[0];
    m_system->setProsperity("US", 1);
    const int errors = Log::Count(Log::Level::Error);
    for (const float wrong : {1.0001f, -0.1f, std::nanf("")}) {
        m_system->setProsperity("US", wrong);
        point.setProsperity(wrong);
    }
    EXPECT_EQ(Log::Count(Log::Level::Error), errors + 6);
    EXPECT_EQ(Log::LastText(), "! Prosperity must be between 0 & 1");
    EXPECT_EQ(point.prosperity, 1);
    m_system->setProsperity("nowhere", 0.5f);
    EXPECT_EQ(raised, 1);
}

}  // namespace
