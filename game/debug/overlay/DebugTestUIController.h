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

// The developers' button above the game and the page of switches that it opens. It also holds the other pages;
// PagesHost opens them and runs their steps.
//
// It outlives the places in which it is used: whatever belongs to one is found again in the next.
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
    void d_debug();  // the detail's close button closes a view of the game, too
    void FindAgain();

    void OnCreate() override;
    void OnEnable() override { Instance = this; }
    void Bind(Binder& binder) override;

private:
    void OnSceneLoaded(std::string, LoadMode) { FindAgain(); }
};
