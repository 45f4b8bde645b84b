#pragma once

#include "engine/scene/Scenes.h"
#include "game/debug/overlay/ContinuePage.h"
#include "game/debug/overlay/FPSPage.h"
#include "game/debug/overlay/GalleryPageGroup.h"
#include "game/debug/overlay/GameOverPage.h"
#include "game/debug/overlay/MPPage.h"
#include "game/debug/overlay/PowerPage.h"
#include "game/debug/overlay/ResultPage.h"
#include "game/debug/overlay/SettingsPage.h"
#include "game/debug/overlay/ShopPage.h"
#include "game/debug/overlay/StartPage_MP.h"
#include "game/debug/overlay/UfoPage.h"
#include "game/debug/overlay/WheelPage.h"
#include "game/rules/SessionTypes.h"

class UIController;

// The debug button in the game and the page of switches that it opens. It also references the other pages; PagesHost
// opens and updates them.
//
// It exists longer than the scenes of countries, so references into them are looked up again after each change.
class DebugTestUIController : public Component {
public:
    using SettingsPage = ::SettingsPage;
    using MPPage = ::MPPage;
    using FPSPage = ::FPSPage;
    using PowerPage = ::PowerPage;
    using StartPage_MP = ::StartPage_MP;
    using ContinuePage = ::ContinuePage;
    using GameOverPage = ::GameOverPage;
    using GalleryPageGroup = ::GalleryPageGroup;
    using ResultPage = ::ResultPage;
    using ShopPage = ::ShopPage;
    using UfoPage = ::UfoPage;
    using WheelPage = ::WheelPage;

    static inline Ref<DebugTestUIController> Instance;

    Ref<TileViewController> view;
    MPPage p_mp;
    SettingsPage p_settings;
    FPSPage p_fps;
    PowerPage p_power;
    StartPage_MP p_start;
    ContinuePage p_continue;
    GameOverPage p_gameOver;
    GalleryPageGroup p_galleryGroup;
    ResultPage p_result;
    ShopPage p_shop;
    UfoPage p_ufo;
    WheelPage p_wheel;
    Ref<UIButtonColors> btn_debug;
    bool b_debugOpened = false;
    Ref<UIController> ui;

    void ToggleDebug();
    void CloseAll() { p_start.Close(); }
    void UpdateState(GameState) {}
    void d_debug();  // the close button of the details also closes a view of the game
    void RefreshReferences();

    void OnCreate() override;
    void OnEnable() override { Instance = this; }
    void Bind(Binder& binder) override;

private:
    void OnSceneLoaded(std::string, LoadMode) { RefreshReferences(); }
};
