#pragma once

#include "engine/draw/Trail.h"

#include <vector>

// One of several bodies in a flying reward. It keeps the look of a trail and grows that trail when the
// flight begins.
class TrailRendererItem : public Component {
public:
    Curve widthCurve = Curve::Constant(1);
    float time = 0.25f;               // seconds
    float minVertexDistance = 0.01f;  // this and the widths: world units
    float startWidth = 0.03f, endWidth = 0;
    Gradient colorGradient;
    Trail::TextureMode textureMode = Trail::TextureMode::Stretch;
    int sortingOrder = 0;

    void SetTrail(const Trail& model);           // takes over its look
    void AddTrail(const MaterialPtr& material);  // once: a trail that is there stays as it is
};

// The trails behind a flying reward of several bodies.
class TrailRendererController : public Component {
public:
    std::vector<Ref<SceneObject>> trailObjs;
    std::vector<Ref<Trail>> trail_forCopy;  // models for them, one by one
    MaterialPtr defaultMat;                 // none: plain

    void CollectTrail();
    void Block() {}
    void AddTrail();
    void Bind(Binder& binder) override;
};
