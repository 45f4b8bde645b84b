#pragma once

#include "engine/scene/SceneObject.h"

#include <cstdint>
#include <vector>

// Runs the hooks: when parts of the tree wake, fall asleep or die, and in the passes of each frame.
// Within every pass a lower order number of the class runs first, then the order of creation. Quiet
// frames allocate nothing.
class ComponentPasses {
public:
    // The objects' state in the hierarchy follows from their own flags and their parents'. What wakes
    // gets OnCreate (all), then OnEnable (all); what falls asleep gets OnDisable and loses its routines.
    static void RefreshActivity(SceneObject& object);
    // A new scene as a whole: OnCreate of all its objects comes first.
    static void WakeRoots(const ObjectList& roots);
    // A single component that was added or whose flag changed.
    static void Refresh(Component& component);

    // OnDisable and OnDestroy of the object and everything below; it is switched off afterwards.
    static void EndTree(SceneObject& object);
    static void End(Component& component);

    static void RunFirstFrames();
    static void RunFrames();
    static void RunLateFrames();

    // Created components of active objects, in order: for reports of the system.
    static std::vector<Ref<Component>> AllActive();

private:
    class Pass;
    class Batch;

    static int64_t KeyOf(const Component& component);
    static bool IsDying(const Component& component);
    static void SwitchTree(SceneObject& object, bool parentActive, Batch& woken, Batch& sleeping);
    static void CollectTree(SceneObject& object, Batch& batch);
    static void CollectActive(SceneObject& object, Batch& batch);
    static void Wake(Batch& batch);
    static void Sleep(Batch& batch);
    static void Create(Component& component);
    static void Enable(Component& component);
    static void Disable(Component& component);
    static void JoinPasses(Component& component);

    static Pass m_frames, m_lateFrames;
};
