#pragma once

#include "engine/base/Tracked.h"
#include "engine/scene/ObjectList.h"

#include <memory>
#include <string>
#include <vector>

// One loaded scene: its root objects in order. Which scenes there are is known here, so that objects find theirs;
// Scenes.h loads and ends them.
class Scene : public Tracked {
public:
    static const std::vector<std::unique_ptr<Scene>>& All();
    static Scene& Current();  // where new root objects go

    const std::string& Name() const { return s_name; }
    ObjectList Roots() const { return l_roots; }

private:
    friend class SceneObject;
    friend class Scenes;

    static Scene& Begin(std::string name);
    static void Forget(const Scene& scene);
    static Scene* ExchangeCurrent(Scene* scene);  // gives the one before, or none
    static Scene& Kept();                         // holds what survives single loads

    std::string s_name;
    ObjectList l_roots;
    bool b_isUnloading = false, b_isKept = false;
};
