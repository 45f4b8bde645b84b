#pragma once

#include <string>
#include <vector>

#include "engine/motion/Timeline.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "game/ui/Shaker.h"

// Small components that move, rotate, shake or reveal their object.

class RotateBy : public Component {
public:
    Vec3 euler;  // degrees per second about each axis
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    Vec3 v3_angles;  // last value set: angles read back are ambiguous beyond 90 degrees
    Quat q_lastRotation;
    bool b_hasRotated = false;
};

// Rotates continuously.
class AutoRotate : public Component {
public:
    float rotateSpeed = 10;   // degrees per second
    bool autoActive = false;  // starts immediately
    float f_step = 0;         // seconds between updates, for slow movements
    void activeLoading(bool b) { _isActive = b; }
    void OnFirstFrame() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    bool _isActive = false;
    float f_sinceStep = 0;
};

class Follow : public Component {
public:
    Ref<SceneObject> trans;
    void OnFrame() override;
    void Bind(Binder& binder) override;
};

// Moves once to the first active object with that tag.
class MoveToTag : public Component {
public:
    std::string s_tag;
    void OnFirstFrame() override;
    void Bind(Binder& binder) override;
};

// Smooth noise around the object's initial position and rotation.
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

// A short shake at regular intervals.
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

// Animates between two shapes of a skinned mesh. Pictures have none, so it does nothing.
class JigglyBlendShapeAnimation : public Component {
public:
    float speed = 3;
    void Bind(Binder& binder) override;
};

// Enables objects one after another, three frames apart, to spread the work over several frames. Without a list it uses
// the children.
class AwakeSlowly : public Component {
public:
    std::vector<Ref<SceneObject>> l_trans;
    Ref<SceneObject> tran_insert;  // for the scene editor
    int i_insert = 0;
    Routine Execute();
    void Insert();
    void Remove();  // removes destroyed entries
    void OnFirstFrame() override { StartRoutine(Execute(), "Execute"); }
    void Bind(Binder& binder) override;
};
