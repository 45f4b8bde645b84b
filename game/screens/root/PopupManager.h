#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/VisibleInstance.h"
#include "game/rules/SessionTypes.h"
#include "game/ui/UIView.h"

#include <functional>
#include <string>

struct PriceData;
enum class TextAlign;

// The game's questions and messages. Each function fills a popup and opens it; a new popup hides the previous one.
//
//   PopupManager::Instance->NewPopup(Texts::Get("ask_quit_game"), yes, no, onYes, onNo);
//
// A button without an action closes the popup; an action must close it itself (UIController::Back).
//
// Sources: PopupManager.cpp (messages, rating, quitting), ...Amounts (missing or received amounts).
class PopupManager : public Component {
public:
    using Action = std::function<void()>;

    static inline VisibleInstance<PopupManager> Instance;                   // the instance of the visible scene
    static inline Event<Action> OnAskForTool{"PopupManager.OnAskForTool"};  // see ToolQuestion::Begin

    void NewPopup(const std::string& _s, const std::string& _yes, const std::string& _no, Action _a_yes, Action _a_no);
    void NewPopup(const std::string& _s, TextAlign alignment);
    void NewPopup(const std::string& _s, Action _ok);
    // Leaves board and tools in sight. A tap on a tool resumes the game, then uses the tool.
    void AskForTool(const std::string& question, Action use, Action ignore, Action resume);
    // The same place, for a board that no tool can help.
    void AnnounceStuckBoard(Action _ok);
    // With a title. The button closes the popup, then runs its action.
    void NewPopup2(const std::string& title, const std::string& info, const std::string& ok, Action a_ok,
                   bool showcloseBtn);
    void NewPopup2(const std::string& _s, const std::string& _ok, Action _a_yes, bool showcloseBtn);
    void NewCannotUsePopup();
    void NewBuildingToComePopup(int level);  // how to unlock that building
    // Names the first currency of which the player has too little.
    void NewNotEnoughCurrencyPopup(const PriceData& price);
    void NewNotEnoughGemPopup(int gem);  // shows the missing amount; opens the shop
    // Offers a video for the missing gems. `after` runs when they have arrived; the original purchase isn't repeated.
    void NewNotEnoughGemADPopup(int missing, Action after);
    void Kesh_NotEnoughHeartPopup(int missing);
    // Shows what the player has received. It flies to its counter when the popup is closed.
    void AnnounceGems(int count, Action after = {});
    void AnnounceHearts(int count);
    void NewGemPopup(int gems, const std::string& _msg, const std::string& _ok, Action _a_ok);
    void Kesh_AcquireHeartsPopup(int hearts, const std::string& _msg, const std::string& _ok, Action _a_ok);
    void NewComingSoonPopup();
    void NewRequireUpdatePopup();
    void NewAskForQuitPopup();
    void NewAskForGameQuitPopup();
    // Asked before a change of theme or board size ends the current game.
    void resetProgressWarning(Action ok, bool theme);
    void NewSADPopup(int left, Action yes, Action no);  // skins: number of videos still to be watched
    void PopNotEnoughTicket(int ticket);                // required number of tickets
    void Kesh_NotEnoughTicketPopup(int missing);

    // Players who like the game can rate it; others can send a comment.
    void NewAskForLikePopup();
    void NewAskForRatingPopup();
    void NewAskForCommentPopup();

    bool HasPopupAtTop() const;
    void PushPopup(UIView view);  // hides another popup, but no other view

    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    void OnStateChange(GameState from, GameState to);
    void OnFinishedShowView(UIView view);
    void EndRatingChain();

    bool b_readyAskForRating = false;  // a game has started since the last check
};
