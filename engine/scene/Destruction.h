#pragma once

class Component;
class SceneObject;

// Destroys objects and components. They leave the tree and clear all references immediately, but their memory is freed
// at the end of the frame, because their own code may still be on the call stack.
class Destruction {
public:
    static void Mark(SceneObject& object);
    static void Mark(Component& component);
    static void DestroyNow(SceneObject& object);
    static void DestroyMarked();

private:
    static void Expire(SceneObject& object);
    static void DestroyNow(Component& component);
    static void FreeMemory();
};
