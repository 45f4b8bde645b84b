#include "game/screens/world/globe/MapController.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Resources.h"
#include "engine/widgets/Layout.h"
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
    Layout::OnScreenResized.Add(this, &MapController::ReadLandBeside);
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
    ReadLandBeside();
    for (const auto& part : {uit_map, uit_left, uit_right})
        if (part) part->SetEnabled(false);  // until its picture has been read
    Play(profile->in_delay, profile->in_duration, true);
}

// Only for windows wider than 16:9, which the map doesn't fill.
void MapController::ReadLandBeside() {
    constexpr float MAX_MAP_ASPECT = 1.782f;
    mapProfile* profile = Find(_currentMap);
    if (!profile || !profile->t || profile->t_beside || Screen::Aspect() <= MAX_MAP_ASPECT) return;
    profile->t_beside = ReadMap("beside", profile->id);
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
        if (isAway || profile.id != _currentMap) profile.t = profile.t_beside = nullptr;
    }
    for (const auto& part : {uit_map, uit_left, uit_right})
        if (isAway && part) part->SetTexture(nullptr);
}

// Matches the field of view at every moment of a flight.
void MapController::OnLateFrame() {
    const Widget* globe = Object().GetInParents<Widget>();
    if (!globe || !ta_map) return;
    const float scale = static_cast<float>(globe->Height()) / MapFrame::SIDE * m_scale;
    ta_map->Object().SetLocalScale(scale);
    if (!uit_map) return;
    FadeEdges();
    ShowPictures();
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

// The map and the land beside it appear together.
void MapController::ShowPictures() {
    constexpr int OVERLAP = 30;  // the map's soft edges lie over the land
    const mapProfile* profile = Find(_currentMap);
    if (!profile || !profile->t || !uit_left || !uit_right) return;
    const bool isMapRead = profile->t->IsRead(), isLandRead = !profile->t_beside || profile->t_beside->IsRead();
    // Driven games wait, so that their pictures don't depend on the speed of the machine.
    if (!(isMapRead && isLandRead) && !Clock::IsManual()) return;
    const auto show = [](TextureWidget& widget, const TexturePtr& picture, const UvRect& part) {
        widget.SetTexture(picture);
        widget.SetPart(part);
        widget.SetEnabled(picture != nullptr);
        if (!picture) return;
        const float aspect = (part.f_right - part.f_left) * picture->Size().x / picture->Size().y;
        widget.SetSize(Maths::RoundToInt(MapFrame::SIDE * aspect), int(MapFrame::SIDE));
    };
    show(*uit_map, profile->t, {});
    show(*uit_left, profile->t_beside, {.f_right = 0.5f});
    show(*uit_right, profile->t_beside, {.f_left = 0.5f});
    const auto place = static_cast<float>((uit_map->Width() + uit_left->Width()) / 2 - OVERLAP);
    uit_left->Object().SetLocalPosition(Vec2{-place, 0});
    uit_right->Object().SetLocalPosition(Vec2{place, 0});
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
