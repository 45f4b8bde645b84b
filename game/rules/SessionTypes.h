#pragma once

#include "engine/base/Enums.h"

// Types shared by the whole puzzle. Their values are saved and compared: never renumber them.

enum class GameState {
    Init,
    Start,  // title screen
    Playing,
    Paused,
    AskForContinue,
    GameOver,
    GameOver_MP,  // this player has finished while the match continues
    Stage,        // stage map
};
constexpr EnumNames<GameState> NamesOf(GameState) {
    return {"Init", "Start", "Playing", "Paused", "AskForContinue", "GameOver", "GameOver_MP", "Stage"};
}

enum class GameMode {
    Normal,  // endless single play
    TimeAttack,
    Survival,  // match of four
    Level,     // stage mode
};

enum class MoveDirection { UP, DOWN, LEFT, RIGHT };

// A recognised swipe.
struct LogicalInput {
    float time = 0;  // running time in seconds
    MoveDirection direction = MoveDirection::UP;
};
