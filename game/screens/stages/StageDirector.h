#pragma once

#include "engine/scene/Component.h"
#include "game/rules/SessionTypes.h"

#include <functional>

// Leads between the title, the map of stages and the stages, as UIController does between the screens that
// know no stages. It hears from those what is asked of stages; they never call it.
//
// All ways lead over the map, which Title_Stage opens. Sources: StageDirector.cpp (ways), ...Questions (hearts).
class StageDirector : public Component {
public:
    static inline Ref<StageDirector> Instance;
    using Action = std::function<void()>;

    void Title_Stage();
    void NextStage(int myIndex, int curIndex);  // its card, if it is open
    void PlayAfterLesson(int stage);            // shows its card and starts it
    void GoToNextStage();                       // from the one just won: the way grows, and its card opens
    void LeaveStage();                          // back to the map

    // --- questions. What is missing does nothing.
    void Kesh_LevelModeGameOver(Action back, Action restart);  // lost: a heart goes
    void Kesh_LevelModeExit(Action exit, Action cancel);       // shall be left
    void Kesh_LevelModeLackHeart(Action ad, Action buy, Action close);

    void OnCreate() override;

private:
    void PlayFromTitle();
    void OpenAfterLeaving(GameState from, GameState to);
    void PlayDirectly(int stage);
    void AskToLeave();
    void TellOfMissingHearts() { Kesh_LevelModeLackHeart({}, {}, {}); }
};
