#pragma once

#include "engine/scene/Component.h"
#include "game/rules/SessionTypes.h"

#include <functional>

// Navigation between the title, the map of stages and the stages. UIController and its screens don't know the stages;
// they raise events that are handled here.
//
// All navigation passes through the map, which Title_Stage opens. Sources: StageDirector.cpp (navigation), ...Questions
// (popups about hearts).
class StageDirector : public Component {
public:
    static inline Ref<StageDirector> Instance;
    using Action = std::function<void()>;

    // Opens the map. If that follows a victory, the card of the next stage then opens by itself.
    void Title_Stage(bool followsVictory = false);
    void NextStage(int myIndex, int curIndex);  // opens the card of a stage if it is unlocked
    void PlayAfterTutorial(int stage);          // shows its card and starts it
    void GoToNextStage();                       // from a won stage: extends the road on the map and opens the next card
    void LeaveStage();                          // back to the map

    // --- popups; an empty action does nothing
    void Kesh_LevelModeGameOver(Action back, Action restart);  // stage lost: takes a heart
    void Kesh_LevelModeExit(Action exit, Action cancel);       // asks for confirmation
    void Kesh_LevelModeLackHeart(Action ad, Action buy, Action close);

    void OnCreate() override;

private:
    void OpenMapFromTitle();
    void ReopenMap(GameState from, GameState to);
    void ReturnToMap(bool followsVictory);
    void ReplaceStageByMap(bool followsVictory = false);
    void PlayDirectly(int stage);
    void AskToLeave();
    void ShowNotEnoughHearts() { Kesh_LevelModeLackHeart({}, {}, {}); }
};
