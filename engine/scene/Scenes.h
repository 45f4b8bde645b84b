#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

enum class LoadMode { Single, Added };

// Asked for now, there in a later frame. Can be waited for by routines.
class SceneLoad {
public:
    bool IsDone() const { return !m_state || m_state->b_isDone; }
    bool HasFailed() const { return m_state && m_state->b_hasFailed; }

    struct State {
        std::string s_name;
        LoadMode m_mode;
        int i_frame;
        bool b_isDone = false, b_hasFailed = false;
    };

private:
    friend class Scenes;
    std::shared_ptr<State> m_state;
};

// All loaded scenes, and the look-ups over them.
class Scenes {
public:
    // In the frame of arrival: the old objects die (single mode), OnCreate of all, OnEnable of all,
    // then this event; first frames follow in the frame's own step.
    static inline Event<std::string, LoadMode> OnLoaded{"Scenes.OnLoaded"};
    static inline Event<std::string> OnFailed{"Scenes.OnFailed"};

    // The file scenes/NAME.json of the assets; see Template.h.
    static SceneLoad Load(std::string name, LoadMode mode = LoadMode::Single);
    static bool IsLoaded(std::string_view name);
    static Scene* Find(std::string_view name);
    static const std::vector<std::unique_ptr<Scene>>& All() { return Scene::All(); }
    static Scene& Current() { return Scene::Current(); }  // where new root objects go
    static void SetCurrent(Scene& scene) { Scene::ExchangeCurrent(&scene); }
    static void Unload(std::string_view name);  // at the end of the frame

    // The root object and everything below survive single loads.
    static void Keep(SceneObject& root);

    static SceneObject* FindObject(std::string_view path);     // from the root, active ones only
    static SceneObject* FindAnyObject(std::string_view path);  // inactive ones too
    static SceneObject* FindByTag(std::string_view tag);       // first active one
    template <class T>
    static T* FindFirst(bool inactiveToo = false);
    template <class T>
    static std::vector<T*> FindAll(bool inactiveToo = false);

    // --- called by the frame
    static void FinishLoads();  // those asked for in earlier frames
    static void FreeDestroyed();
    // Destroys everything, for the end of the program and between tests.
    static void Clear();

private:
    static void Arrive(SceneLoad::State& load);
    static void End(Scene& scene);
    static void EndAllButKept();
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
