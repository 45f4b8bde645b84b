#pragma once

#include <string>
#include <vector>

#include "engine/motion/Timeline.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "game/ui/Shaker.h"

// Small components that move, turn, shake or reveal the object on which they sit.

class RotateBy : public Component {
public:
    Vec3 euler;  // degrees a second about each axis
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    Vec3 v3_angles;  // as last set: angles read back turn over beyond 90 degrees
    Quat q_set;
    bool b_hasSet = false;
};

// A spinner.
class AutoRotate : public Component {
public:
    float rotateSpeed = 10;   // degrees a second
    bool autoActive = false;  // from the start
    void activeLoading(bool b) { _isActive = b; }
    void OnFirstFrame() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    bool _isActive = false;
};

class Follow : public Component {
public:
    Ref<SceneObject> trans;
    void OnFrame() override;
    void Bind(Binder& binder) override;
};

// Once, to the first active object of that tag.
class MoveToTag : public Component {
public:
    std::string s_tag;
    void OnFirstFrame() override;
    void Bind(Binder& binder) override;
};

// Smooth noise around the pose that the object had when it was made.
class TransformShaker : public Component {
public:
    Shaker position, rotation;
    void Reshake();
    void OnCreate() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    Vec3 initialPosition;
    Quat initialRotation;
};

// A short shake again and again.
class KeshRotationShake : public Component {
public:
    float interval = 0, duration = 0;  // seconds
    Vec3 strength;                     // degrees
    int vibrato = 0;
    float randomness = 0;  // degrees
    void RoatationShake();
    void OnFirstFrame() override;
    void Bind(Binder& binder) override;

private:
    Tween m_shake;
};

// Wobbles between two shapes of a skinned mesh. Pictures have none, so it rests.
class JigglyBlendShapeAnimation : public Component {
public:
    float speed = 3;
    void Bind(Binder& binder) override;
};

// Switches objects on one after another, three frames apart, so that none of them has to carry all
// the work. Without a list: the children.
class AwakeSlowly : public Component {
public:
    std::vector<Ref<SceneObject>> l_trans;
    Ref<SceneObject> tran_insert;  // for authoring
    int i_insert = 0;
    Routine Execute();
    void Insert();
    void Remove();  // entries that are gone
    void OnFirstFrame() override { StartRoutine(Execute(), "Execute"); }
    void Bind(Binder& binder) override;
};
