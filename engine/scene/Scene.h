#pragma once

#include "engine/base/Tracked.h"
#include "engine/scene/ObjectList.h"

#include <memory>
#include <string>
#include <vector>

// A loaded scene with its root objects. It also keeps the list of scenes, so that objects can find their own; Scenes.h
// loads and unloads them.
class Scene : public Tracked {
public:
    static const std::vector<std::unique_ptr<Scene>>& All();
    static Scene& Current();  // where new root objects are added

    const std::string& Name() const { return s_name; }
    ObjectList Roots() const { return l_roots; }

private:
    friend class SceneObject;
    friend class Scenes;

    static Scene& Begin(std::string name);
    static void Forget(const Scene& scene);
    static Scene* ExchangeCurrent(Scene* scene);  // returns the previous one, or null
    static Scene& Persistent();                   // contains the objects that survive loading another scene

    std::string s_name;
    ObjectList l_roots;
    bool b_isUnloading = false, b_isKept = false;
};
