#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Shown.h"
#include "game/rules/SessionTypes.h"
#include "game/ui/UIView.h"

#include <functional>
#include <string>

struct PriceData;
enum class TextAlign;

// What the game asks and tells. Each call fills a popup and opens it; one over another hides that.
//
//   Questions::Instance->NewPopup(Texts::Get("ask_quit_game"), yes, no, onYes, onNo);
//
// An action that is missing closes the popup; one that is there closes it by itself (UIController::Back).
//
// Sources: Questions.cpp (messages, rating, leaving), ...Amounts (what is missing or was received).
class Questions : public Component {
public:
    using Action = std::function<void()>;

    static inline Shown<Questions> Instance;  // that of the scene which shows

    void NewPopup(const std::string& _s, const std::string& _yes, const std::string& _no, Action _a_yes, Action _a_no);
    void NewPopup(const std::string& _s, TextAlign alignment);
    void NewPopup(const std::string& _s, Action _ok);
    // With a title; the button closes it, then runs its action.
    void NewPopup2(const std::string& title, const std::string& info, const std::string& ok, Action a_ok,
                   bool showcloseBtn);
    void NewPopup2(const std::string& _s, const std::string& _ok, Action _a_yes, bool showcloseBtn);
    void NewCannotUsePopup();
    void NewBuildingToComePopup(int level);                  // what brings it
    void NewNotEnoughCurrencyPopup(const PriceData& price);  // names the first one that is missing
    void NewNotEnoughGemPopup(int gem);                      // so many are missing; leads to the shop
    // A video may bring them. Then `after` follows; what was wanted isn't bought by itself.
    void NewNotEnoughGemADPopup(int missing, Action after);
    void Kesh_NotEnoughHeartPopup(int missing);
    // What the player has just received: it flies to its counter when he agrees.
    void AnnounceGems(int count, Action after = {});
    void AnnounceHearts(int count);
    void NewGemPopup(int gems, const std::string& _msg, const std::string& _ok, Action _a_ok);
    void Kesh_AcquireHeartsPopup(int hearts, const std::string& _msg, const std::string& _ok, Action _a_ok);
    void NewComingSoonPopup();
    void NewRequireUpdatePopup();
    void NewAskForQuitPopup();
    void NewAskForGameQuitPopup();
    // Before another country, or another size of the board, ends the game that is running.
    void resetProgressWarning(Action ok, bool theme);
    void NewSADPopup(int left, Action yes, Action no);  // clothes: so many videos are still to be watched
    void PopNotEnoughTicket(int ticket);                // as many are needed
    void Kesh_NotEnoughTicketPopup(int missing);

    // Whoever likes the game may rate it, others may say what is wrong.
    void NewAskForLikePopup();
    void NewAskForRatingPopup();
    void NewAskForCommentPopup();

    bool HasPopupAtTop() const;
    void PushPopup(UIView view);  // one popup hides the other, and no other view

    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    void OnStateChange(GameState from, GameState to);
    void OnFinishedShowView(UIView view);
    void EndRatingChain();

    bool b_readyAskForRating = false;  // a game has begun since the last check
};
