#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Pictures.h"
#include "game/model/world/ByCountry.h"
#include "game/model/world/WorldMapState.h"
#include "game/screens/world/globe/IGlobePanel.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"
#include "game/ui/UITweener.h"

#include <functional>
#include <string>
#include <vector>

class BuildingInfo;
class TotalYieldPanel;
class WorldMapBuilding;

// The world map: one country with its buildings. Arrow buttons fly to the next country; the large button collects
// everything from the buildings.
//
// Controlled by the globe's camera, which opens the view, sets the next country and reports its arrival. Buttons and
// buildings are hidden while the camera moves.
//
// Sources: WorldMapPanel.cpp, ...Back (closing), ...Reports (analytics).
class WorldMapPanel : public GenericMenuViewComponent, public IGlobePanel, public WorldMapState {
public:
    static inline Ref<WorldMapPanel> Instance;

    // --- buttons
    Ref<GenericMenuViewBtn> btn_tip, leftArrow, rightArrow, collectBtn, back;
    Ref<SpriteWidget> spt_Collect;
    Ref<UITweener> anim_Collect;
    Ref<SceneObject> leftMark, rightMark;  // something can be collected in the neighbouring country
    Ref<SceneObject> leftUpgradeNotif, rightUpgradeNotif;
    Ref<UITweener> tweener_leftUpgradeNotif, tweener_rightUpgradeNotif;

    Ref<Label> country;
    Ref<SpriteWidget> spr_flag;
    // While the player's own country has no building yet: the stage that brings the first one. A tap flies there.
    Ref<GenericMenuViewBtn> btn_own;
    Ref<Label> lbl_own;
    Ref<SpriteWidget> spr_ownFlag;
    std::vector<Ref<SceneObject>> uiElements;  // hidden while the camera moves
    ByCountry<Ref<SceneObject>> d_countries;   // parents of the buildings; one is active
    ByCountry<std::vector<Ref<WorldMapBuilding>>> d_buildings;

    // --- collecting
    Ref<TotalYieldPanel> totalYield;
    Ref<SceneObject> rewindTrans, removeTrans, renewTrans, upgradeTrans;  // targets of flying tools
    Ref<SceneObject> go_yield;  // the dialog that collects everything, while open
    Ref<SpriteWidget> BlackBg;

    // --- the globe
    Ref<SceneObject> simulator;  // active while the globe moves
    Ref<TextureWidget> bg_RendererTexture;
    Ref<Panel> panel_worldMap;

    std::string m_countryID, m_nextCountryID, m_lastCountryID;

    void ActivateElements(bool active);
    void RefreshUI();
    void RefreshCollectColor();
    void RefreshTopUIData();
    void ChangeThemeLeft() { ChangeTheme(true); }
    void ChangeThemeRight() { ChangeTheme(false); }

    void Collect();
    void OpenYield();
    void CloseYield();

    // --- closing
    void Back();
    void BackWithOutAnim(std::function<void()> afterReset);  // closes two views: a dialog and the map
    void ResetAnchor();
    void FillScreen();
    void UpdateAnchorParams(float ratio);

    // --- for the globe's camera
    void ActiveSimulator(bool active) override;
    void ChangeCountryID(const std::string& countryID, const std::string& nextCountryID,
                         const std::string& lastCountryID) override;
    bool PickBuildings(const std::string& countryID) override;
    void OpenWorldMap() override;

    void OnBack() override;
    void OnEnter() override { m_keys.PressMain(); }
    bool WaitsForChoice() const override { return false; }
    void addListeners() override;
    void OnBeginShow() override;
    void OnFrame() override;
    void OnBeginHide() override;
    void OnFinishHide() override;
    void OnCreate() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    static std::vector<BuildingInfo>& BuildingsOf(const std::string& code);
    void ShowCountry();
    void FillKeyboardMenu();
    void ReleaseOthers() const;
    void ShowOwnCountry();
    void ShowNeighbour(const std::string& code, SceneObject* mark, SceneObject* badge, UITweener* pulse);
    void ChangeTheme(bool reversedOrder);
    void TweenGeo() { geoTweening = true; }
    void StopGeoTween() { geoTweening = false; }
    void Hide();
    void OpenAtCountry(const std::string& code, bool direct);
    void ChooseAnchors();
    void HandleResize();

    void FadeEarth(float seconds);
    void ShowEarth(bool on) const;
    void LeaveToTitle();

    bool isMapCanCollect(const std::string& code) const;
    void ReportVantorWorldMapShow(const std::string& code) const;
    void ReportVantorWorldMapClick() const;
    void ReportNetAdsState() const;

    int nowBottom = 0, nowTop = 0, nowSide = 0;  // position of the globe's picture on its way back to the title
};
