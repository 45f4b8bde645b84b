#pragma once

#include "engine/scene/Component.h"
#include "game/ui/Delivery.h"

#include <string>
#include <vector>

class TweenLabel;

// A number on the screen that updates itself: it follows a value of the player or the game, counts up or down to a new
// value, and is formatted again when the language changes. Only a Delivery (rewards still flying towards it) holds the
// number back.
//
//   {"name": "Number", "components": {"Label": {…}, "TweenLabel": {…}, "Counter": {"record": "Gems"}}}
//
// The TweenLabel animates the counting. Without one, the subclass draws the number.
class Counter : public Component {
public:
    Event<int> OnShown;  // the number shown, or the one it counts to
    Event<> OnLanded;    // a delivery has arrived

    CounterKind Kind() const { return m_kind; }
    int ShownNumber() const { return i_shownNumber; }
    bool IsMoving() const;  // it counts, or a delivery is on its way
    bool ShowNow();         // without counting; false if it was already shown

    // For tests: the text that the player reads, and the pattern of a number.
    virtual std::string DisplayedText() const;
    virtual std::string FormatNumber(int number) const;
    static const std::vector<Counter*>& All() { return l_all; }  // the enabled ones

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

protected:
    virtual void Draw(int number, bool counts);

private:
    void Show(int number, bool counts);
    void RefreshText();

    static inline std::vector<Counter*> l_all;

    CounterKind m_kind = CounterKind::Gems;
    std::string s_prefixKey;  // text key of a word in front of the number
    Ref<TweenLabel> m_tween;
    int i_shownNumber = 0, i_landings = 0;
};
