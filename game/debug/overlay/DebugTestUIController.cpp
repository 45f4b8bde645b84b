/*
 * Connects the debug button to the settings page and keeps references to the current scene's
 * objects up to date. RefreshReferences takes the UIController and its tile view and hands the
 * view to the pages that need it. It runs on creation, after each scene load and whenever the
 * settings are opened.
 */
#include "game/debug/overlay/DebugTestUIController.h"

#include "engine/data/Binder.h"
#include "game/debug/overlay/Sheet.h"
#include "game/screens/root/UIController.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/TweenPosition.h"

REGISTER_COMPONENT(DebugTestUIController);

void DebugTestUIController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(view);
    FIELD(p_mp);
    FIELD(p_settings);
    FIELD(p_fps);
    FIELD(p_power);
    FIELD(p_start);
    FIELD(p_continue);
    FIELD(p_gameOver);
    FIELD(p_galleryGroup);
    FIELD(p_result);
    FIELD(p_shop);
    FIELD(p_ufo);
    FIELD(p_wheel);
    FIELD(btn_debug);
    FIELD(b_debugOpened, {.readOnly = true});
    FIELD(ui);
    binder.Method("ToggleDebug", this, &DebugTestUIController::ToggleDebug);
    binder.Method("CloseAll", this, &DebugTestUIController::CloseAll);
    binder.Method("d_debug", this, &DebugTestUIController::d_debug);
}

void DebugTestUIController::OnCreate() {
    Instance = this;
    // Matches the initial b_debugOpened, so that the first press opens the page.
    Sheet::Show(p_settings.parent, false);
    Sheet::Wire(btn_debug, [this] { ToggleDebug(); });
    p_start.Close();
    Scenes::OnLoaded.Add(this, &DebugTestUIController::OnSceneLoaded);
    RefreshReferences();
}

void DebugTestUIController::ToggleDebug() {
    b_debugOpened = !b_debugOpened;
    // Must come before Init, so that the settings page is set up with the current references.
    if (b_debugOpened) RefreshReferences();
    Sheet::Show(p_settings.parent, b_debugOpened);
    p_settings.Init(this);
    // Only opening is animated. When closing, or without a TweenPosition on the page, the method
    // ends here.
    auto* slide = b_debugOpened && p_settings.parent ? p_settings.parent->Get<TweenPosition>() : nullptr;
    if (!slide) return;
    slide->ResetToBeginning();
    slide->PlayForward();
}

void DebugTestUIController::RefreshReferences() {
    ui = UIController::Instance.Get();
    // Both references become null when there is no UIController, which also clears the copies in
    // the pages.
    view = ui ? ui->tileView : nullptr;
    p_power.view = p_result.view = p_galleryGroup.detail.view = view;
    p_settings.RefreshReferences();
}

void DebugTestUIController::d_debug() {
    if (!p_galleryGroup.detail.btn_close) return;
    auto& button = p_galleryGroup.detail.btn_close->Object().Add<GenericMenuViewBtn>();
    button.belongMenuView = "Gallery_Info";
    button.menuViewController = ui ? ui->viewController : nullptr;
    button.menuViewBtnType = "Generic";
}
