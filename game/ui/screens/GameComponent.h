#pragma once

#include "game/economy/UFOReward.h"
#include "game/ui/framework/GenericMenuViewComponent.h"

#include <functional>
#include <string>

// What surrounds the board while a game is played: score, gems, tools, and the bar that confirms a tool.
// It decides nothing about the rules.
class GameComponent : public GenericMenuViewComponent {
public:
    using Action = std::function<void()>;

    float f_nonGemAutoUpdateInterval = 0;   // seconds in which the gem label waits for a flying reward
    bool b_showTutorial = false;            // the first game teaches
    bool b_backAfterTutorial = false;       // and leads back to the title
    bool b_swapping = false;                // two cells are being picked
    bool currentFree = false;               // the tool under way was given away

    // --- a game begins, goes on and ends
    void Init(bool _showTutorial, bool _backAfterTutorial, bool _mp);
    void ResetState();                      // ends a tool under way
    void RefreshGameUI();
    void RefreshGemAdditional();
    void ForcePopReward();                  // closes the explanation of the extra gems at once
    bool HasNewBuildingPanel() const;
    void New_Building_Notif();
    void UpdateDCoin();
    void ReFreshIconInGame();
    void PlayCloseFadeAnim();
    void PlayOpenAnim();

    // --- fingers that help a player who rests
    void ShowFinger();
    void ActiveBuildingFinger(bool visible);
    void ActiveAdBoxFinger(bool visible);
    void DeActiveAll();

    // --- tools (GameComponentTools.cpp)
    void UpdatePower();                     // counts and prices, after anything that changed them
    void ResetToolUIs();
    void Rewind(bool _b_isFree = false);
    void Remove2(bool _b_isFree = false);
    void Remove(bool _b_isFree, bool _b_cancellable);
    void Remove(bool _b_cancellable) { Remove(false, _b_cancellable); }
    void Upgrade(bool _b_isFree, bool _b_cancellable);
    void Upgrade(bool _b_cancellable) { Upgrade(false, _b_cancellable); }
    void Swap(bool _b_isFree = true);
    void PutBuild(Action cancel);
    void UsePowerForFree(UFOReward kind, bool _b_cancellable);
    void OpenConfirm(Action yes, Action no);
    void CloseConfirm();
};
