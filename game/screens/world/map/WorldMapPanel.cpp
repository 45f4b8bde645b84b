#include "game/screens/world/map/WorldMapPanel.h"

#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "engine/draw/Atlas.h"
#include "engine/widgets/Layout.h"
#include "game/model/ads/AdsController.h"
#include "game/model/player/PlayerData.h"
#include "game/model/shell/ColorUtils.h"
#include "game/model/shell/ResourceController.h"
#include "game/model/themes/ThemeController.h"
#include "game/model/world/CountryBuildDataBuilder.h"
#include "game/screens/GameComponent.h"
#include "game/screens/TopBarBaseController.h"
#include "game/screens/root/UIController.h"
#include "game/screens/world/globe/GeoCamController.h"
#include "game/screens/world/map/BuildingLook.h"
#include "game/screens/world/map/TotalYieldPanel.h"
#include "game/screens/world/map/WorldMapBuilding.h"
#include "game/session/StageProgress.h"
#include "game/ui/TweenUtils.h"

REGISTER_COMPONENT(WorldMapPanel);

namespace {

constexpr Colour COLLECTABLE = Colour::Hex(0xF1AD11);

void Show(SceneObject* object, bool on) {
    if (object) object->SetActive(on);
}

void Pulse(UITweener* tweener, bool on) {
    if (!tweener || tweener->IsEnabled() == on) return;
    Tarvik::Utils::ResetTween(*tweener, 0);
    tweener->SetEnabled(on);
}

}  // namespace

void WorldMapPanel::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(btn_tip);
    FIELD(leftArrow);
    FIELD(rightArrow);
    FIELD(collectBtn);
    FIELD(spt_Collect);
    FIELD(anim_Collect);
    FIELD(simulator);
    FIELD(rightMark);
    FIELD(leftMark);
    FIELD(leftUpgradeNotif);
    FIELD(tweener_leftUpgradeNotif);
    FIELD(rightUpgradeNotif);
    FIELD(tweener_rightUpgradeNotif);
    FIELD(uiElements);
    FIELD(country);
    FIELD(spr_flag);
    FIELD(totalYield);
    FIELD(rewindTrans);
    FIELD(removeTrans);
    FIELD(renewTrans);
    FIELD(upgradeTrans);
    FIELD(back);
    FIELD(btn_own);
    FIELD(lbl_own);
    FIELD(spr_ownFlag);
    FIELD(go_yield);
    binder.Field("countries", d_countries);
    binder.Field("buildings", d_buildings);
    FIELD(m_countryID, {.readOnly = true});
    FIELD(BlackBg);
    FIELD(bg_RendererTexture);
    FIELD(panel_worldMap);
}

// --- lifetime

void WorldMapPanel::OnCreate() {
    GenericMenuViewComponent::OnCreate();
    Instance = this;
    IGlobePanel::Instance = this;
}

void WorldMapPanel::OnDestroy() {
    GenericMenuViewComponent::OnDestroy();
    if (IGlobePanel::Instance == this) IGlobePanel::Instance = nullptr;
    yieldOpening = geoTweening = false;
}

void WorldMapPanel::addListeners() {
    GenericMenuViewComponent::addListeners();
    GeoCamController::beforeEnterFade.Add(this, &WorldMapPanel::TweenGeo);
    GeoCamController::jumpOutFade.Add(this, &WorldMapPanel::StopGeoTween);
    AdsController::OnShowBanner.Add(this, &WorldMapPanel::Hide);
    TotalYieldPanel::OnOpen.Add(this, &WorldMapPanel::OpenYield);
    TotalYieldPanel::OnGranted.Add(this, &WorldMapPanel::RefreshUI);
    TotalYieldPanel::OnClose.Add(this, &WorldMapPanel::CloseYield);
    OnLeaveAtOnce.Add(this, &WorldMapPanel::BackWithOutAnim);
    Listen(UIController::OnShowCountry, &WorldMapPanel::OpenAtCountry);
    Layout::OnScreenResized.Add(this, &WorldMapPanel::HandleResize);

    // A second flight can't start while one is running.
    const auto bind = [](const Ref<GenericMenuViewBtn>& button, std::function<void()> action) {
        button->SetCallback([action = std::move(action)] {
            if (!IsGeoTweening()) action();
        });
    };
    bind(leftArrow, [this] { ChangeThemeLeft(); });
    bind(rightArrow, [this] { ChangeThemeRight(); });
    bind(collectBtn, [this] { Collect(); });
    bind(back, [this] { Back(); });
    bind(btn_tip, [] { UIController::Instance->Tip2Map(); });
    bind(btn_own, [this] { OpenAtCountry(ThemeController::s_theme, false); });
}

void WorldMapPanel::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    yieldOpening = false;
    if (GameComponent::Instance) GameComponent::Instance->DisableTrail();
    ChooseAnchors();
    Show(go_yield, false);
    anim->Finish("openYield", false);

    auto& countries = PlayerData::Instance().countryBuildingData;
    if (!countries) return;
    countries->CalculateUnlock();
    for (auto& [code, cells] : d_buildings) {
        for (size_t i = 0; i < cells.size(); ++i)
            cells[i]->Init(countries->GetSingleBuildInfo(code, static_cast<int>(i)));
    }
    ReportNetAdsState();
}

// Adapts the globe's picture to the new window size. On the way back to the title this happens automatically.
void WorldMapPanel::HandleResize() {
    if (isShowing() && !IsGeoTweening()) ChooseAnchors();
}

void WorldMapPanel::OnBeginHide() {
    GenericMenuViewComponent::OnBeginHide();
    if (GameComponent::Instance) GameComponent::Instance->EnableTrail();
}

// No banner is shown on the map.
void WorldMapPanel::Hide() {
    if (isShowing()) AdsController::HideBanner();
}

// --- the country

std::vector<BuildingInfo>& WorldMapPanel::BuildingsOf(const std::string& code) {
    static std::vector<BuildingInfo> none;
    auto& countries = PlayerData::Instance().countryBuildingData;
    CountryInfo* info = countries ? countries->GetCountryInfo(code) : nullptr;
    return info ? info->buildingInfo : none;
}

void WorldMapPanel::ActivateElements(bool active) {
    if (active) ShowCountry();
    for (const Ref<SceneObject>& element : uiElements) Show(element, active);
    if (!active) return;
    FillKeyboardMenu();
    RefreshUI();
    anim->Play("open");
    constexpr float POP_IN_INTERVAL = 0.05f;  // seconds between two buildings
    float delay = 0;
    for (const Ref<WorldMapBuilding>& cell : d_buildings[m_countryID])
        cell->PopIn(std::exchange(delay, delay + POP_IN_INTERVAL));
}

void WorldMapPanel::FillKeyboardMenu() {
    if (yieldOpening) return m_keys.Refill({totalYield->closeBtn, totalYield->adBtn}, KeyboardMatrix::Both());
    m_keys.Refill({back, leftArrow, rightArrow, btn_tip});
    for (const Ref<WorldMapBuilding>& cell : d_buildings[m_countryID]) m_keys.Add(cell->btn_ui);
    m_keys.Add(collectBtn, KeyboardMatrix().SetPriority(1));
}

void WorldMapPanel::ShowCountry() {
    for (const auto& [code, parent] : d_countries) Show(parent, code == m_countryID);
    ReleaseOthers();
}

// Their textures are loaded again when they are shown.
void WorldMapPanel::ReleaseOthers() const {
    for (Atlas* atlas : Atlas::All()) {
        const std::string& name = atlas->Name();
        const bool isCountry = name.starts_with("theme_");
        const bool isShown = name.ends_with(m_countryID) || name.ends_with(ThemeController::s_theme);
        if (isCountry && !isShown) atlas->Release();
    }
}

void WorldMapPanel::RefreshUI() {
    country->SetText(ResourceController::GetThemeText(m_countryID));
    if (spr_flag) spr_flag->SetSpriteName(ResourceController::GetFlagName(m_countryID));

    ShowOwnCountry();
    RefreshCollectColor();
    ShowNeighbour(m_lastCountryID, leftMark, leftUpgradeNotif, tweener_leftUpgradeNotif);
    ShowNeighbour(m_nextCountryID, rightMark, rightUpgradeNotif, tweener_rightUpgradeNotif);
}

void WorldMapPanel::ShowOwnCountry() {
    const std::string& own = ThemeController::s_theme;
    const auto& countries = PlayerData::Instance().countryBuildingData;
    const auto& stages = CountryBuildDataBuilder::stageBuildLvMap();
    const auto found = stages.find(own);
    const int first = found == stages.end() ? 0 : std::ranges::min(found->second);
    const bool isWaiting = own != m_countryID && first > 0 && first <= LevelModeProcess::LevelMaxCount && countries &&
                           !countries->IsCountryUnLockedBuilding(own);
    btn_own->Object().SetActive(isWaiting);
    if (!isWaiting) return;
    std::string stage = Texts::Get("STAGE X");
    if (const size_t number = stage.find('X'); number != std::string::npos)
        stage.replace(number, 1, std::to_string(first));
    lbl_own->SetText(Format::Text(Texts::Get("named_value"), ResourceController::GetThemeText(own), stage));
    spr_ownFlag->SetSpriteName(ResourceController::GetFlagName(own));
}

void WorldMapPanel::RefreshCollectColor() {
    bool isCollectable = false;
    for (BuildingInfo& building : BuildingsOf(m_countryID)) isCollectable |= building.CanCollect();
    spt_Collect->SetColour(isCollectable ? COLLECTABLE : ColorUtils::GrayColor());
    collectBtn->SetPressable(isCollectable);
    if (anim_Collect->IsEnabled() == isCollectable) return;
    Tarvik::Utils::ResetTween(*anim_Collect, 0);
    anim_Collect->SetEnabled(isCollectable);
}

// Stores fill by the clock, also while a card or another window covers the map.
void WorldMapPanel::OnFrame() {
    GenericMenuViewComponent::OnFrame();
    if (isShowing()) RefreshCollectColor();
}

// The badge is static if a star can be upgraded with merges, and animated if the player can pay for an upgrade.
void WorldMapPanel::ShowNeighbour(const std::string& code, SceneObject* mark, SceneObject* badge, UITweener* pulse) {
    std::vector<BuildingInfo>& buildings = BuildingsOf(code);
    const auto any = [&buildings](auto test) {
        return std::ranges::any_of(buildings, [&test](const BuildingInfo& b) { return !b.IsBuildLock() && test(b); });
    };
    Show(mark, isMapCanCollect(code));
    Show(badge, any([](const BuildingInfo& b) { return b.MergeEnough() || b.CanUpgradeLevel(); }));
    Pulse(pulse, any([](const BuildingInfo& b) { return b.CanUpgradeStar() || b.CanUpgradeLevel(); }));
}

// Called when another screen opens the map.
void WorldMapPanel::OpenAtCountry(const std::string& code, bool direct) {
    if (!GeoCamController::Instance) return;
    ActivateElements(false);
    GeoCamController::Instance->FocusTargetGeoPoint(code, [this] { ActivateElements(true); }, direct);
}

void WorldMapPanel::ChangeTheme(bool reversedOrder) {
    if (!GeoCamController::Instance) return;
    GeoCamController::Instance->focusNextGeoPoint([this] { ActivateElements(false); },
                                                  [this] { ActivateElements(true); }, reversedOrder, false);
}

void WorldMapPanel::RefreshTopUIData() {
    if (TopBarBaseController::Instance) TopBarBaseController::Instance->RefreshTopUIData();
}

// --- collecting

void WorldMapPanel::Collect() {
    if (!isShowing()) return;
    std::vector<BuildingRef> buildings;
    std::vector<MapReward> rewards, merged;
    for (BuildingInfo& building : BuildingsOf(m_countryID)) {
        if (!building.CanCollect()) continue;
        const std::optional<WorldMapReward> kind = BuildingLook::KindOf(building.giftType);
        if (!kind) continue;
        const MapReward reward{*kind, building.CurrentCollectNum()};
        buildings.emplace_back(&building);
        rewards.push_back(reward);
        const auto same = std::ranges::find(merged, reward.rewardType, &MapReward::rewardType);
        if (same == merged.end())
            merged.push_back(reward);
        else
            same->rewardNum += reward.rewardNum;
    }
    if (buildings.empty()) return;
    totalYield->Init(std::move(rewards), std::move(merged), std::move(buildings));
    ReportVantorWorldMapClick();
    UIController::Instance->SetNotifications();
}

void WorldMapPanel::OpenYield() {
    yieldOpening = true;
    FillKeyboardMenu();
    Show(go_yield, true);
    anim->Play("openYield");
}

void WorldMapPanel::CloseYield() {
    if (BlackBg->Alpha() == 0) return;
    yieldOpening = false;
    FillKeyboardMenu();
    anim->Play("closeYield", true, [this] { Show(go_yield, yieldOpening); });
}

// --- for the globe's camera

void WorldMapPanel::ActiveSimulator(bool active) { Show(simulator, active); }

void WorldMapPanel::ChangeCountryID(const std::string& countryID, const std::string& nextCountryID,
                                    const std::string& lastCountryID) {
    m_countryID = countryID;
    m_nextCountryID = nextCountryID;
    m_lastCountryID = lastCountryID;
    ReportVantorWorldMapShow(countryID);
}

bool WorldMapPanel::PickBuildings(const std::string& countryID) {
    const auto found = d_buildings.find(countryID);
    if (found == d_buildings.end() || found->second.empty()) return false;
    for (const Ref<WorldMapBuilding>& cell : found->second) cell->AddCamCallBack();
    return true;
}

void WorldMapPanel::OpenWorldMap() {
    UIController* screens = UIController::Instance;
    if (!screens || screens->currentView() == "Kesh_WorldMapPanel") return;
    screens->AddViewOnTop(UIView::Kesh_WorldMapPanel);
}
