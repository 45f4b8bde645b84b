#include "game/ui/screens/root/UIController_Global.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Resources.h"
#include "engine/scene/Template.h"
#include "game/core/GameController.h"
#include "game/data/PlayerData.h"
#include "game/shell/InitializationController.h"
#include "game/shell/SceneLoader.h"
#include "game/themes/ThemeController.h"

REGISTER_COMPONENT(UIController_Global);

void UIController_Global::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("go_startBG", go_startBG);
}

void UIController_Global::OnFirstFrame() {
    if (!Ensure(SceneLoader::Instance, "start: no SceneLoader, so no theme can be loaded")) return;
    std::string theme = PlayerData::Instance().s_theme;
    if (!Resources::Has<Template>("scenes/game_" + theme)) theme = "US";
    ThemeController::s_theme = GameController::sceneTheme = theme;
    SceneLoader::Instance->LoadScenesImmediateAtStart([this] { StartRoutine(Game_Start(), "Game_Start"); },
                                                      {"game_" + theme});
}

Routine UIController_Global::Game_Start() {
    for (int i = 0; i < 3; ++i) co_await NextFrame{};
    if (InitializationController::Instance) InitializationController::Instance->Init2ndStage();
    co_await NextFrame{};
    if (GameController::Instance) GameController::Instance->Begin();
    if (go_startBG) go_startBG->SetActive(false);
}
