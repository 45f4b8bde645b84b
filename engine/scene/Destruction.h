#pragma once

class Component;
class SceneObject;

// The end of objects and components. What dies leaves the tree and all references at once; its memory
// stays until the end of the frame, since its own code may still be on the stack.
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
