// Debug commands of the screens: show both questions of a stage, with buttons that do nothing.

#include "engine/sound/SoundSource.h"
#include "game/model/sound/AudioSet.h"
#include "game/screens/root/UIController.h"
#include "game/screens/stages/StageDirector.h"

void UIController::d_gameOver() {
    AudioSet::playSFX("game_over");
    if (StageDirector* stages = StageDirector::Instance) stages->Kesh_LevelModeGameOver({}, {});
}

void UIController::d_exitGame() {
    if (StageDirector* stages = StageDirector::Instance) stages->Kesh_LevelModeExit({}, {});
}
