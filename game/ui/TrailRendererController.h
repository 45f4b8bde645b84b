#pragma once

#include "engine/draw/Trail.h"

#include <vector>

// One of several objects in a flying reward. Stores the look of a trail and creates the trail when the flight begins.
class TrailRendererItem : public Component {
public:
    Curve widthCurve = Curve::Constant(1);
    float time = 0.25f;               // seconds
    float minVertexDistance = 0.01f;  // world units, like the widths
    float startWidth = 0.03f, endWidth = 0;
    Gradient colorGradient;
    Trail::TextureMode textureMode = Trail::TextureMode::Stretch;
    int sortingOrder = 0;

    void SetTrail(const Trail& model);           // copies its look
    void AddTrail(const MaterialPtr& material);  // only the first call has an effect
};

// The trails of a flying reward that has several objects.
class TrailRendererController : public Component {
public:
    std::vector<Ref<SceneObject>> trailObjs;
    std::vector<Ref<Trail>> trail_forCopy;  // templates, one per trail
    MaterialPtr defaultMat;                 // none: plain

    void CollectTrail();
    void Block() {}
    void AddTrail();
    void Bind(Binder& binder) override;
};
