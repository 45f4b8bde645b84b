#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/widgets/Pictures.h"
#include "game/ui/SimpleTweeners.h"

#include <vector>

// The oval road around the table, below all boards, in one version for tall and one for wide windows. A light runs
// along its arrowheads to show the passing direction; mirrored for the other direction. The road and the objects in
// l_around are only visible while the local board is.
class TableRoad : public Component {
public:
    Vec2 v2_tallHalfSize, v2_wideHalfSize;
    Vec2 v2_middle_tall, v2_middle_wide;       // centre of the oval
    Ref<Widget> spr_road_tall, spr_road_wide;  // pictures of the road
    Ref<SceneObject> go_arrow;                 // parent of the arrowheads
    Ref<Widget> m_arrowhead;                   // the first arrowhead; the others are copies
    std::vector<Ref<SceneObject>> l_around;    // the seats and the flying objects
    std::vector<Ref<TweenAlpha>> l_coming;     // fade in the road and the seats

    void OnCreate() override;
    void OnDestroy() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void LayOut();
    std::vector<Ref<Widget>> l_arrowheads;
    bool b_isSeen = false;
    float f_lightPosition = 0;  // position of the light, as a fraction of the path
};
