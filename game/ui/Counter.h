#pragma once

#include "engine/scene/Component.h"
#include "game/ui/Delivery.h"

#include <string>
#include <vector>

class TweenLabel;

// A number on the screen that looks after itself: it follows its record, counts up or down to what is new, and is
// written anew when the language changes. Nobody refreshes it. Only goods on their way keep it back (Delivery).
//
//   {"name": "Number", "components": {"Label": {…}, "TweenLabel": {…}, "Counter": {"record": "Gems"}}}
//
// The tweener counts. Without one the number is drawn by whoever derives from this.
class Counter : public Component {
public:
    Event<int> OnShown;  // what it rests at or counts to
    Event<> OnLanded;    // goods have come

    Counted Record() const { return m_record; }
    int Shown() const { return i_shown; }
    bool IsMoving() const;  // it counts, or something is on its way to it
    bool ShowNow();         // without counting; false: it was there already

    // For trials: what the player reads, and what a number looks like.
    virtual std::string Seen() const;
    virtual std::string Written(int number) const;
    static const std::vector<Counter*>& All() { return l_all; }  // that are on

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

protected:
    virtual void Draw(int number, bool counts);

private:
    void Show(int number, bool counts);
    void ChangeLanguage();

    static inline std::vector<Counter*> l_all;

    Counted m_record = Counted::Gems;
    std::string s_before;  // the key of a word ahead of the number
    Ref<TweenLabel> m_tween;
    int i_shown = 0, i_landings = 0;
};
