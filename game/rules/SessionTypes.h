#pragma once

#include <array>
#include <string_view>

// The small types that the whole puzzle core shares. Values are stored and compared: never renumber.

enum class GameState {
    Init,
    Start,  // title screen
    Playing,
    Paused,
    AskForContinue,
    GameOver,
    GameOver_MP,  // the own match has ended while the others play on
    Stage,        // stage map
};
constexpr std::array<std::string_view, 8> NamesOf(GameState) {
    return {"Init", "Start", "Playing", "Paused", "AskForContinue", "GameOver", "GameOver_MP", "Stage"};
}

enum class GameMode {
    Normal,  // endless single play
    TimeAttack,
    Survival,  // match of four
    Level,     // stage mode
};

enum class MoveDirection { UP, DOWN, LEFT, RIGHT };

// One recognised swipe.
struct LogicalInput {
    float time = 0;  // running time in seconds when it was recognised
    MoveDirection direction = MoveDirection::UP;
};
