/*
 * Fills and opens three popups along the same path: open the sheet, write the texts, show the
 * right group where there are variants, and wire the buttons. The overloads of Open() share a
 * private Show() for what they have in common. The popups are reused, so each call must set again
 * whatever the previous one may have left.
 */
#include "game/debug/overlay/Popups.h"

#include "engine/data/Binder.h"
#include "game/debug/overlay/Sheet.h"

namespace {

// Labels are optional; a missing one is skipped.
void Write(const Ref<Label>& label, const std::string& text) {
    if (label) label->SetText(text);
}

// A button without an action closes its page.
template <class Page>
void Wire(const Ref<UIButtonColors>& button, std::function<void()> action, Page* page) {
    // An empty std::function tests as false and is replaced by closing. An action that is given
    // replaces the closing, so it has to close the page itself if that is wanted.
    Sheet::Wire(button, action ? std::move(action) : [page] { page->Close(); });
}

}  // namespace

void GemPopup::Show(const std::string& msg, int coins, const std::string& no, Action a_no, bool isFilm) {
    Sheet::Open(parent, b_open);
    Write(lbl_msg, msg);
    Write(lbl_gem, std::to_string(coins));
    Write(lbl_no, no);
    // Both groups are set each time, because the previous call may have shown the other one.
    Sheet::Show(go_Yes, !isFilm);
    Sheet::Show(go_AD, isFilm);
    // Only the button that both variants have is wired here; the yes or film button is left to the
    // overload.
    Wire(btn_no, std::move(a_no), this);
}

void GemPopup::Open(const std::string& msg, int coins, const std::string& yes, const std::string& no, Action a_yes,
                    Action a_no) {
    Show(msg, coins, no, std::move(a_no), false);
    Write(lbl_yes, yes);
    Wire(btn_yes, std::move(a_yes), this);
}

void GemPopup::Open(const std::string& msg, int coins, const std::string& no, Action a_AD, Action a_no) {
    Show(msg, coins, no, std::move(a_no), true);
    Wire(btn_AD, std::move(a_AD), this);
}

void GemPopup::Close() { Sheet::Close(parent, b_open); }

void Popup::Show(const std::string& msg, bool isSingle) {
    Sheet::Open(parent, b_open);
    Write(lbl_msg, msg);
    // Exactly one group is visible: one button for a message, two for a question.
    Sheet::Show(go_single, isSingle);
    Sheet::Show(go_double, !isSingle);
}

void Popup::Open(const std::string& msg, const std::string& yes, const std::string& no, Action a_yes, Action a_no) {
    Show(msg, false);
    Write(lbl_yes, yes);
    Write(lbl_no, no);
    Wire(btn_yes, std::move(a_yes), this);
    Wire(btn_no, std::move(a_no), this);
}

void Popup::Open(const std::string& msg, const std::string& ok, Action a_ok) {
    Show(msg, true);
    Write(lbl_ok, ok);
    Wire(btn_ok, std::move(a_ok), this);
}

void Popup::Close() { Sheet::Close(parent, b_open); }

void UFOGemPopup::Open(int coins, int adMultiply, Action noAD, Action AD) {
    Sheet::Open(parent, b_open);
    Write(lbl_coins, std::to_string(coins));
    // A factor of 3 reads "x3!".
    Write(lbl_adMul, "x" + std::to_string(adMultiply) + "!");
    Wire(btn_noAD, std::move(noAD), this);
    Wire(btn_AD, std::move(AD), this);
}

void UFOGemPopup::Close() { Sheet::Close(parent, b_open); }

void GemPopup::Bind(Binder& binder) {
    FIELD(parent);
    FIELD(lbl_msg);
    FIELD(lbl_gem);
    FIELD(lbl_yes);
    FIELD(lbl_no);
    FIELD(go_AD);
    FIELD(go_Yes);
    FIELD(btn_yes);
    FIELD(btn_AD);
    FIELD(btn_no);
}

void Popup::Bind(Binder& binder) {
    FIELD(parent);
    FIELD(lbl_msg);
    FIELD(lbl_yes);
    FIELD(lbl_no);
    FIELD(lbl_ok);
    FIELD(go_single);
    FIELD(go_double);
    FIELD(btn_yes);
    FIELD(btn_no);
    FIELD(btn_ok);
}

void UFOGemPopup::Bind(Binder& binder) {
    FIELD(parent);
    FIELD(lbl_coins);
    FIELD(lbl_adMul);
    FIELD(btn_noAD);
    FIELD(btn_AD);
}
