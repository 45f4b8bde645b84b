/*
 * Declares popups that get their texts, numbers and actions anew with each opening. They report
 * the answer only through the actions and keep no result of their own.
 */
#pragma once

#include "engine/widgets/Label.h"
#include "game/ui/UIButtonColors.h"

#include <string>

// Three types of questions. A button without an action closes the question.

struct GemPopup {
    using Action = std::function<void()>;

    Ref<SceneObject> parent;
    bool b_open = false;
    Ref<Label> lbl_msg, lbl_gem, lbl_yes, lbl_no;
    // Show() makes exactly one of them visible: go_AD for the overload with a video, go_Yes for
    // the other.
    Ref<SceneObject> go_AD, go_Yes;
    Ref<UIButtonColors> btn_yes, btn_AD, btn_no;

    // Without a_no the button merely closes the popup.
    void Open(const std::string& msg, int coins, const std::string& yes, const std::string& no, Action a_yes,
              Action a_no = {});
    // With a button for a video.
    void Open(const std::string& msg, int coins, const std::string& no, Action a_AD, Action a_no = {});
    void Close();
    void Bind(Binder& binder);

private:
    void Show(const std::string& msg, int coins, const std::string& no, Action a_no, bool isFilm);
};

struct Popup {
    using Action = std::function<void()>;

    Ref<SceneObject> parent;
    bool b_open = false;
    Ref<Label> lbl_msg, lbl_yes, lbl_no, lbl_ok;
    // Alternatives as well: go_single holds for the overload with ok, go_double for the one with
    // yes and no.
    Ref<SceneObject> go_single, go_double;
    Ref<UIButtonColors> btn_yes, btn_no, btn_ok;

    void Open(const std::string& msg, const std::string& yes, const std::string& no, Action a_yes, Action a_no = {});
    void Open(const std::string& msg, const std::string& ok, Action a_ok = {});
    void Close();
    void Bind(Binder& binder);

private:
    void Show(const std::string& msg, bool isSingle);
};

struct UFOGemPopup {
    using Action = std::function<void()>;

    Ref<SceneObject> parent;
    bool b_open = false;
    Ref<Label> lbl_coins, lbl_adMul;
    Ref<UIButtonColors> btn_noAD, btn_AD;

    // The factor is only displayed. Multiplying the coins is up to the action AD. Both actions
    // must be passed, but may be empty.
    void Open(int coins, int adMultiply, Action noAD, Action AD);
    void Close();
    void Bind(Binder& binder);
};
