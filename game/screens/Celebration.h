#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/widgets/TouchListener.h"
#include "game/screens/UncoveredPlace.h"

class FestiveEvening;
class TileView;
class TileViewController;
class UITweenerAnimation;

// The player's town celebrates while this object is active: evening falls, the buildings hop one after another, and the
// most important one steps forward into a warm light. Confetti is a child of this object. A tap on its collider ends
// all motion at once.
class Celebration : public Component, public TouchListener {
public:
    Event<> OnSkip;

    Ref<SceneObject> m_builtTile;  // the building that steps forward; null: the highest one
    Ref<UITweenerAnimation> anim;  // optional: the words above the town
    std::string s_anim = "celebrate";
    bool b_isCalm = false;  // only evening and lights, for a game without a record
    std::vector<std::string> l_lights{"templates/effects/TownEvening"};  // behind the town
    std::string s_light = "templates/effects/ProudLight";                // behind the building that steps forward
    float f_size = 1.3f;                                                 // of that building
    float f_forward = 34;                                                // its distance from its cell, upwards
    // If any of the objects in front covers it there, it steps towards the middle of the board.
    UncoveredPlace m_place;

    void Skip();

    void OnEnable() override;
    void OnDisable() override;
    void OnClick() override { Skip(); }
    void Bind(Binder& binder) override;

private:
    static TileViewController* Board();
    SceneObject* AddLight(const std::string& name, SceneObject& parent);
    void Hop(const TileViewController& board);
    void StepForward();
    Vec3 FindStep() const;
    void StepAgain();  // after a change of the window
    void Place(float way);
    void StepBack();

    Ref<FestiveEvening> m_evening;
    Ref<TileView> m_celebratedTile;
    bool b_isForward = false;
    int i_tileUse = 0;  // of the pooled view: a new game may already use it for another tile
    int i_homeDepth = 0;
    Vec3 v3_home, v3_step;
    std::vector<Ref<SceneObject>> l_addedLights;
};
