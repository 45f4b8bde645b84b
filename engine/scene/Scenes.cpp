/*
 * Queues, builds, ends and searches scenes. Load only adds a request to l_loads, and FinishLoads
 * builds the scene in a later frame. Unload only sets a mark, on which FreeDestroyed acts.
 * Whichever way a scene goes, End destroys its objects before the scene is forgotten.
 */
#include "engine/scene/Scenes.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Resources.h"
#include "engine/scene/ComponentPasses.h"
#include "engine/scene/Destruction.h"
#include "engine/scene/ObjectPath.h"
#include "engine/scene/RoutineRunner.h"
#include "engine/scene/Template.h"

#include <algorithm>

namespace {

std::vector<std::shared_ptr<SceneLoad::State>> l_loads;  // in the order of the requests

// Searches depth first, an object before its children. An inactive object hides everything below
// it.
SceneObject* FindTagged(const ObjectList& objects, std::string_view tag) {
    for (SceneObject* object : objects) {
        if (!object->IsActiveInHierarchy()) continue;
        if (object->Tag() == tag) return object;
        if (SceneObject* found = FindTagged(object->Children(), tag)) return found;
    }
    return nullptr;
}

// An exception in a listener must not prevent other scenes from loading.
template <class Call>
void Raise(const std::string& name, Call call) {
    try {
        call();
    } catch (const std::exception& error) {
        Log::Error("scenes: a listener to the load of '{}': {}", name, error.what());
    }
}

}  // namespace

// --- loading

SceneLoad Scenes::Load(std::string name, LoadMode mode) {
    SceneLoad load;
    load.m_state = std::make_shared<SceneLoad::State>(SceneLoad::State{std::move(name), mode, Clock::FrameCount()});
    l_loads.push_back(load.m_state);
    return load;
}

void Scenes::FinishLoads() {
    // Requests are in order of frames, so the first one from the current frame ends the loop. A
    // scene requested in frame 7 is built in frame 8 at the earliest, and a request made by a hook
    // during this loop waits too.
    while (!l_loads.empty() && l_loads.front()->i_requestFrame < Clock::FrameCount()) {
        // The request leaves the list before it is worked on, because hooks and listeners may call
        // Load and change the list. The shared pointer keeps the state alive meanwhile.
        const std::shared_ptr<SceneLoad::State> load = l_loads.front();
        l_loads.erase(l_loads.begin());
        FinishLoad(*load);
    }
}

void Scenes::FinishLoad(SceneLoad::State& load) {
    const auto file = Resources::Load<Template>("scenes/" + load.s_name);
    // Set on failure too, so that whoever waits for IsDone goes on.
    load.b_isDone = true;
    if (!file || !file->IsScene()) {
        load.b_hasFailed = true;
        Raise(load.s_name, [&] { OnFailed(load.s_name); });
        return;
    }
    // Comes after the check of the file, so a failed load leaves the old scenes in place, and
    // before Begin, so the new scene isn't among those ended.
    if (load.m_mode == LoadMode::Single) EndNonPersistent();
    Scene& scene = Scene::Begin(load.s_name);
    // New root objects go to the current scene, so switch while building. Hooks run with the old one current.
    const Ref<Scene> before = Scene::ExchangeCurrent(&scene);
    file->FillScene(scene);
    // If the former scene is gone, for instance ended just above, the new one stays current.
    if (before) Scene::ExchangeCurrent(before);
    ComponentPasses::WakeRoots(scene.Roots());
    Raise(load.s_name, [&] { OnLoaded(load.s_name, load.m_mode); });
}

void Scenes::EndNonPersistent() {
    // Ending a scene changes All(), and its hooks may end others. So the scenes are collected
    // first, and each reference is checked again before use.
    std::vector<Ref<Scene>> old;
    for (const auto& scene : All()) {
        if (!scene->b_isKept) old.push_back(scene.get());
    }
    for (const Ref<Scene>& scene : old) {
        if (scene) End(*scene);
    }
}

// Hooks may create new objects during destruction: destroy those too.
void Scenes::End(Scene& scene) {
    constexpr int MAX_ROUNDS = 10;  // some hooks create new objects every time
    for (int round = 0; round < MAX_ROUNDS && !scene.l_roots.empty(); ++round) {
        for (SceneObject* root : scene.Roots()) root->DestroyNow();
    }
    Scene::Forget(scene);
}

void Scenes::Unload(std::string_view name) {
    for (const auto& scene : All()) {
        // Several scenes may have the same name. Each call marks one, and the next call passes
        // over it to the following one.
        if (scene->s_name != name || scene->b_isUnloading) continue;
        scene->b_isUnloading = true;
        return;
    }
}

void Scenes::FreeDestroyed() {
    Destruction::DestroyMarked();
    auto isUnloading = [](const auto& scene) { return scene->b_isUnloading; };
    // The search starts anew after every End, because the list has changed and hooks may have
    // marked further scenes.
    for (;;) {
        auto found = std::find_if(All().begin(), All().end(), isUnloading);
        if (found == All().end()) return;
        End(**found);
    }
}

void Scenes::Clear() {
    // Requests dropped here are never finished, so their SceneLoad doesn't become done.
    l_loads.clear();
    while (!All().empty()) End(*All().back());
    Destruction::DestroyMarked();
    RoutineRunner::Clear();
}

// --- list of scenes

Scene* Scenes::Find(std::string_view name) {
    for (const auto& scene : All()) {
        if (scene->s_name == name) return scene.get();
    }
    return nullptr;
}

bool Scenes::IsLoaded(std::string_view name) { return Find(name) != nullptr; }

void Scenes::MakePersistent(SceneObject& object) {
    Scene& kept = Scene::Persistent();
    // A child can't change scenes alone, so its whole root moves with it.
    SceneObject& root = object.Root();
    if (root.m_scene == &kept) return;
    root.Detach();
    root.Attach(nullptr, &kept);
}

// --- finding objects

SceneObject* Scenes::FindObject(std::string_view path) { return FindInScenes(path, true); }
SceneObject* Scenes::FindAnyObject(std::string_view path) { return FindInScenes(path, false); }

SceneObject* Scenes::FindByTag(std::string_view tag) {
    for (const auto& scene : All()) {
        if (SceneObject* found = FindTagged(scene->Roots(), tag)) return found;
    }
    return nullptr;
}
