// The screens' hooks for developers: both questions of a stage, without anything behind their buttons.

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
