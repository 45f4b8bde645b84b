#include "game/screens/world/globe/MapController.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Resources.h"
#include "game/screens/world/globe/MapFrame.h"

REGISTER_COMPONENT(MapController);

namespace {

// `kind`: "map" or "beside".
TexturePtr ReadMap(const char* kind, const std::string& id) {
    const std::string name = fmt::format("world/{}_{}.png", kind, id);
    const auto file = Resources::FindFile(name);
    if (!Ensure(file.has_value(), "globe: map '{}' not found", name)) return nullptr;
    return Texture::FromFile(name, file->string(), {});
}

}  // namespace

void MapController::OnCreate() {
    if (_Instance) return Object().Destroy();
    _Instance = this;
    init();
    if (ta_map) ta_map->AddOnFinished([this] { ReleaseUnusedMaps(); });
}

void MapController::OnDestroy() {
    if (_Instance == this) _Instance = nullptr;
}

// If a country has several entries, the first one is used.
void MapController::init() {
    for (mapProfile& profile : l_mapProfile) _d_mapProfile.emplace(profile.id, &profile);
}

void MapController::reInit() {
    _d_mapProfile.clear();
    init();
}

mapProfile* MapController::Find(const std::string& id) const {
    const auto found = _d_mapProfile.find(id);
    return found == _d_mapProfile.end() ? nullptr : found->second;
}

// If the texture is missing, the globe stays visible, and the map's objects are shown all the same.
void MapController::mapTransition(const std::string& id) {
    mapProfile* profile = Find(id);
    if (!profile) return Log::Info("No target id: {}", id);
    if (mapProfile* last = Find(_currentMap); last && last != profile && last->content) last->content->SetActive(false);
    _currentMap = id;
    if (profile->content) profile->content->SetActive(true);
    if (!profile->t) profile->t = ReadMap("map", id);
    if (uit_map) {
        uit_map->SetTexture(profile->t);
        uit_map->SetEnabled(profile->t != nullptr);
    }
    Play(profile->in_delay, profile->in_duration, true);
}

void MapController::mapTransitionOut() { Leave(false); }
void MapController::mapTransitionOutWithOutDur() { Leave(true); }

void MapController::Leave(bool atOnce) {
    const mapProfile* profile = Find(_currentMap);
    if (!profile) return;
    if (profile->content) profile->content->SetActive(false);
    Play(atOnce ? 0 : profile->out_delay, atOnce ? 0 : profile->out_duration, false);
}

void MapController::Play(float delay, float duration, bool forward) {
    if (!ta_map) return;
    ta_map->delay = delay;
    ta_map->duration = duration;
    ta_map->Play(forward);
}

// Six maps use about 40 MB, so only the visible one is kept in memory.
void MapController::ReleaseUnusedMaps() {
    const bool isAway = ta_map && ta_map->tweenFactor() <= 0;
    for (mapProfile& profile : l_mapProfile) {
        if (!isAway && profile.id == _currentMap) continue;
        profile.t = profile.t_beside = nullptr;
        profile.b_hasReadBeside = false;
    }
    for (const auto& widget : {uit_map, uit_left, uit_right}) {
        if (isAway && widget) widget->SetTexture(nullptr);
    }
}

// Matches the field of view at every moment of a flight.
void MapController::OnLateFrame() {
    const Widget* globe = Object().GetInParents<Widget>();
    if (!globe || !ta_map) return;
    const float scale = static_cast<float>(globe->Height()) / MapFrame::SIDE * m_scale;
    ta_map->Object().SetLocalScale(scale);
    const Texture* picture = uit_map ? uit_map->GetTexture().get() : nullptr;
    if (!picture || !picture->IsRead() || picture->Size().y <= 0) return;
    uit_map->SetSize(Maths::RoundToInt(MapFrame::SIDE * picture->Size().x / picture->Size().y), int(MapFrame::SIDE));
    FadeEdges();
    ShowLandBeside();
}

// Windows taller than the map show the planet above and below it.
void MapController::FadeEdges() {
    constexpr float MAX_FADE = 160;
    const float fade = std::min(MapFrame::ScreenSize().y - MapFrame::SIDE, MAX_FADE);
    if (fade <= 0) return uit_map->SetSharedMaterial(nullptr);
    if (!m_edgeMaterial) m_edgeMaterial = std::make_shared<Material>("countryMap");
    m_edgeMaterial->SetFloat("fade", fade / MapFrame::SIDE);
    uit_map->SetSharedMaterial(m_edgeMaterial);
}

// Windows wider than 16:9 also show the land beside the map, whose soft edges lie over it.
void MapController::ShowLandBeside() {
    constexpr float WIDEST = 1.782f, OVERLAP = 30;  // the aspect of the widest window that the map fills; units
    mapProfile* profile = Find(_currentMap);
    if (!uit_left || !uit_right || !profile) return;
    if (Screen::Aspect() > WIDEST && !std::exchange(profile->b_hasReadBeside, true))
        profile->t_beside = ReadMap("beside", profile->id);
    const TexturePtr& land = profile->t_beside;
    const bool isRead = land && land->IsRead() && land->Size().y > 0;
    const float width = isRead ? MapFrame::SIDE * land->Size().x / land->Size().y / 2 : 0;
    const float place = (static_cast<float>(uit_map->Width()) + width) / 2 - OVERLAP;
    for (TextureWidget* side : {uit_left.Get(), uit_right.Get()}) {
        const bool isLeft = side == uit_left.Get();
        side->SetTexture(isRead ? land : nullptr);
        side->SetEnabled(isRead);
        side->SetPart({.f_left = isLeft ? 0 : 0.5f, .f_right = isLeft ? 0.5f : 1});
        side->SetSize(Maths::RoundToInt(width), int(MapFrame::SIDE));
        side->Object().SetLocalPosition(Vec2{isLeft ? -place : place, 0});
    }
}

void MapController::reset() {
    if (ta_map) ta_map->ResetToBeginning();
}

void MapController::testAnimation() {
    reInit();
    mapTransition(testMap);
}

void mapProfile::Bind(Binder& binder) {
    FIELD(id);
    FIELD(content);
    FIELD(in_delay);
    FIELD(in_duration);
    FIELD(out_delay);
    FIELD(out_duration);
}

void MapController::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("mapProfile", l_mapProfile);
    FIELD(ta_map);
    FIELD(uit_map);
    FIELD(uit_left);
    FIELD(uit_right);
    FIELD(testMap);
    binder.Method("resetMap", this, &MapController::resetMap);
    binder.Method("reInit", this, &MapController::reInit);
    binder.Method("testAnimation", this, &MapController::testAnimation);
}
