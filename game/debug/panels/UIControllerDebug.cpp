// The screens' hooks for developers: both questions of a stage, without anything behind their buttons.

#include "engine/sound/SoundSource.h"
#include "game/sound/AudioSet.h"
#include "game/stage/StageDirector.h"
#include "game/ui/screens/root/UIController.h"

void UIController::d_gameOver() {
    AudioSet::playSFX("game_over");
    if (StageDirector* stages = StageDirector::Instance) stages->Kesh_LevelModeGameOver({}, {});
}

void UIController::d_exitGame() {
    if (StageDirector* stages = StageDirector::Instance) stages->Kesh_LevelModeExit({}, {});
}
