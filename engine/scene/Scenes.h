#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

enum class LoadMode { Single, Added };

// The result of loading a scene, which arrives in a later frame. Routines can wait for it.
class SceneLoad {
public:
    bool IsDone() const { return !m_state || m_state->b_isDone; }
    bool HasFailed() const { return m_state && m_state->b_hasFailed; }

    struct State {
        std::string s_name;
        LoadMode m_mode;
        int i_requestFrame;
        bool b_isDone = false, b_hasFailed = false;
    };

private:
    friend class Scenes;
    std::shared_ptr<State> m_state;
};

// Loads and unloads scenes and finds objects in them.
class Scenes {
public:
    // Raised when a scene has arrived, after the old objects were destroyed (single mode) and OnCreate and OnEnable of
    // all new ones have run. OnFirstFrame follows later in the same frame.
    static inline Event<std::string, LoadMode> OnLoaded{"Scenes.OnLoaded"};
    static inline Event<std::string> OnFailed{"Scenes.OnFailed"};

    // Loads scenes/NAME.json from the assets; see Template.h.
    static SceneLoad Load(std::string name, LoadMode mode = LoadMode::Single);
    static bool IsLoaded(std::string_view name);
    static Scene* Find(std::string_view name);
    static const std::vector<std::unique_ptr<Scene>>& All() { return Scene::All(); }
    static Scene& Current() { return Scene::Current(); }  // where new root objects are added
    static void SetCurrent(Scene& scene) { Scene::ExchangeCurrent(&scene); }
    static void Unload(std::string_view name);  // at the end of the frame

    // Makes a root object, with everything below it, survive loading another scene.
    static void MakePersistent(SceneObject& root);

    static SceneObject* FindObject(std::string_view path);     // from the root, only active ones
    static SceneObject* FindAnyObject(std::string_view path);  // includes inactive ones
    static SceneObject* FindByTag(std::string_view tag);       // the first active one
    template <class T>
    static T* FindFirst(bool inactiveToo = false);
    template <class T>
    static std::vector<T*> FindAll(bool inactiveToo = false);

    // --- called by Frame
    static void FinishLoads();  // those requested in earlier frames
    static void FreeDestroyed();
    // Destroys everything, at the end of the program and between tests.
    static void Clear();

private:
    static void FinishLoad(SceneLoad::State& load);
    static void End(Scene& scene);
    static void EndNonPersistent();
};

template <class T>
T* Scenes::FindFirst(bool inactiveToo) {
    for (const auto& scene : All()) {
        for (SceneObject* root : scene->Roots()) {
            if (T* found = root->GetInChildren<T>(inactiveToo)) return found;
        }
    }
    return nullptr;
}

template <class T>
std::vector<T*> Scenes::FindAll(bool inactiveToo) {
    std::vector<T*> found;
    for (const auto& scene : All()) {
        for (SceneObject* root : scene->Roots()) {
            const std::vector<T*> below = root->GetAllInChildren<T>(inactiveToo);
            found.insert(found.end(), below.begin(), below.end());
        }
    }
    return found;
}
