#pragma once

#include "engine/widgets/Grid.h"
#include "engine/widgets/Label.h"
#include "game/ui/Counter.h"

// Hearts: as many as there are places are pictures, the rest is a number beside them: "+1".
class HeartCounter : public Counter {
public:
    std::string Seen() const override;
    std::string Written(int number) const override;
    void Bind(Binder& binder) override;

protected:
    void Draw(int number, bool counts) override;

private:
    int Places() const { return places ? places->Object().ChildCount() : 0; }
    SceneObject* HeartAt(int place) const { return places->Object().Child(place)->Child(0); }
    std::string Rest(int number) const;

    Ref<Grid> places;       // the first child of each is its heart
    Ref<SceneObject> more;  // marks that there are more
    Ref<SceneObject> wait;  // the time until the next one, which has the same place
    Ref<Label> lbl_more;
};
