#pragma once

#include "engine/scene/SceneObject.h"

#include <cstdint>
#include <vector>

// Calls the hooks of components: when parts of the tree are activated, deactivated or destroyed, and in each frame.
// Within a pass, components are ordered by the order number of their class (lower first), then by creation. Frames
// without changes don't allocate.
class ComponentPasses {
public:
    // Updates the activity of an object and everything below it. Newly active objects get OnCreate (all of them), then
    // OnEnable; newly inactive ones get OnDisable, and their routines stop.
    static void RefreshActivity(SceneObject& object);
    // Wakes a whole new scene: OnCreate of all objects runs first.
    static void WakeRoots(const ObjectList& roots);
    // For a component that was added, enabled or disabled.
    static void Refresh(Component& component);

    // Runs OnDisable and OnDestroy of the object and everything below it, then deactivates it.
    static void EndTree(SceneObject& object);
    static void End(Component& component);

    static void RunFirstFrames();
    static void RunFrames();
    static void RunLateFrames();

    // All created components of active objects, in order. Used to report pause and quit.
    static std::vector<Ref<Component>> AllActive();

private:
    class Pass;
    class Batch;

    static int64_t KeyOf(const Component& component);
    static bool IsDying(const Component& component);
    static void PropagateActivity(SceneObject& object, bool parentActive, Batch& woken, Batch& sleeping);
    static void CollectTree(SceneObject& object, Batch& batch);
    static void CollectActive(SceneObject& object, Batch& batch);
    static void Wake(Batch& batch);
    static void Sleep(Batch& batch);
    static void Create(Component& component);
    static void Enable(Component& component);
    static void Disable(Component& component);
    static void JoinPasses(Component& component);

    static Pass m_framePass, m_lateFramePass;
};
