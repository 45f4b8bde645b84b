#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/widgets/Pictures.h"
#include "game/ui/SimpleTweeners.h"

#include <vector>

// The road that leads round the table, below all boards: an oval, another one in wide windows. Arrowheads lie on it,
// and a light runs through them. Mirrored, it leads the other way round. It is there while the own board is, and so is
// what else lies around that one.
class TableRoad : public Component {
public:
    Vec2 v2_tall, v2_wide;                     // half of its width and height
    Vec2 v2_middle_tall, v2_middle_wide;       // where it lies
    Ref<Widget> spr_road_tall, spr_road_wide;  // its pictures
    Ref<SceneObject> go_arrow;                 // holds the arrowheads
    Ref<Widget> m_arrowhead;                   // the first of them
    std::vector<Ref<SceneObject>> l_around;    // the seats, and what flies
    std::vector<Ref<TweenAlpha>> l_coming;     // let road and seats appear

    void OnCreate() override;
    void OnDestroy() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void Lay();
    std::vector<Ref<Widget>> l_arrowheads;
    bool b_isSeen = false;
    float f_light = 0;  // where it is, in parts of the way round
};
