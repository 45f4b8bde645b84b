#pragma once

#include "engine/widgets/Grid.h"
#include "engine/widgets/Label.h"
#include "game/ui/Counter.h"

// Shows hearts as pictures while there are enough places; the remaining ones as a number beside them: "+1".
class HeartCounter : public Counter {
public:
    std::string DisplayedText() const override;
    std::string FormatNumber(int number) const override;
    void Bind(Binder& binder) override;

protected:
    void Draw(int number, bool counts) override;

private:
    int Places() const { return places ? places->Object().ChildCount() : 0; }
    SceneObject* HeartAt(int place) const { return places->Object().Child(place)->Child(0); }
    std::string OverflowText(int number) const;

    Ref<Grid> places;       // the first child of each is its heart
    Ref<SceneObject> more;  // shown if there are more hearts than places
    Ref<SceneObject> wait;  // time until the next heart; uses the same space
    Ref<Label> lbl_more;
};
