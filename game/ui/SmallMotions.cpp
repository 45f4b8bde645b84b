#include "game/ui/SmallMotions.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/scene/Scenes.h"

REGISTER_COMPONENT(RotateBy);
REGISTER_COMPONENT(AutoRotate);
REGISTER_COMPONENT(Follow);
REGISTER_COMPONENT(MoveToTag);
REGISTER_COMPONENT(TransformShaker);
REGISTER_COMPONENT(KeshRotationShake);
REGISTER_COMPONENT(JigglyBlendShapeAnimation);
REGISTER_COMPONENT(AwakeSlowly);

// --- RotateBy

void RotateBy::OnFrame() {
    if (!b_hasRotated || !(Object().LocalRotation() == q_lastRotation)) v3_angles = Object().LocalEuler();
    v3_angles = v3_angles + euler * Clock::FrameTime();
    Object().SetLocalEuler(v3_angles);
    q_lastRotation = Object().LocalRotation();
    b_hasRotated = true;
}

void RotateBy::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(euler);
}

// --- AutoRotate

void AutoRotate::OnFirstFrame() {
    if (autoActive) _isActive = true;
}

void AutoRotate::OnFrame() {
    if (!_isActive) return;
    f_sinceStep += Clock::FrameTime();
    if (!Clock::IsStepDue(Clock::GameTime(), Clock::FrameTime(), f_step)) return;
    const Vec3 angles = Object().Rotation().ToEuler() + Vec3{0, 0, std::exchange(f_sinceStep, 0.0f) * rotateSpeed};
    Object().SetRotation(Quat::FromEuler(angles));
}

void AutoRotate::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(rotateSpeed);
    FIELD(autoActive);
    FIELD(f_step);
    binder.Method("activeLoading", this, &AutoRotate::activeLoading);
}

// --- Follow, MoveToTag

void Follow::OnFrame() {
    if (trans) Object().SetPosition(trans->Position());
}

void Follow::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(trans);
}

void MoveToTag::OnFirstFrame() {
    if (const SceneObject* target = Scenes::FindByTag(s_tag)) Object().SetPosition(target->Position());
}

void MoveToTag::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(s_tag);
}

// --- TransformShaker

void TransformShaker::OnCreate() {
    initialPosition = Object().LocalPosition();
    initialRotation = Object().LocalRotation();
}

void TransformShaker::Reshake() {
    position.Reset();
    rotation.Reset();
}

void TransformShaker::OnFrame() {
    position.Update(Clock::FrameTime());
    rotation.Update(Clock::FrameTime());
    Object().SetLocalPosition(initialPosition + position.Position());
    Object().SetLocalRotation(rotation.YawPitch() * initialRotation);
}

void TransformShaker::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(position);
    FIELD(rotation);
    binder.Method("Reshake", this, &TransformShaker::Reshake);
}

// --- KeshRotationShake

void KeshRotationShake::OnFirstFrame() {
    CallRepeatedly("RoatationShake", 0, interval, [this] { RoatationShake(); });
}

void KeshRotationShake::RoatationShake() {
    m_shake.Complete();  // back to the rest rotation, or the object would drift
    m_shake = Tween::ShakeRotation(Object(), duration, strength, vibrato, randomness, false).SetTarget(this);
}

void KeshRotationShake::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(interval);
    FIELD(duration);
    FIELD(strength);
    FIELD(vibrato);
    FIELD(randomness);
}

void JigglyBlendShapeAnimation::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(speed);
}

// --- AwakeSlowly

Routine AwakeSlowly::Execute() {
    co_await NextFrame{};
    std::vector<Ref<SceneObject>> objects = l_trans;
    if (objects.empty()) {
        for (SceneObject* child : Object().Children()) objects.push_back(child);
    }
    for (const Ref<SceneObject>& object : objects) {
        if (!object) continue;
        object->SetActive(true);
        const double begin = Clock::RealTime();
        co_await NextFrame{};
        co_await NextFrame{};
        const std::string name = object ? object->Name() : "";
        Log::Info("Displayed, Finished awakening: {} {}", name, Clock::RealTime() - begin);
        co_await NextFrame{};
    }
}

void AwakeSlowly::Insert() {
    const int place = std::clamp(i_insert, 0, static_cast<int>(l_trans.size()));
    l_trans.insert(l_trans.begin() + place, tran_insert);
}

void AwakeSlowly::Remove() {
    std::erase_if(l_trans, [](const auto& entry) { return !entry; });
}

void AwakeSlowly::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(l_trans);
    FIELD(tran_insert);
    FIELD(i_insert);
    binder.Method("Insert", this, &AwakeSlowly::Insert);
    binder.Method("Remove", this, &AwakeSlowly::Remove);
}
